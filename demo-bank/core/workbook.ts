import { file } from './area.ts';
import { escaped } from './site.ts';

/** A table as an answer that Excel opens: a workbook in plain XML. */
export function workbook(rows: readonly (readonly string[])[], title: string): Response {
  const cell = (text: string) => {
    const type = /^-?\d+\.\d\d$/.test(text) ? 'Number' : 'String';
    return `<Cell><Data ss:Type="${type}">${escaped(text)}</Data></Cell>`;
  };
  const text = `<?xml version="1.0" encoding="UTF-8"?>
<?mso-application progid="Excel.Sheet"?>
<Workbook xmlns="urn:schemas-microsoft-com:office:spreadsheet" xmlns:ss="urn:schemas-microsoft-com:office:spreadsheet">
<Worksheet ss:Name="${escaped(title)}"><Table>
${rows.map((row) => `<Row>${row.map(cell).join('')}</Row>`).join('\n')}
</Table></Worksheet></Workbook>`;
  return file(text, 'application/vnd.ms-excel');
}
