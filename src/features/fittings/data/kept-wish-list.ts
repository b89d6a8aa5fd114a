import type { WishListArticle } from '#protocol/fittings/records';

interface Owner {
  readonly Ref_Domain_ID: string;
  readonly Ref_User_ID: string;
}

/** An entry of the phone's wish list. `isDeleted` is "1" while the server still has it. */
export type KeptArticle = WishListArticle &
  Readonly<Record<keyof Owner, string | number>> & {
    readonly isSync: string;
    readonly isDeleted: string;
  };

const idOf = (entry: WishListArticle) => String(entry.Ref_WishListArticlet_ID);

const isOf = (owner: Owner) => (entry: KeptArticle) =>
  String(entry.Ref_Domain_ID) === owner.Ref_Domain_ID &&
  String(entry.Ref_User_ID) === owner.Ref_User_ID;

/** The entries that this user sees. */
export const shownTo = (owner: Owner, entries: readonly KeptArticle[]) =>
  entries.filter(isOf(owner)).filter(({ isDeleted }) => isDeleted === '0');

/** This user's deleted entries that the server still has. */
export const deletedBy = (owner: Owner, entries: readonly KeptArticle[]) =>
  entries
    .filter(isOf(owner))
    .filter(({ isDeleted }) => isDeleted === '1')
    .map(idOf);

/** The server's list in place of this user's earlier one. Deletions that weren't sent yet stay. */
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

/** Marks entries as deleted. Fails if none of them is on the list. */
export function markDeleted(
  entries: readonly KeptArticle[],
  ids: readonly string[],
  owner: Owner,
): KeptArticle[] {
  const isMeant = (entry: KeptArticle) => isOf(owner)(entry) && ids.includes(idOf(entry));
  if (!entries.some(isMeant)) throw new Error('None of these is on the wish list');
  return entries.map((entry) => (isMeant(entry) ? { ...entry, isDeleted: '1' } : entry));
}

/** The list without entries that the server has deleted. */
export const withoutSent = (
  entries: readonly KeptArticle[],
  ids: readonly string[],
  owner: Owner,
) => entries.filter((entry) => !isOf(owner)(entry) || !ids.includes(idOf(entry)));
