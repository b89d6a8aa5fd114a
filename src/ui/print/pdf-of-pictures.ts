/** A PDF with one picture a page; sizes in points (1/72 inch). */
export async function pdfOfPictures(
  pages: readonly HTMLCanvasElement[],
  width: number,
  height: number,
): Promise<Blob> {
  const parts: (string | Uint8Array<ArrayBuffer>)[] = [];
  const offsets: number[] = [];
  // Bytes so far. A text's length serves as its byte count because only ASCII is written here.
  let length = 0;
  const put = (...more: typeof parts) => {
    for (const part of more) {
      parts.push(part);
      length += part.length;
    }
  };
  // Notes the byte at which the object starts, for the table at the end. Ids must leave no gaps,
  // since that table goes by position.
  const object = (id: number, ...body: typeof parts) => {
    offsets[id] = length;
    put(`${id} 0 obj\n`, ...body, '\nendobj\n');
  };

  put('%PDF-1.4\n');
  object(1, '<</Type/Catalog/Pages 2 0 R>>');
  const kids = pages.map((_, index) => `${3 + 3 * index} 0 R`).join(' ');
  object(2, `<</Type/Pages/Count ${pages.length}/Kids[${kids}]>>`);
  for (const [index, page] of pages.entries()) {
    // Each page takes three objects: page, drawing command and picture. Ids 1 and 2 are taken, so
    // the first page gets 3 to 5 and the second 6 to 8.
    const id = 3 + 3 * index;
    // A PDF picture is one unit wide and high; this matrix stretches it over the whole page.
    const draw = `${width} 0 0 ${height} 0 0 cm /P Do`;
    const bytes = await pictureOf(page, 'image/jpeg').then((picture) => picture.arrayBuffer());
    const resources = `<</XObject<</P ${id + 2} 0 R>>>>`;
    object(
      id,
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${width} ${height}]`,
      `/Contents ${id + 1} 0 R/Resources${resources}>>`,
    );
    object(id + 1, `<</Length ${draw.length}>>stream\n${draw}\nendstream`);
    object(
      id + 2,
      `<</Type/XObject/Subtype/Image/Width ${page.width}/Height ${page.height}`,
      `/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode/Length ${bytes.byteLength}>>stream\n`,
      new Uint8Array(bytes),
      '\nendstream',
    );
  }
  const start = length;
  // Each entry must be exactly 20 bytes long. Object 1 follows the 9 bytes of the header, so its
  // entry begins with 0000000009. Index 0 is skipped, as its free entry is written below.
  const table = offsets.slice(1).map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`);
  put(`xref\n0 ${offsets.length}\n0000000000 65535 f \n`, ...table);
  put(`trailer<</Size ${offsets.length}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`);
  return new Blob(parts, { type: 'application/pdf' });
}

export function pictureOf(
  canvas: HTMLCanvasElement,
  type: 'image/jpeg' | 'image/png',
): Promise<Blob> {
  // The canvas hands over null when it can't be encoded, for example at zero width; that becomes a
  // rejection.
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error('No picture'))),
      type,
      0.92, // of a JPEG's quality
    ),
  );
}
