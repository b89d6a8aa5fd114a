/*
 * Keeps the training names and categories of each tenant, and answers the requests that list,
 * save, delete or activate them. Both lists are changed in place, by `store` or `splice`, so that
 * later calls find the change in the same array. The first training names are drawn from the
 * batches; in return `saveTraining` writes a new name back to them, since the text of the name is
 * what ties the two together. Saving replies with the whole list and puts its message in the first
 * row.
 */
import { perTenant } from '#demo-server/memory';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, MenuPage, Subject, Tenant } from '#demo-server/world';
import type {
  CategoryActionRecord,
  CategoryRecord,
  CategoryRow,
  Outcome,
  TrainingNameAction,
  TrainingNameEntry,
  TrainingNameRecord,
  TrainingNameRow,
} from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { numberOf } from '#protocol/number-of';

/**
 * Names and categories have a page each, so their requests ask for separate rights.
 */
const pages = {
  names: [page('classroomtraining/trainingnames', 'Classroom training', 'Training names')],
  categories: [page('classroomtraining/categories', 'Classroom training', 'Training categories')],
};

export interface DemoCategory {
  readonly id: number;
  readonly name: string;
  readonly abbreviation: string;
  readonly description: string;
  readonly isActive: boolean;
}

export interface DemoTrainingName {
  readonly id: number;
  readonly name: string;
  readonly topicID: number;
  /**
   * 0 if it has none, as the ids of categories start at 1.
   */
  readonly categoryID: number;
  /** The competencies that the needs analysis has for it. */
  readonly competencyIDs: string;
  readonly competencyTypeCode: string;
  readonly description: string;
  readonly isActive: boolean;
  readonly isForNeeds: boolean;
}

/**
 * What a training has until a page sends something else. The id 0 belongs to no stored row, so
 * `store` adds such a row as new.
 */
const newName: DemoTrainingName = {
  id: 0,
  name: '',
  topicID: 0,
  categoryID: 0,
  competencyIDs: '',
  competencyTypeCode: '',
  description: '',
  isActive: true,
  isForNeeds: true,
};

/** Trainings that were never held yet, with the competencies that they teach. */
const taught: Readonly<Record<string, readonly [type: string, competencies: string]>> = {
  'Crane licence': ['T-1', 'C-17,C-18'],
  'Lifting, part-time': ['T-1', 'C-01'],
  'Signals for riggers': ['T-1', 'C-01,C-02'],
  'Mooring lines': ['T-1', 'C-11'],
  'Letters and reports': ['T-2', 'C-10'],
  'Berth plans': ['T-2', 'C-22,C-25'],
  'Papers for customs': ['T-2', 'C-23'],
  'Spreadsheets for planners': ['T-2', 'C-22,C-28'],
  'Buying well': ['T-2', 'C-30'],
  'Hearing people out': ['T-3', 'C-31'],
  'Meetings that end': ['T-3', 'C-33'],
  'Handing over a shift': ['T-3', 'C-34'],
  'Talks before many': ['T-3', 'C-37'],
  'Charts and compasses': ['T-4', 'C-40'],
  'Talking by radio': ['T-4', 'C-41'],
  'Flames below deck': ['T-4', 'C-43'],
  'Boats away': ['T-4', 'C-44'],
};

const categories = [
  ['Safety', 'SAF', '<p>What keeps everybody <b>whole</b>.</p>'],
  ['Machines', 'MCH', '<p>Cranes, forklifts and what moves else.</p>'],
  ['Office', 'OFF', ''],
  ['Customs', 'CUS', '<p>Papers for goods that cross a border.</p>'],
];

/**
 * Ids follow the order above, from 1 to 4. One category starts inactive, so `answerCategories`
 * doesn't offer it.
 */
export const categoriesOf = perTenant((): DemoCategory[] =>
  categories.map(([name = '', abbreviation = '', description = ''], i) => ({
    id: i + 1,
    name,
    abbreviation,
    description,
    isActive: name !== 'Customs',
  })),
);

/** The names of trainings that were held, and of some that weren't yet. */
export const trainingNamesOf = perTenant((tenant): DemoTrainingName[] => {
  const { topics } = publishedOf(tenant);
  // The set makes one name of several batches that share it. Names of batches come first and so
  // get the lowest ids.
  const names = new Set([...batchesOf(tenant).map(({ name }) => name), ...Object.keys(taught)]);
  return [...names].map((name, i) => {
    // A name that isn't in `taught` gets no competencies, unless it is the very first of the list.
    const [competencyTypeCode, competencyIDs] = taught[name] ?? (i ? ['', ''] : ['T-1', 'C-01']);
    // Topics are dealt out in turn; without any topic the lookup finds nothing and the id is 0.
    // Categories run 0, 1, 2, 3 and then 0 again, so category 4 starts without trainings and some
    // trainings start without a category.
    return {
      ...newName,
      id: i + 1,
      name,
      topicID: topics[i % topics.length]?.id ?? 0,
      categoryID: i % 4,
      competencyIDs,
      competencyTypeCode,
      isForNeeds: name !== 'Boats away',
    };
  });
});

/**
 * Trims only the first text. The second has to come trimmed, as the request handlers here pass it.
 */
const isSame = (one: string, other: string) => one.trim().toLowerCase() === other.toLowerCase();

/** Adds the result of a change to the first row, where the service tells it. */
export function withOutcome<Row extends object>(
  rows: readonly Row[],
  response?: string,
): (Outcome & Row)[] {
  // The first row is spread into a new object, so the message doesn't stick to the row that was
  // passed in. With no rows there is no place for the message, and the empty list goes back.
  return rows.map((row, i) => (i === 0 && response ? { ...row, response } : row));
}

/** The last id that each list has given to a new row. */
const lastIDs = new WeakMap<object, number>();

/** Replaces a row, or adds it with a new id. Ids of deleted rows aren't used again. */
export function store<Row extends { readonly id: number }>(rows: Row[], row: Row): void {
  // An id that isn't in the list, such as 0, means a new row, and the id that was sent is then
  // dropped.
  const place = rows.findIndex(({ id }) => id === row.id);
  if (place >= 0) {
    rows[place] = row;
    return;
  }
  // The first added row gets 10,001, far above the ids that the lists here start with. The counter
  // belongs to the array object itself, so callers must keep changing the same array: a fresh one
  // would start at 10,001 again.
  const id = (lastIDs.get(rows) ?? 10_000) + 1;
  lastIDs.set(rows, id);
  rows.push({ ...row, id });
}

const trainingEntries = (tenant: Tenant): TrainingNameEntry[] =>
  trainingNamesOf(tenant).map(({ id, name }) => ({ trainingID: id, name }));

/**
 * Saves the fields that a page has of a training, and returns the result. Others stay as they were.
 */
export function saveTraining(
  tenant: Tenant,
  sent: Partial<DemoTrainingName> & Pick<DemoTrainingName, 'id' | 'name'>,
): string {
  const { id, name } = sent;
  const names = trainingNamesOf(tenant);
  // Refuses before anything is changed. The row's own id is left out, so a training can be saved
  // under its present name or with other capitals.
  if (names.some((one) => one.id !== id && isSame(one.name, name)))
    return 'Training Name Already Exists!!';
  // Has to be read before `store` replaces the row, because the loop needs the old name. For a new
  // training it is undefined, which no batch has as its name, so no batch is renamed.
  const known = names.find((one) => one.id === id);
  // Batches show the name of their training.
  for (const batch of batchesOf(tenant)) if (batch.name === known?.name) batch.name = name;
  // Later spreads win: defaults, then the stored row, then what was sent. A page that sends only
  // topic and category thus keeps the competencies. A field that is sent as undefined would still
  // overwrite the stored one, so callers should leave it out.
  store(names, { ...newName, ...known, ...sent });
  return `Training ${known ? 'modified' : 'added'} successfully!!`;
}

/** Saves a training name if the request has one. Returns all in any case. */
function answerTrainingNames({ body, tenant }: Call): TrainingNameEntry[] {
  const sent = body as Partial<TrainingNameRecord>;
  const name = sent.name?.trim();
  if (!name) return trainingEntries(tenant);
  // Saving comes before the list is built, so the reply already has the new name.
  const done = saveTraining(tenant, {
    id: numberOf(sent.trainingID),
    name,
    topicID: numberOf(sent.topicID),
    categoryID: numberOf(sent.categoryID ?? 0),
  });
  return withOutcome(trainingEntries(tenant), done);
}

function trainingRows({ tenant }: Call): TrainingNameRow[] {
  // A training whose category is 0 or was deleted shows an empty category name.
  const named = new Map(categoriesOf(tenant).map(({ id, name }) => [id, name]));
  return trainingNamesOf(tenant).map(({ categoryID, id, name, topicID }) => ({
    trainingID: id,
    trainingName: name,
    categoryID,
    categoryName: named.get(categoryID) ?? '',
    topicID,
  }));
}

export function deleteTrainingNames({ body, tenant }: Call): Outcome[] {
  // `String` lets a single number be split just like a text with several ids.
  const ids = String((body as TrainingNameAction).trainingIDs)
    .split(',')
    .map(Number);
  const names = trainingNamesOf(tenant);
  const kept = names.filter(({ id }) => !ids.includes(id));
  const isGone = kept.length < names.length;
  // Refills the same array instead of replacing it, because `store` counts ids by that array.
  // Batches aren't touched and keep the name of a deleted training.
  names.splice(0, names.length, ...kept);
  return [{ response: isGone ? 'Training(s) Deleted' : 'Nothing was deleted' }];
}

/**
 * Maps to the field names of the protocol, whose spelling `abbrivation` differs from the field
 * here.
 */
const categoryRows = (tenant: Tenant): CategoryRow[] =>
  categoriesOf(tenant).map(({ abbreviation, description, id, isActive, name }) => ({
    categoryID: id,
    name,
    abbrivation: abbreviation,
    description,
    activeFlag: isActive,
  }));

/** Saves a category if the request has a name. Returns those that trainings can have. */
function answerCategories({ body, tenant }: Call): CategoryRow[] {
  const sent = body as Partial<CategoryRecord>;
  const all = categoriesOf(tenant);
  // A function and not a list, because it has to run after `store` to include what was just saved.
  const offered = () => categoryRows(tenant).filter(({ activeFlag }) => activeFlag);
  const name = sent.name?.trim();
  if (!name) return offered();
  const id = numberOf(sent.categoryID ?? 0);
  // Compares with inactive categories, too, so a name can be taken although the reply doesn't list
  // it.
  if (all.some((one) => one.id !== id && isSame(one.name, name)))
    return withOutcome(offered(), 'Category Name Already Exists!!');
  const known = all.find((one) => one.id === id);
  const { abbrivation = '', description = '' } = sent;
  // Whether the category is active is taken from the stored row, not from the request. A new one
  // starts active.
  store(all, {
    id,
    name,
    abbreviation: abbrivation,
    description,
    isActive: known?.isActive ?? true,
  });
  return withOutcome(offered(), `Category Name ${known ? 'modified' : 'added'} successfully`);
}

function changeCategories({ body, tenant }: Call): Outcome[] {
  const { Action, categoryIDs } = body as CategoryActionRecord;
  // Empty parts must go before `Number`, which would turn them into 0. That is the category of
  // trainings without one, so an empty request would be reported as linked with trainings.
  const ids = categoryIDs.split(',').filter(Boolean).map(Number);
  const all = categoriesOf(tenant);
  if (!ids.length) return [{ response: 'No category was changed' }];
  // One linked category holds up the whole request: if 2 is used and 4 isn't, "2,4" deletes
  // neither. Activating is allowed in any case.
  const isUsed = trainingNamesOf(tenant).some(({ categoryID }) => ids.includes(categoryID));
  if (isUsed && Action !== 'ACTIVE') return [{ response: 'Category is linked with trainings' }];
  // Deleting drops the rows in `filter`, so `map` finds none of them. The other actions keep every
  // row and replace the chosen ones with changed copies.
  const changed = all
    .filter(({ id }) => Action !== 'DELETE' || !ids.includes(id))
    .map((one) => (ids.includes(one.id) ? { ...one, isActive: Action === 'ACTIVE' } : one));
  all.splice(0, all.length, ...changed);
  const done = { ACTIVE: 'activated', DEACTIVE: 'deactivated', DELETE: 'deleted' }[Action];
  return [{ response: `Category ${done} successfully` }];
}

/**
 * Requests that both read and save: those without a name only read, so everybody who plans may send
 * them.
 */
const read = (own: readonly MenuPage[], reply: (call: Call) => unknown) => (call: Call) =>
  (call.body as { readonly name?: string }).name?.trim()
    ? onPages('edit', own, reply)(call)
    : reply(call);

export const trainingMasters: Subject = {
  pages: [...pages.names, ...pages.categories],
  administrators: {
    [`POST ${paths.trainingListDetails}`]: read(pages.names, answerTrainingNames),
    [`GET ${paths.getTraningNameList}`]: onPages('view', pages.names, trainingRows),
    [`POST ${paths.trainingManage}`]: onPages('delete', pages.names, deleteTrainingNames),
    [`POST ${paths.categoryListDetails}`]: read(pages.categories, answerCategories),
    // Unlike the POST request to the same path, this one lists inactive categories as well.
    [`GET ${paths.categoryListDetails}`]: ({ tenant }) => categoryRows(tenant),
    [`POST ${paths.managecategoryList}`]: (call) => {
      // Deleting needs another right than switching on or off, so the action is read before the
      // check is chosen.
      const { Action } = call.body as CategoryActionRecord;
      const right = Action === 'DELETE' ? 'delete' : 'edit';
      return onPages(right, pages.categories, changeCategories)(call);
    },
    [`POST ${paths.certificateListDetails}`]: () =>
      ['Attendance', 'Crane licence, two years'].map((name, i) => ({ certificateID: i + 1, name })),
  },
};
