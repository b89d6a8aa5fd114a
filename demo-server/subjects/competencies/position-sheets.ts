/*
 * Maps trainings to roles from the rows of a spreadsheet, and offers sample workbooks for trying
 * it. Positions aren't stored: they are derived from the tenant's roles whenever they are needed.
 * Posted rows are handled one at a time, and each valid row adds a pair of role and training to
 * the collection from roleTrainingsOf, which the report on training requests reads. The sample
 * sheets take their codes from the same positions, so they fit the tenant.
 */
import { everybody } from '#demo-server/subjects/classroom/batches';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { rolesOf, roleTrainingsOf } from '#demo-server/subjects/competencies/needs-analysis';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, PageRequest, Subject, Tenant } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import type {
  LnaUploadResultRow,
  PositionRow,
  PositionTrainingRecord,
  PositionTrainings,
} from '#protocol/competencies/needs-analysis';
import { LNA } from '#protocol/competencies/paths';

const pages = [
  page('lna/uploadmapping', 'Competencies', 'Trainings for roles by spreadsheet'),
  page('lna/questionbank', 'Competencies', 'Check a sheet of trainings'),
];

/** The positions for the sheets. Each role is one. */
const positionsOf = (tenant: Tenant): PositionRow[] =>
  rolesOf(tenant).map(({ roleID, roleName }) => ({
    positionCode: `POS-${roleID}`,
    positionName: roleName,
  }));

/**
 * Checks the user code first, so a row with an unknown one yields only that message. The mapping
 * itself is for the role, and the user code isn't kept. When a lookup fails, a dash stands for the
 * part that was found: a known position with an unknown training gives '-' and the name that was
 * sent.
 */
function map(tenant: Tenant, sent: PositionTrainingRecord): LnaUploadResultRow {
  const [code, name] = [String(sent.PositionCode), String(sent.TrainingName)];
  const isKnown = everybody(tenant).some(
    ({ person }) => person.UserCode === String(sent.ZonalCode),
  );
  if (!isKnown) return { Response: `Nobody has the code "${String(sent.ZonalCode)}"` };
  const position = positionsOf(tenant).find(({ positionCode }) => positionCode === code);
  const training = trainingNamesOf(tenant).find((one) => one.name === name);
  if (position && training) {
    // The pair is the role id, a space and the training id: POS-501 with training 12 adds "501
    // 12". The code for training requests splits and rebuilds this form, so both sides have to
    // change together.
    roleTrainingsOf(tenant).add(`${code.replace('POS-', '')} ${training.id}`);
    return { Response: 'Training Assing successfully!!', PositionCode: '-', TrainingName: '-' };
  }
  return {
    Response: '-',
    PositionCode: position ? '-' : code,
    TrainingName: training ? '-' : name,
  };
}

/**
 * Gives one result for each row, in the order sent. A row that fails doesn't stop those after it.
 */
const mapAll = ({ body, tenant }: Call) =>
  (body as PositionTrainings).training.map((row) => map(tenant, row));

const columns = ['User_Code', 'Position_Code', 'Training Name'];
const filledRows = (tenant: Tenant) =>
  positionsOf(tenant)
    .slice(0, 2)
    .map(({ positionCode }) => ['learner', positionCode, 'Mooring lines']);
const book = (...args: Parameters<typeof workbook>) => ({
  type: workbookType,
  bytes: workbook(...args),
});

const template = ({ tenant }: PageRequest) => book('Mapping', [columns, ...filledRows(tenant)]);

/**
 * It starts with a slash already, so the second template route below answers to a path with two
 * slashes.
 */
const folder = '/Download/';

export const positionSheets: Subject = {
  pages,
  administrators: {
    [`GET ${LNA.getPosition}`]: onPages('view', pages, ({ tenant }) => positionsOf(tenant)),
    [`POST ${LNA.PostXlsxData}`]: onPages('edit', pages.slice(0, 1), mapAll),
  },
  beside: {
    [`GET ${folder}LNARoleTrainingMapping.xlsx`]: template,
    [`GET /${folder}LNARoleTrainingMapping.xlsx`]: template,
    /**
     * A sheet to try, with an empty row, then one without a training. Its second sheet has no
     * mistakes.
     */
    [`GET ${folder}LNARoleTrainingMistakes.xlsx`]: ({ tenant }) =>
      book(
        'Mistakes',
        [columns, [], ['learner', 'POS-501', '']],
        ['Sound', [columns, ...filledRows(tenant)]],
      ),
  },
};
