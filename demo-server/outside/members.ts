import type { Tenant } from '#demo-server/world';

/** Somebody with an account at another service. */
export interface Member {
  readonly id: string;
  readonly email: string;
  readonly firstName: string;
  readonly lastName: string;
}

const ana = { id: 'm-1', email: 'ana@mail.example', firstName: 'Ana', lastName: 'Lindqvist' };
const sofia = { id: 'm-2', email: 'sofia@mail.example', firstName: 'Sofia', lastName: '' };

/** People who have an account at each provider. */
export const members: readonly Member[] = [ana, sofia];

/** The key under which the link of an outside account to a user is stored. */
export function linkKey(
  { domainID }: Pick<Tenant, 'domainID'>,
  provider: string | null,
  name: string | null,
): string {
  return JSON.stringify([domainID, provider, name]).toLowerCase();
}

/** The links that exist from the start: two of Ana's accounts belong to her user here. */
export function demoLinks(tenants: readonly Tenant[]): Map<string, string> {
  const keys = tenants.flatMap((tenant) =>
    ['Google', 'LinkedIn'].map((provider) => linkKey(tenant, provider, ana.email)),
  );
  return new Map(keys.map((key) => [key, 'learner']));
}
