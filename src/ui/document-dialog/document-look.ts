/** What the client knows how to show; anything else goes into a frame. */
export type DocumentLook = 'film' | 'pdf' | 'picture' | 'sound';

/** What a file is, by the end of its name. */
export function lookOf(address: string): DocumentLook | 'other' {
  const path = URL.parse(address, location.origin)?.pathname ?? '';
  if (/\.pdf$/i.test(path)) return 'pdf';
  if (/\.(m4v|mov|mp4|mpe?g|webm)$/i.test(path)) return 'film';
  if (/\.mp3$/i.test(path)) return 'sound';
  return /\.(bmp|gif|jpe?g|png|svg|webp)$/i.test(path) ? 'picture' : 'other';
}

/** The player that a file needs, if any. */
export function playedLook(address: string): 'film' | 'sound' | undefined {
  const look = lookOf(address);
  return look === 'film' || look === 'sound' ? look : undefined;
}
