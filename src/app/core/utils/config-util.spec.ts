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
