import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NewCreditService } from './new-credit.service';

/** With a bank that offers this credit. */
function serviceFor(credit: object, dictionary: object = {}): NewCreditService {
  const answers = { 'public/json?service=credit_type': JSON.stringify(credit) };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { get: async (path: keyof typeof answers) => answers[path] } },
      { provide: UserDataService, useValue: { getDictionary: async () => dictionary } },
    ],
  });
  return TestBed.inject(NewCreditService);
}

it('offers the entries of a dictionary by their positions, those without a number last', async () => {
  const propData = { name: 'CUSTOM_DICTIONARY_NAME', value: 'purposes' };
  const attrForGroupParameters = { attrName: 'PURPOSE', typeCode: 'CUSTOM_DIC_COMBOBOX', propData };
  const data = ['', '10', undefined, 2, 'нет', '0'].map((positionNum, code) => ({ code, positionNum }));
  const service = serviceFor({ id: 1, groupParameters: { attrForGroupParameters } }, { data });
  const { fields } = await service.getFormFieldsByCreditTypeId(1);
  expect(fields[1].options()).toMatchObject([5, 3, 1, 0, 2, 4].map((value) => ({ value })));
});

it.each([601, '601', 'cash'])('the application names the credit %j as the bank has written it', async (id) => {
  const { form } = await serviceFor({ id, caption: null }).getFormFieldsByCreditTypeId(id);
  expect(form.value).toMatchObject({ progId: id });
});
