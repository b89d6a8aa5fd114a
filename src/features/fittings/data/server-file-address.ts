/**
 * The address of a file that the server has made, from a reply such as "1#D:\host\file.xlsx"; "" if
 * there is none. `scheme` is put before the host, as in "https://".
 */
export function serverFileAddress(scheme: string, reply: string): string {
  return reply.startsWith('1#') ? driveFileAddress(scheme, reply.slice(2)) : '';
}

/** The address of a file that the server has made, from its place such as "D:\host\file.xlsx". */
export function driveFileAddress(scheme: string, place: string): string {
  const [, path] = /^[a-z]:[\\/]+(.+?)(?::\\.*)?$/is.exec(place) ?? [];
  return path ? scheme + path.replaceAll('\\', '/') : '';
}
