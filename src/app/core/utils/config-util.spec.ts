import { FormControl, FormGroup, Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { ConfigUtilService } from './config-util.service';

const util = new ConfigUtilService();

describe('XML as values', () => {
  it.each<[string, unknown]>([
    ['<a/>', null],
    ['<a> </a>', {}],
    ['<a n="1"/>', { '@n': '1' }],
    ['<a>1 &lt; 2</a>', '1 < 2'],
    ['<a n="&quot;\t\\">x\ty</a>', { '@n': '" \\', '#text': 'x\ty' }],
    ['<a><b>1</b><c/><b n="2"/></a>', { b: ['1', { '@n': '2' }], c: null }],
    ['<a>x<b>1</b><![CDATA[<y>]]></a>', { '#text': 'x', '#cdata': '<y>', b: '1' }],
    ['<a>one <b>bold</b> word</a>', 'one <b>bold</b> word'],
  ])('%s', (xml, value) => expect(util.parseXMLresponse(xml)).toEqual({ a: value }));

  it('fails for what is no XML', () => {
    expect(() => util.parseXMLresponse('<a><b></a>')).toThrow();
  });
});

it('sets the traffic light of companies', () => {
  const light = (colours: object): object => ({ briefReportSummary: { briefReport: { summary: colours } } });
  const companies = [
    light({ redStatements: 'true', greenStatements: 'true' }),
    light({ yellowStatements: 'true' }),
    light({ greenStatements: 'true', yellowStatements: 'false' }),
    {},
  ];
  const checked = util.parseSvetoforData(companies);
  expect(checked.map(({ svetoforData }: { svetoforData?: { mode?: string } }) => svetoforData?.mode)).toEqual([
    '_err',
    '_warn',
    '_suc',
    'not_found',
  ]);
  expect(checked.map((company) => util.getShieldIcon(company).style)).toEqual([
    'icon-red',
    'icon-yellow',
    'icon-green',
    'icon-grey',
  ]);
});

it('copies records to the bottom', () => {
  const original = { list: [{ day: new Date(5) }], call: () => 1 };
  const copy = util.deepClone(original);
  expect(copy).toEqual(original);
  copy.list[0].day.setTime(6);
  expect(original.list[0].day.getTime()).toBe(5);
});

it('finds one valid field among all or among the named', () => {
  const group = new FormGroup({ full: new FormControl('x'), empty: new FormControl('', Validators.required) });
  expect([util.isAtLeastOneValid(group), util.isAtLeastOneValid(group, ['empty', 'absent'])]).toEqual([true, false]);
});

it('names the state of an operation', () => {
  const operation = { status: 'new', statusCaption: 'СОЗДАН', signStatusCaption: 'Не подписан' };
  expect(util.getOpStatus(operation)).toBe('Создан, не подписан');
});
