import type { Visitor } from '#core/visitor';

/** The user's name as requests have it. */
export function requesterText({ fullName, userCode }: Visitor): string {
  return `${fullName} (${userCode})`;
}
