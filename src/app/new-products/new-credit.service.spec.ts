import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NewCreditService } from './new-credit.service';

it('offers the entries of a dictionary by their positions, those without a number last', async () => {
  const propData = { name: 'CUSTOM_DICTIONARY_NAME', value: 'purposes' };
  const attrForGroupParameters = { attrName: 'PURPOSE', typeCode: 'CUSTOM_DIC_COMBOBOX', propData };
  const data = ['', '10', undefined, 2, 'нет', '0'].map((positionNum, code) => ({ code, positionNum }));
  TestBed.configureTestingModule({
    providers: [
      {
        provide: ApiService,
        useValue: { get: async () => ({ id: '1', groupParameters: { attrForGroupParameters } }) },
      },
      { provide: UserDataService, useValue: { getDictionary: async () => ({ data }) } },
    ],
  });
  const { fields } = await TestBed.inject(NewCreditService).getFormFieldsByCreditTypeId('1');
  expect(fields[1].options()).toMatchObject([5, 3, 1, 0, 2, 4].map((value) => ({ value })));
});
