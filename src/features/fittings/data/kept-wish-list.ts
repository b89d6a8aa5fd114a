import type { WishListArticle } from '#protocol/fittings/records';

interface Owner {
  readonly Ref_Domain_ID: string;
  readonly Ref_User_ID: string;
}

/** An entry as the phone keeps it; `isDeleted` is "1" until the server knows of it. */
export type KeptArticle = WishListArticle &
  Readonly<Record<keyof Owner, string | number>> & {
    readonly isSync: string;
    readonly isDeleted: string;
  };

const idOf = (entry: WishListArticle) => String(entry.Ref_WishListArticlet_ID);

const isOf = (owner: Owner) => (entry: KeptArticle) =>
  String(entry.Ref_Domain_ID) === owner.Ref_Domain_ID &&
  String(entry.Ref_User_ID) === owner.Ref_User_ID;

/** What this user sees of it. */
export const shownTo = (owner: Owner, entries: readonly KeptArticle[]) =>
  entries.filter(isOf(owner)).filter(({ isDeleted }) => isDeleted === '0');

/** What this user has deleted, and the server hasn't. */
export const deletedBy = (owner: Owner, entries: readonly KeptArticle[]) =>
  entries
    .filter(isOf(owner))
    .filter(({ isDeleted }) => isDeleted === '1')
    .map(idOf);

/** The server's list in place of the last user's; deletions that it doesn't know of stay marked. */
export function keepList(
  before: readonly KeptArticle[],
  received: readonly WishListArticle[],
  owner: Owner,
): KeptArticle[] {
  const deleted = new Set(deletedBy(owner, before));
  const others = before.filter((entry) => !isOf(owner)(entry) && entry.isDeleted === '1');
  const own = received.map((entry) => ({
    ...entry,
    ...owner,
    isSync: '0',
    isDeleted: deleted.has(idOf(entry)) ? '1' : '0',
  }));
  return [...own, ...others];
}

/** Fails when none of them is on the list. */
export function markDeleted(
  entries: readonly KeptArticle[],
  ids: readonly string[],
  owner: Owner,
): KeptArticle[] {
  const isMeant = (entry: KeptArticle) => isOf(owner)(entry) && ids.includes(idOf(entry));
  if (!entries.some(isMeant)) throw new Error('None of these is on the wish list');
  return entries.map((entry) => (isMeant(entry) ? { ...entry, isDeleted: '1' } : entry));
}

/** Without what the server has deleted by now. */
export const withoutSent = (
  entries: readonly KeptArticle[],
  ids: readonly string[],
  owner: Owner,
) => entries.filter((entry) => !isOf(owner)(entry) || !ids.includes(idOf(entry)));
