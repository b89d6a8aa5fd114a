import type { Visitor } from '#core/visitor';

/** How requests name whoever makes them. */
export function requesterText({ fullName, userCode }: Visitor): string {
  return `${fullName} (${userCode})`;
}
