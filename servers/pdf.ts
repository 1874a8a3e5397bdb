const linesOnPage = 48;

/** Lines of Latin text as a PDF of A4 pages. */
export function pdfOf(lines: string[]): Uint8Array<ArrayBuffer> {
  const pages = Array.from({ length: Math.ceil(lines.length / linesOnPage) }, (_, page) =>
    lines.slice(page * linesOnPage, (page + 1) * linesOnPage),
  );
  // Objects count from 1: catalogue, page list, font, then each page and its text.
  const pageNumber = (page: number) => 4 + page * 2;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, page) => `${pageNumber(page)} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
    ...pages.flatMap((lines, page) => [
      '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >> ' +
        `/Contents ${pageNumber(page) + 1} 0 R >>`,
      textStream(lines),
    ]),
  ];

  let file = '%PDF-1.4\n';
  let places = '0000000000 65535 f \n';
  for (const [index, object] of objects.entries()) {
    places += `${String(file.length).padStart(10, '0')} 00000 n \n`;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const size = objects.length + 1;
  file += `xref\n0 ${size}\n${places}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  // One byte for each character, since `places` counts characters.
  return new Uint8Array(Buffer.from(file, 'latin1'));
}

function textStream(lines: string[]): string {
  const shown = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) '`);
  const text = ['BT /F1 11 Tf 15 TL 50 800 Td', ...shown, 'ET'].join('\n');
  return `<< /Length ${text.length} >>\nstream\n${text}\nendstream`;
}
