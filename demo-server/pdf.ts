/** A line of text with its size. */
export interface PdfLine {
  readonly text: string;
  readonly size: number;
}

/** A PDF with one page, A4 in landscape. Its font has Western European letters only. */
export function pdfOf(lines: readonly PdfLine[]): Buffer<ArrayBuffer> {
  const written = lines.map(({ text, size }, i) => {
    // Backslashes and brackets have a meaning within a PDF string, so they get a backslash.
    // Characters beyond ÿ become question marks, which keeps each character at one byte.
    const escaped = text.replace(/[\\()]/g, '\\$&').replace(/[^ -ÿ]/g, '?');
    // Lines stand 72 points apart from 460 downwards, so the third is at 316.
    return `BT /F ${size} Tf 72 ${460 - 72 * i} Td (${escaped}) Tj ET`;
  });
  const content = ['2 w 24 24 794 547 re S', ...written].join('\n');
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Count 1/Kids[3 0 R]>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 842 595]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, i) => {
    // The table at the end needs byte offsets; the string's length gives them because latin1
    // writes one byte per character.
    const place = file.length;
    file += `${i + 1} 0 obj\n${object}\nendobj\n`;
    // An entry must be exactly 20 bytes long, hence the padding and the space before the line
    // break.
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const start = file.length;
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`;
  file += `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`;
  return Buffer.from(file, 'latin1');
}
