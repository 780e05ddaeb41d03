/**
 * Turns pages of text lines into the bytes of a PDF. The objects are joined in one string while
 * the start of each is noted, because the cross-reference table at the end must list these
 * positions.
 */
interface Line {
  text: string;
  /** Font size in points. */
  size: number;
}

const WIDTH = 420;
const HEIGHT = 595;
const MARGIN = 36;

const quote = (text: string) => text.replace(/[\\()]/g, '\\$&');

function drawPage(lines: readonly Line[]): string {
  // `Td` moves relative to the start of the previous line, so a line of size 20 goes 32 points
  // down.
  const texts = lines.map(({ text, size }) => `/F1 ${size} Tf 0 -${size * 1.6} Td (${quote(text)}) Tj`);
  const stream = `BT ${MARGIN} ${HEIGHT - MARGIN} Td ${texts.join(' ')} ET`;
  return `<< /Length ${stream.length} >> stream\n${stream}\nendstream`;
}

/** Creates a simple PDF with texts. Only ASCII characters are supported. */
export function writePdf(pages: readonly (readonly Line[])[]): Buffer {
  // Objects 1 to 3 are catalog, page tree and font. Page 0 is object 4 with its content in 5, page
  // 1 has 6 and 7.
  const numberOf = (page: number) => 4 + 2 * page;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, page) => `${numberOf(page)} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    ...pages.flatMap((lines, page) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${WIDTH} ${HEIGHT}] /Resources << /Font << /F1 3 0 R >> >> /Contents ${numberOf(page) + 1} 0 R >>`,
      drawPage(lines),
    ]),
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    // Counts characters, which equals bytes only because the file is encoded as `latin1`.
    const place = file.length;
    file += `${index + 1} 0 obj ${object} endobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`;
  const end = `trailer << /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file + table + end, 'latin1');
}
