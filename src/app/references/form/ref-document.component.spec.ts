import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { ModalPaymentService } from '@app/dynamic-forms/modal-payment.service';
import { DcService } from '../dc.service';
import type { DcDocument, DcDocumentRequest } from '../dc.types';
import { RefDocumentComponent } from './ref-document.component';

it('clears its blocks from the step editor when it is left, unless another form has opened meanwhile', async () => {
  const getDocByTemplate = vi.fn<() => Promise<DcDocument>>();
  const getDocReCalc = vi.fn<(request: DcDocumentRequest) => Promise<null>>().mockResolvedValue(null);
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: DcService, useValue: { getDocByTemplate, getDocReCalc } }],
  }).overrideTemplate(RefDocumentComponent, '');
  const mps = TestBed.inject(ModalPaymentService);
  const blocks = () => mps.forms().map(({ name }) => name);
  const open = async (name: string) => {
    getDocByTemplate.mockResolvedValue({ templateId: name, fieldGroups: [{ name }] });
    const fixture = TestBed.createComponent(RefDocumentComponent);
    await vi.waitFor(() => expect(blocks()).toEqual([name]));
    return fixture;
  };

  const first = await open('first');
  const second = await open('second');
  mps.reCalc$.next(true);
  expect(getDocReCalc.mock.calls).toMatchObject([[{ templateId: 'second' }]]);

  first.destroy();
  expect(blocks()).toEqual(['second']);
  second.destroy();
  expect(blocks()).toEqual([]);
});
