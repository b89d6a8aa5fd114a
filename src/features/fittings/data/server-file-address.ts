/**
 * The address of a file that the server has made, out of a reply such as "1#D:\host\file.xlsx";
 * "" when there is none. `scheme` stands before the host, as in "https://".
 */
export function serverFileAddress(scheme: string, reply: string): string {
  const [, path] = /^1#[a-z]:[\\/]+(.+)$/is.exec(reply) ?? [];
  return path ? scheme + path.replaceAll('\\', '/') : '';
}
