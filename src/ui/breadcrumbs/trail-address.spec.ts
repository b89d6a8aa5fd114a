/*
 * Checks entryAddress row by row: an entry's url and rootmodule go in with the base and the
 * address of the page shown, and the returned words are joined by "/" for comparison. The rows
 * cover whole addresses, partial ones found in the page's address, and partial ones that fall back
 * to the module.
 */
import { entryAddress } from './trail-address';

/**
 * The "=" at the end becomes "%3D" in the encoded form, so the row that uses both finds its place
 * only because words() decodes the page's address.
 */
const id = 'VTJGc2RHVmtYMTg1=';
const written = encodeURIComponent(id);

// "details/7" does not occur in "/b2b/x", so it lands below its module; "subpagelist/12" shares
// its first word with the module, so the page's 14 plays no part.
it.each([
  // url, rootmodule, base, the page shown, the address
  [`/elearn/subtopic/${id}`, 'elearn', 'b2b', '/b2b/elearn', `b2b/elearn/subtopic/${id}`],
  ['/elearn/subtopic/', 'elearn', 'b2c', '/b2c/elearn', 'b2c/elearn/subtopic'],
  [`courses/${id}`, 'elearn', 'b2b', '/b2b/global', `b2b/elearn/courses/${id}`],
  [
    `courses/${id}`,
    'elearn',
    'b2b',
    `/b2b/elearn/subtopic/7/courses/${written}/details/8`,
    `b2b/elearn/subtopic/7/courses/${id}`,
  ],
  [
    `/catalogue/elearnsubtopic/${id}`,
    'catalogue/elearn',
    'b2b',
    '/b2b/catalogue/elearn',
    `b2b/catalogue/elearnsubtopic/${id}`,
  ],
  ['/catalogue/subtopic/7', 'catalogue/assess', 'b2b', '/b2b/x', 'b2b/catalogue/subtopic/7'],
  ['catalogue/elearn', 'catalogue/elearn', 'b2c', '/b2c/x', 'b2c/catalogue/elearn'],
  ['details/7', 'catalogue/learningpath', 'b2b', '/b2b/x', 'b2b/catalogue/learningpath/details/7'],
  [
    'surveydetails',
    'survey',
    'b2b',
    '/b2b/survey/surveylist/surveydetails/surveyreport',
    'b2b/survey/surveylist/surveydetails',
  ],
  ['subpagelist/12', 'subpagelist/3', 'admin', '/admin/subpagelist/14/x', 'admin/subpagelist/12'],
  ['/user/profile', '/user/profile', 'quenby', '/quenby/x', 'quenby/user/profile'],
  ['/support', '', 'b2b', '/b2b/x', 'b2b/support'],
])('leads from "%s" of "%s" below %s to its page', (url, rootmodule, base, page, address) => {
  expect(entryAddress({ url, rootmodule }, base, page).join('/')).toBe(address);
});
