import { inDays, slashDay } from '#demo-server/days';
import { perTenant } from '#demo-server/memory';
import {
  demoForms,
  demoGroups,
  demoTasks,
  faultyGroups,
  faultyTasks,
} from '#demo-server/subjects/competencies/on-the-job/demo-forms';
import { jobFormsOf } from '#demo-server/subjects/competencies/on-the-job/forms';
import { workbook, workbookType } from '#demo-server/workbook';
import { type Call, type Pages, Refusal } from '#demo-server/world';

const file = (...content: Parameters<typeof workbook>) => ({
  type: workbookType,
  bytes: workbook(...content),
});

/** Workbooks that wait for their download, by path. */
const madeSheetsOf = perTenant(() => new Map<string, Uint8Array>());

/**
 * Makes a sheet with a column for each task group of a form. Returns its address without "https:".
 */
export function makeSheet({ origin, query, tenant }: Call): string {
  const form = jobFormsOf(tenant).find(({ code }) => code === query.get('FormCode'));
  if (!form) throw new Refusal(404);
  const path = `/OJT/${crypto.randomUUID()}.xlsx`;
  const columns = ['User_Code', ...form.groups.map(({ name }) => name)];
  madeSheetsOf(tenant).set(path, workbook('Assignment', [columns]));
  return `//${new URL(origin).host}${path}`;
}

const forms = () => file('Forms', demoForms, ['TaskGroups', demoGroups], ['Tasks', demoTasks]);
const columns = ['User_Code', 'Before the shift', 'Lifting', 'After the shift'];
const day = () => slashDay(inDays(7));

export const jobSheets: Pages = {
  'GET /Download/Form_Import_Sheet.xlsx': forms,
  'GET //Download/Form_Import_Sheet.xlsx': forms,
  'GET /Download/Form_Import_Mistakes.xlsx': () =>
    file('Forms', demoForms, ['TaskGroups', faultyGroups], ['Tasks', faultyTasks]),
  'GET /Download/Form_Assignment_Filled.xlsx': () =>
    file('Assignment', [columns, ['learner', day(), day(), ''], ['veteran', day(), day(), '']]),
  /**
   * A sheet to try, with an empty row, then one without a date, and an unknown user code. A second
   * sheet is ignored.
   */
  'GET /Download/Form_Assignment_Mistakes.xlsx': () =>
    file(
      'Assignment',
      [columns, ['learner', day(), day(), ''], [], ['nobody', day(), '', '']],
      ['Notes', [['Anything']]],
    ),
  'GET /OJT/': ({ tenant, url }) => {
    const bytes = madeSheetsOf(tenant).get(url.pathname);
    return bytes && { type: workbookType, bytes };
  },
};
