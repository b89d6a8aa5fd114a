/*
 * Checks that the drive is cut off and backslashes turn, and that replies without "1#" or a path
 * give no address.
 */
import { serverFileAddress } from './server-file-address';

it.each([
  ['1#D:\\files.example\\lists\\a b.xlsx', 'https://files.example/lists/a b.xlsx'],
  ['1#D:/files.example/a.xlsx', 'https://files.example/a.xlsx'],
  ['0#D:\\files.example\\a.xlsx', ''],
  ['1#', ''],
  ['', ''],
])('finds the file of "%s" at "%s"', (reply, address) => {
  expect(serverFileAddress('https://', reply)).toBe(address);
});
