import { type StoredSide, storedSide } from '#demo-server/subjects/audiences/membership';
import { filterKinds } from '#protocol/audiences/definition';

/** An audience as the service keeps it. */
export interface Audience {
  readonly code: string;
  name: string;
  description: string;
  included: StoredSide;
  excluded: StoredSide;
}

const nobody = storedSide('', '');

/** Audiences: the name, ids of values in the user masters, and filters. */
const plans: readonly (readonly [name: string, masters: string, filters?: string])[] = [
  // It names a user who has left since, and a value that can't be chosen any more.
  [
    'Pilot group',
    '305',
    `${filterKinds.authorities}|999999,${filterKinds.typedCodes}|E00001~E00002`,
  ],
  ['Everybody in the north', '101'],
  ['Everybody in the south', '102'],
  ['Overseas', '103'],
  ['Gate', '301'],
  ['People team', '302'],
  ['Quay', '303'],
  ['Yard', '304'],
  ['Quay in the north', '101,303'],
  ['Day shift', '601'],
  ['Late shift', '602'],
  ['Long with us', '', `${filterKinds.joined}|null~12-31-2015`],
  ['Everybody', '', `${filterKinds.joined}|null~12-31-2099`],
  ['Late shift', '301,602'], // some services let two audiences have the same name
];

export function demoAudiences(): Audience[] {
  return plans.map(([name, masters, filters = ''], i) => ({
    code: `a${100 + i}`,
    name,
    description: '',
    included: storedSide(filters, masters),
    excluded: nobody,
  }));
}
