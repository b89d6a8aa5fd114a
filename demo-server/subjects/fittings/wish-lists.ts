/*
 * Reads, extends and shortens wish lists, and writes chosen entries into a workbook. The lists lie
 * in the tenant's memory by user id, and a change stores a new array in place of the old one.
 * Reading, deleting and sending go through ownerOf and so work for the signed-in user's own list,
 * while adding takes the user from the body.
 */
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { hostOf } from '#demo-server/tenants';
import { type Call, type PageReply, type PageRequest, Refusal } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import type { WishListAddRecord, WishListArticle } from '#protocol/fittings/records';

/** The owner of the wish list in the request. Refuses other users. */
function ownerOf({ account, query }: Call): number {
  const id = Number(query.get('Ref_User_ID'));
  // Without an account the left side is undefined, which equals no number, so such a request is
  // refused too.
  if (account?.person.id !== id) throw new Refusal();
  return id;
}

const listOf = (call: Call) => fittingsOf(call.tenant).wishLists.get(ownerOf(call)) ?? [];

/**
 * Makes a test for entries from a parameter such as 3,7. Ids are compared as text, and a missing
 * parameter matches no entry.
 */
const chosen = (call: Call, name: string) => {
  const ids = new Set((call.query.get(name) ?? '').split(','));
  return (entry: WishListArticle) => ids.has(String(entry.Ref_WishListArticlet_ID));
};

export const answerWishList = (call: Call): readonly WishListArticle[] => listOf(call);

/**
 * Adds an article, unless it is in the list. A phone may also send those of a colleague who shares
 * it.
 */
export function addToWishList({ body, tenant }: Call): number {
  const { CalculatorName, UserID, ...sent } = body as WishListAddRecord;
  const owner = tenant.accounts.find(({ person }) => person.id === Number(UserID));
  if (!owner) throw new Refusal();
  const memory = fittingsOf(tenant);
  // The same position in these four texts belongs to the same article.
  const [articles, children, texts, quantities] = [
    sent.ArticleData,
    sent.ChildArticleData,
    sent.ChildDescriptionData,
    sent.QuantityData,
  ].map((list) => list.split('#')) as [string[], string[], string[], string[]];
  const added = articles.map((ArticleID, i): WishListArticle => {
    // An empty or missing child means an article without parts, and then the text describes the
    // article itself instead of the part.
    const [child, text = ''] = [children[i], texts[i]];
    const part = {
      ChildArticleNo: child ?? '',
      ChildArticleDescription: text,
      ChildQty: quantities[i] ?? '',
    };
    return {
      Ref_WishListArticlet_ID: ++memory.lastID,
      ArticleID,
      ArticleNo: ArticleID,
      ArticleDescription: child ? '' : text,
      CalculatorName,
      ChildData: child ? [part] : [],
    };
  });
  const before = memory.wishLists.get(Number(UserID)) ?? [];
  memory.wishLists.set(Number(UserID), [...before, ...added]);
  return 1;
}

export function deleteFromWishList(call: Call): string {
  const isGone = chosen(call, 'Ref_WishList_ID');
  const list = listOf(call);
  const left = list.filter((entry) => !isGone(entry));
  fittingsOf(call.tenant).wishLists.set(ownerOf(call), left);
  // The reply is the text 1 if an entry was removed, and 0 if no id matched.
  return JSON.stringify(left.length < list.length ? 1 : 0);
}

const folder = '/WishLists/';

/** Writes the selected entries into a workbook, as a download or as a mail to the customer care. */
export function sendWishList(call: Call): string {
  const { account, origin, query, tenant, world } = call;
  const entries = listOf(call).filter(chosen(call, 'articleNo'));
  if (!account || entries.length === 0) return '0#';
  const { sheets } = fittingsOf(tenant);
  // With two workbooks stored, the next path is /WishLists/3/WishList.xlsx. It is also the key by
  // which sheetAt finds the bytes, so it must equal the path in the link.
  const path = `${folder}${sheets.size + 1}/WishList.xlsx`;
  // The first part's description goes before the article's own, which addToWishList leaves empty
  // for an entry with a part.
  const rows = entries.map((entry) => [
    entry.ArticleID,
    entry.ChildData?.[0]?.ChildArticleDescription ?? entry.ArticleDescription ?? '',
    entry.CalculatorName ?? '',
  ]);
  sheets.set(path, workbook('Wish list', [['Article', 'Description', 'Calculator'], ...rows]));
  // A mail with a link goes out unless a download is asked for. The reply is the same in both
  // cases.
  if (query.get('isDownload') !== 'true') {
    const to = `care@${tenant.name.toLowerCase()}.example`;
    const link = `http://${hostOf(tenant, origin)}${path}`;
    const body = `<p>${account.person.full_name} asks about <a href="${link}">${entries.length} articles</a>.</p>`;
    world.outbox.push({ kind: 'mail', to, subject: 'Enquiry from a wish list', body });
  }
  return `1#D:\\${hostOf(tenant, origin)}${path.replaceAll('/', '\\')}`;
}

function sheetAt({ tenant, url }: PageRequest): PageReply | undefined {
  const bytes = fittingsOf(tenant).sheets.get(url.pathname);
  return bytes && { type: workbookType, bytes };
}

export const wishListSheets = { [`GET ${folder}`]: sheetAt };
