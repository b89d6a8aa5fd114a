let last = 1000;

/** A code that nothing else has, such as "FRM1001". */
export function newCode(prefix: string): string {
  return `${prefix}${++last}`;
}
