/*
 * Works out which modules a learner finds in his menu and what they are called. The table of
 * modules is narrowed step by step, by the tenant's kind, the person's masters and role, and then
 * by the account's or tenant's own choice. What remains becomes rows in the order of the table,
 * with titles in the account's language where there are texts for it.
 */
import type { Account, Subject, Tenant, World } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { common, type UserModuleRow } from '#protocol/tenant-settings/paths';

/** The modules by the first word of their address, with their names in the menu. */
const modules = {
  index: 'Home',
  elearn: 'E-learning',
  learningpath: 'Learning paths',
  assess: 'Assessments',
  classroomtraining: 'Classroom training',
  OJTModule: 'On-the-job training',
  lnacp: 'Competencies',
  lna: 'Training requests',
  catalogue: 'Catalogue',
  library: 'Library',
  forum: 'Forum',
  words: 'Word search',
  survey: 'Surveys',
  report: 'My report',
  managerfeedback: 'Your staff',
  dashboard: 'Dashboard',
  support: 'Support',
  xrq: 'Product requests',
  initiator: 'Due diligence',
  brenholtcmsdashboard: 'Compliance',
  bomcalhome: 'Fittings calculator',
  qrcodescanner: 'QRCodeScanner',
  nomenu: 'No Menu',
} as const;

/** The client's texts for modules in other languages. */
const keys: Readonly<Partial<Record<string, string>>> = {
  index: 'HOME',
  elearn: 'COURSES',
  learningpath: 'LEARNING_PATHS',
  assess: 'ASSESSMENTS',
  classroomtraining: 'CLASSROOMTRAINING',
  OJTModule: 'OJTMODULE',
  lnacp: 'COMPETENCIES',
  lna: 'REQUEST_TRAINING',
  catalogue: 'CATALOGUE',
  library: 'LIBRARY',
  forum: 'FORUM',
  words: 'WORD_SEARCH',
  survey: 'Survey',
  report: 'REPORT',
  managerfeedback: 'MANAGERDASHBOARD',
  dashboard: 'DASHBOARD',
  support: 'SUPPORT',
  xrq: 'Product Request',
  initiator: 'DILIGENCE_REQUESTS',
  brenholtcmsdashboard: 'COMPLIANCE',
  bomcalhome: 'FITTINGS_CALCULATOR',
};

/** The menu of a learner. Its first row is his home page. */
export function learnerMenu(
  { kind, settings }: Tenant,
  { language = 'en', modules: own, person }: Account,
  textsIn?: World['textsIn'],
): UserModuleRow[] {
  // English needs no texts, as the titles in the table are English. They also stand in for a
  // missing translation.
  const texts = (language !== 'en' && textsIn?.(language)) || {};
  const has = (master: string) => person.UserMasters.some((one) => one.UserMaster_Name === master);
  const isRequester = kind === 'calculator' && has('UserType');
  // Names the one module of a tenant without the complete version. It is falsy if the version is
  // complete or no module is chosen, and then nothing is narrowed.
  const only = settings['rbtCompleteVersionOfLMS'] === 'No' && settings['ddlChooseRequiringModule'];
  // The account's own list comes before the tenant's single module, and an empty list hides
  // everything. Neither can bring back what an earlier filter took out: `xrq` in the list of
  // someone who isn't a requester still doesn't show. Home comes first only because `index` leads
  // the table, so new modules belong after it.
  return Object.entries(modules)
    .filter(([word]) => !['xrq', 'initiator'].includes(word) || isRequester)
    .filter(([word]) => !['dashboard', 'managerfeedback'].includes(word) || person.isManager)
    .filter(
      ([word]) => word !== 'brenholtcmsdashboard' || has(environment.complianceMasters.subsidiary),
    )
    .filter(([word]) => word !== 'OJTModule' || kind === 'b2b')
    .filter(([word]) => word !== 'bomcalhome' || kind === 'calculator')
    .filter(([word]) => (own ? own.includes(word) : !only || word === only))
    .map(([word, title]) => ({
      path: `/${word}`,
      Name: word === 'nomenu' ? title : word.toUpperCase(),
      title: texts[keys[word] ?? ''] ?? title,
      iconClass: word,
    }));
}

/**
 * One reply serves callers with and without an account, which is why it stands under the visitors.
 */
export const menus: Subject = {
  visitors: {
    // Visitors get an empty menu; the client asks again after the sign-in.
    [`GET ${common.userModule}`]: ({ account, tenant, world }) =>
      account ? learnerMenu(tenant, account, world.textsIn) : [],
  },
};
