/*
 * Tries `faultOf` at the edges of its limits. Each row pairs a file with a rule and the expected
 * message, or undefined when the file is taken. The messages are "type", "bytes" and "pixels", so
 * a result shows which check refused.
 */
import { faultOf, type FileRule } from './file-rule';

const picture = { types: ['image/svg+xml'], otherType: 'type' };
/**
 * The file's own `size` property hides the real one, which is 0, so limits of megabytes need no
 * such content.
 */
const sized = (bytes: number, name = 'a.svg', type = 'image/svg+xml') => {
  const file = new File([], name, { type });
  return Object.defineProperty(file, 'size', { value: bytes });
};
/**
 * Pixels are read from the content, so these files hold a real SVG.
 */
const drawn = (width: number, height: number) =>
  new File([`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`], 'a', {
    type: 'image/svg+xml',
  });
const most = { ...picture, bytes: { most: 3_000_000, message: 'bytes' } };
const below = { ...picture, bytes: { below: 3_000_000, message: 'bytes' } };
const limit = { width: 350, height: 142 };
const atMost = { ...picture, pixels: { most: limit, message: 'pixels' } };
const exactly = { ...picture, pixels: { exactly: limit, message: 'pixels' } };
const sound = { types: ['audio/mp3'], otherType: 'type' };
const sheets = { types: ['application/vnd.ms-excel'], extensions: ['xlsx'], otherType: 'type' };

// The type is judged first, then bytes, then pixels. The empty file passes as SVG by its type, but
// no picture size can be read from it, hence "type". Extensions compare exactly, so "XLSX" fails
// when the media type is blank too. A rule with "audio/mp3" also takes "audio/mpeg".
it.each<[string, File, Omit<FileRule, 'moduleName'>, string | undefined]>([
  ['as many bytes as allowed', sized(3_000_000), most, undefined],
  ['one byte more', sized(3_000_001), most, 'bytes'],
  ['a byte less than refused', sized(2_999_999), below, undefined],
  ['the first size that is refused', sized(3_000_000), below, 'bytes'],
  ['as many pixels as allowed', drawn(350, 142), atMost, undefined],
  ['fewer pixels', drawn(20, 20), atMost, undefined],
  ['a higher picture', drawn(350, 143), atMost, 'pixels'],
  ['exactly the pixels', drawn(350, 142), exactly, undefined],
  ['a narrower picture', drawn(349, 142), exactly, 'pixels'],
  ['what is no picture', sized(9), atMost, 'type'],
  ['a sheet by its name, without a type', sized(9, 'users.june.xlsx', ''), sheets, undefined],
  ['a sheet by its type', sized(9, 'USERS.XLS', 'application/vnd.ms-excel'), sheets, undefined],
  ['a name in capitals, without a type', sized(9, 'USERS.XLSX', ''), sheets, 'type'],
  ['a sound by its old name', sized(9, 'a.mp3', 'audio/mp3'), sound, undefined],
  ['the same by its new name', sized(9, 'a.mp3', 'audio/mpeg'), sound, undefined],
  ['any file where none is named', sized(9, 'a', ''), { otherType: 'type' }, undefined],
])('judges %s', async (_, file, rule, fault) => {
  expect(await faultOf(file, { moduleName: 'User', ...rule })).toBe(fault);
});
