import { fileURLToPath } from 'node:url';
import type { Content } from 'pdfmake';
import { file } from './area.ts';

const font = (name: string) => fileURLToPath(import.meta.resolve(`pdfmake/fonts/Roboto/Roboto-${name}.ttf`));

/** A paragraph, or a table: a list of rows, the first one their heads. */
export type Printed = string | readonly (readonly string[])[];

/** A printed document as an answer. */
export async function pdf(title: string, ...parts: readonly Printed[]): Promise<Response> {
  // Loaded late: it is big, and most visits need no print.
  const { default: pdfmake } = await import('pdfmake');
  pdfmake.setFonts({ Roboto: { normal: font('Regular'), bold: font('Medium') } });
  pdfmake.setUrlAccessPolicy(() => false);
  pdfmake.setLocalAccessPolicy((path) => path.endsWith('.ttf'));
  const content = parts.map((part): Content => {
    if (typeof part === 'string') return { text: part, margin: [0, 0, 0, 8] };
    const [heads, ...rows] = part;
    const body = [heads.map((text) => ({ text, bold: true })), ...rows.map((row) => [...row])];
    return {
      table: { headerRows: 1, widths: heads.map(() => '*'), body },
      layout: 'lightHorizontalLines',
      margin: [0, 0, 0, 12],
    };
  });
  const document = pdfmake.createPdf({
    info: { title },
    content: [{ text: title, fontSize: 16, margin: [0, 0, 0, 12] }, ...content],
    defaultStyle: { fontSize: 10 },
  });
  return file(Uint8Array.from(await document.getBuffer()), 'application/pdf');
}
