import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { cameraRefused, qrScanner } from '@app/platform/qr-scanner';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { QrScanService } from './qr-scan.service';

describe('QrScanService', () => {
  const post = vi.fn();
  const forward = vi.fn();
  const showAlert = vi.fn();
  const here = <T>(work: Promise<T>): Promise<T> => work;
  let service: QrScanService;

  const scan = (text: string): void => void vi.spyOn(qrScanner, 'scan').mockResolvedValue(text);

  beforeEach(() => {
    vi.resetAllMocks();
    scan('ST00012');
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { post } },
        { provide: NavigationService, useValue: { forward } },
        { provide: AlertsService, useValue: { showAlert } },
        { provide: LoaderControlService, useValue: { during: here } },
      ],
    });
    service = TestBed.inject(QrScanService);
  });

  it.each([
    ['a payment link that ends in "=="', 'https://qr.sbp.example/AB', '='],
    ['a payment link that ends in "="', 'https://qr.sbp.example/ABC', ''],
    ['a link to a bank’s app', 'bank10000://qr.sbp.example/A', '=='],
    ['a link with a type', 'https://qr.sbp.example/A?type=1', '=='],
    ['any other text', 'https://shop.example/1', '=='],
  ])('sends %s with the padding that the bank expects', (_, text, padding) => {
    const sent = service.encode(text);
    expect(atob(sent.replace(/=+$/, ''))).toBe(text);
    expect(/=*$/.exec(sent)![0]).toBe(padding);
  });

  it.each([
    ['doc_invoice', 'payment/gis-document', ['document']],
    ['doc_invoice_sbp', 'payment/gis-document', ['document']],
    ['doc_invoice_qr_sbp', 'payment/gis-document-payment', ['isSbp', 'isQrSbp', 'document']],
    ['doc_sbp_transferbyqrcode', 'sbp-qr-payment', ['template']],
    ['request_sbp_link_pay', 'sbp-sub-create', ['template']],
    ['doc_pay_transfer_rur', 'rur', ['template', 'isScanned']],
  ])('opens the screen of "%s"', async (docType, route, keys) => {
    // One record without its list, and letters whose bytes came as characters.
    scan('\u00cf\u00eb\u00e0\u00f2\u00e0');
    post.mockResolvedValue({ docs: { docType } });
    await service.openQRScanner(here);
    expect(post).toHaveBeenCalledWith('rest/personal/qr/base64', service.encode('Плата'));
    expect(forward).toHaveBeenCalledOnce();
    const [path, state] = forward.mock.lastCall!;
    expect([path, Object.keys(state)]).toEqual([route, keys]);
  });

  const bill = 'ST00011|Name=ООО "МАЯК"|PersonalAcc=407|LastName=Зинина|PersAcc=А1|Sum=5';
  it.each([
    ['whole', bill, bill],
    ['byte by byte', 'ST00011|Name=ÎÎÎ "ÌÀßÊ"|PersonalAcc=407|LastName=Çèíèíà|PersAcc=À1|Sum=5', bill],
    ['as Japanese', 'ST00011|Name=ﾎﾎﾎ "ﾌﾀﾟﾊ"|PersonalAcc=407|LastName=ﾇ竟竟烟PersAcc=ﾀ1|Sum=5', bill],
    [
      'as Japanese, which hasn’t all of its letters',
      'ST00011|Name=ﾎﾎﾎ "ﾌﾀﾟﾊ"|PersonalAcc=407|LastName=ﾏ珞�黥FirstName=ﾊ頏齏�PersAcc=ﾀ1|Sum=5',
      'ST00011|Name=ООО "МАЯК"|PersonalAcc=407|LastName=|FirstName=|PersAcc=А1|Sum=5',
    ],
    [
      'without its letters, because of a dash',
      'ST00011|Name=��� � "����"|PersonalAcc=407|LastName=������|PersAcc=�1|Sum=5',
      'ST00011|Name=|PersonalAcc=407|LastName=|PersAcc=|Sum=5',
    ],
  ])('knows what is certain of a bill that the scanner has read %s', async (_, text, expected) => {
    scan(text);
    expect(await service.scan(here)).toBe(expected);
  });

  it('says of a code that isn’t active yet why it can’t be paid', async () => {
    post.mockResolvedValue({ docs: { docType: 'doc_sbp_transferbyqrcode', status: 'UPDATE', message: 'Позже' } });
    await service.openQRScanner(here);
    expect(forward).toHaveBeenCalledWith('sbp-qr-payment', {
      updateState: expect.objectContaining({ message: 'Позже', base64QR: service.encode('ST00012') }),
    });
  });

  it.each([
    ['  ', undefined],
    [' https://shop.example ', 'https://shop.example'],
  ])('reads the way back to the shop from "%s"', async (sbpRedirectUrl, expected) => {
    post.mockResolvedValue({ docs: { id: '7', sbpRedirectUrl } });
    expect(await service.getDocumentByBase64('QQ==')).toEqual({ id: '7', sbpRedirectUrl: expected });
  });

  it.each([
    [3102, 'В QR-коде содержится недостаточно данных для оплаты'],
    ['3121', 'Нельзя оплатить по этому QR-коду. Прежде чем платить другим способом, проверьте историю операций'],
    ['5', 'Произошла ошибка. Попробуйте выполнить операцию позднее'],
  ])('tells why a code can’t be paid: %s', async (errorCode, subHeader) => {
    post.mockRejectedValue({ errorCode, errorText: 'Отказ' });
    await service.openQRScanner(here);
    expect(showAlert).toHaveBeenCalledWith(expect.objectContaining({ header: 'Внимание', subHeader }));
    expect(forward).not.toHaveBeenCalled();
  });

  it.each([
    ['the scanner is closed', new Error('cancelled'), []],
    ['the camera is refused, and says why', cameraRefused, [[expect.objectContaining({ header: 'Внимание' })]]],
  ])('asks nothing when %s', async (_, failure, told) => {
    vi.spyOn(qrScanner, 'scan').mockRejectedValueOnce(failure);
    await service.openQRScanner(here);
    expect([post, showAlert].map(({ mock }) => mock.calls)).toEqual([[], told]);
  });

  it.each([null, {}, { docs: [] }, { docs: {} }])('tells that the bank doesn’t know a code: %j', async (answer) => {
    post.mockResolvedValue(answer);
    await service.openQRScanner(here);
    expect(forward).not.toHaveBeenCalled();
    expect(showAlert.mock.lastCall![0].subHeader).toContain('проверьте историю операций');
  });
});
