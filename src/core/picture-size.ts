export interface PictureSize {
  readonly width: number;
  readonly height: number;
}

/** The size in a tenant's setting, such as "350px 142px" or "1200px * 300px"; 0 by 0 for none. */
export function settingSize(text: string): PictureSize {
  const [width = 0, height = 0] = (text.match(/\d+/g) ?? []).map(Number);
  return { width, height };
}

/** Pixels of each unit in which a drawing may state its size. */
const units: Readonly<Record<string, number>> = {
  '': 1,
  px: 1,
  pt: 96 / 72,
  pc: 16,
  in: 96,
  cm: 96 / 2.54,
  mm: 96 / 25.4,
};

/** The size in pixels; fails for what is no picture. A drawing that states none has the size 0. */
export async function pictureSize(file: File): Promise<PictureSize> {
  if (file.type.includes('svg')) return drawingSize(await file.text());
  const picture = await createImageBitmap(file);
  const { width, height } = picture;
  picture.close();
  return { width, height };
}

/**
 * The size that an SVG drawing states; for one without, browsers tell a size that means nothing.
 */
export function drawingSize(text: string): PictureSize {
  const { documentElement: drawing } = new DOMParser().parseFromString(text, 'image/svg+xml');
  if (drawing.localName !== 'svg') throw new Error('Not a drawing');
  const [width, height] = ['width', 'height'].map((side) => {
    const [, number = 0, unit = ''] =
      /^\s*([\d.]+)([a-z%]*)\s*$/i.exec(drawing.getAttribute(side) ?? '') ?? [];
    return Number(number) * (units[unit.toLowerCase()] ?? 0);
  }) as [number, number];
  return { width, height };
}
