/*
 * Ties the request paths of the calculators to their handlers, in one subject for users and one
 * for administrators. Many handlers come from the neighbouring modules. Those written here give
 * out fixed lists, append events to the tenant's memory for the reports, and turn an enquiry into
 * a mail.
 */
import {
  accessReport,
  articlesInShop,
  wishListReport,
} from '#demo-server/subjects/fittings/calculator-reports';
import { doorMaterials } from '#demo-server/subjects/fittings/demo-doors';
import { drawerMats } from '#demo-server/subjects/fittings/demo-inserts';
import {
  centersOf,
  listCenters,
  saveCenter,
  switchCenters,
} from '#demo-server/subjects/fittings/design-centers';
import { answerFlatData } from '#demo-server/subjects/fittings/flat-data';
import {
  calculatorCodes,
  importData,
  latestData,
  masterDataFiles,
  takeWorkbook,
} from '#demo-server/subjects/fittings/master-data';
import { type CalculatorEvent, fittingsOf } from '#demo-server/subjects/fittings/store';
import {
  addToWishList,
  answerWishList,
  deleteFromWishList,
  sendWishList,
  wishListSheets,
} from '#demo-server/subjects/fittings/wish-lists';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { escaped } from '#demo-server/page-replies';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { BOM, BOMAdmin } from '#protocol/fittings/paths';
import type { ArticleEnquiry } from '#protocol/fittings/records';
import { AdminReport } from '#protocol/reports/paths';

/** An action with a calculator. Phones that several people share report those of all of them. */
function eventOf({ query, tenant }: Call, name: string): CalculatorEvent {
  // The user comes from the query, not from the signed-in account, and must be among the tenant's
  // accounts. A missing id becomes 0.
  const userID = Number(query.get('Ref_User_ID'));
  if (!tenant.accounts.some(({ person }) => person.id === userID)) throw new Refusal();
  // The two callers find the calculator under different parameters, calCode and CalName. A missing
  // one becomes an empty text.
  const calculator = query.get(name) ?? '';
  return { userID, calculator, platform: query.get('Platform') ?? '', time: Date.now() };
}

/**
 * Puts an enquiry to a design centre into the outbox as an HTML mail and replies 1. The centre
 * must be in the tenant's list, whether active or not, and the caller needs an account; otherwise
 * the request is refused with 400 before anything is sent.
 */
function takeEnquiry({ account, body, tenant, world }: Call): number {
  const enquiry = body as ArticleEnquiry;
  const center = centersOf(tenant).find(
    (one) => Number(one.Ref_DesignCenter_ID) === Number(enquiry.Ref_DesignCenter_ID),
  );
  if (!center || !account) throw new Refusal(400);
  // Quantities and articles are two texts joined by # and matched by position: 2#1 with A#B gives
  // 2 × A and 1 × B. An article without a quantity is still listed, with nothing before the ×.
  const quantities = enquiry.QuantityData.split('#');
  const articles = enquiry.ArticleData.split('#').map(
    (article, i) => `<li>${escaped(`${quantities[i] ?? ''} × ${article}`)}</li>`,
  );
  world.outbox.push({
    kind: 'mail',
    to: `design-center-${center.Ref_DesignCenter_ID}@${tenant.name.toLowerCase()}.example`,
    subject: `Enquiry: ${enquiry.CalculatorName}`,
    body: `<p>${escaped(enquiry.Message)}</p><ul>${articles.join('')}</ul>`,
  });
  return 1;
}

const calculators: Subject = {
  users: {
    [`GET ${BOM.GetFlatData}`]: answerFlatData,
    // This replies with a JSON text, while the mats below come as an object with their rows under
    // Table.
    [`GET ${BOM.GetDoorMaterialValue}`]: () => JSON.stringify(doorMaterials),
    [`GET ${BOM.GetDrawerMat}`]: () => ({ Table: drawerMats }),
    [`GET ${BOM.GetWishList}`]: answerWishList,
    [`POST ${BOM.AddWishList}`]: addToWishList,
    [`GET ${BOM.DeleteWishList}`]: deleteFromWishList,
    [`GET ${BOM.SendWishListMailToSupport}`]: sendWishList,
    // push returns the new length of the list, and that number is the reply, here and for the shop
    // reports below.
    [`GET ${BOM.CalculatorUsageByUser}`]: (call) =>
      fittingsOf(call.tenant).usages.push(eventOf(call, 'calCode')),
    // Articles and states are split in the same way, so a state has the index of its article. A
    // missing parameter gives a list with one empty text, not an empty list.
    [`GET ${BOM.ArticlesNotAvailableInPS}`]: (call) =>
      fittingsOf(call.tenant).shopReports.push({
        ...eventOf(call, 'CalName'),
        articles: (call.query.get('ArticlesNo') ?? '').split(','),
        states: (call.query.get('ArticlesDes') ?? '').split(','),
      }),
    [`GET ${BOM.GetDesignCenterList}`]: listCenters,
    [`POST ${BOM.SendMailEnquiry}`]: takeEnquiry,
  },
  beside: wishListSheets,
};

const folder = 'Fittings calculator';

const administration: Subject = {
  pages: [
    page('calculator/masterdata', folder, 'Calculator data'),
    page('calculator/designcenters', folder, 'Design centres'),
    page('reports/calculator/access', folder, 'Use of the calculators'),
    page('reports/calculator/wishlist', folder, 'Wish lists'),
    page('reports/calculator/articles', folder, 'Articles in the shop'),
  ],
  administrators: {
    [`GET ${BOMAdmin.getCalCodeList}`]: ({ tenant }) => calculatorCodes(tenant),
    [`POST ${BOMAdmin.ExcelImportProcess}`]: takeWorkbook,
    [`POST ${BOMAdmin.importProcess}`]: importData,
    [`GET ${BOMAdmin.latestExcelData}`]: latestData,
    [`POST ${BOMAdmin.importDesignCenter}`]: saveCenter,
    [`POST ${BOMAdmin.managedesigncenter}`]: switchCenters,
    [`POST ${AdminReport.AddedArticleInPSReport}`]: articlesInShop,
    [`POST ${AdminReport.UserAccessReport}`]: accessReport,
    [`POST ${AdminReport.WishListReport}`]: wishListReport,
  },
  beside: masterDataFiles,
};

export const fittings: readonly Subject[] = [calculators, administration];
