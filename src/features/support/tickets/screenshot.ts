import { decoded } from '#protocol/decoded';

/** Key of local storage: the header's screenshot for the next ticket. */
export const screenshotKey = 'screen-shot';

/** The picture in a "data:" address; undefined if there is none. */
export function screenshotFile(address: string): File | undefined {
  const [, type = '', data = ''] = /^data:(image\/[\w.+-]+);base64,(.*)$/s.exec(address) ?? [];
  const text = decoded(data, atob);
  if (!text || text === data) return undefined;
  const bytes = Uint8Array.from(text, (letter) => letter.charCodeAt(0));
  return new File([bytes], 'screenshot.jpg', { type });
}
