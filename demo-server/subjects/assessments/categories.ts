/*
 * Lists, saves, switches and deletes the categories under which assessment questions are filed.
 * All of it works on the tenant's one category store, whose list is replaced as a whole on a
 * change, never edited in place. Refusals are worded replies of the same shape as successes, so a
 * caller can tell them apart only by their text.
 */
import {
  categoriesOf,
  type Category,
  nextID,
} from '#demo-server/subjects/assessments/category-store';
import { categoryOf, questionsOf } from '#demo-server/subjects/assessments/question-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import type {
  AssessmentCategoryNode,
  AssessmentCategoryRecord,
  CategoryActionRecord,
  CategoryReply,
} from '#protocol/assessments/categories';
import { AdminAssessment } from '#protocol/assessments/paths';
import { numberOf } from '#protocol/number-of';

const pages = [page('assessment/categories', 'Assessments', 'Assessment categories')];

const say = (response: string): CategoryReply => [{ response }];

function rows({ tenant }: Call): AssessmentCategoryNode[] {
  return categoriesOf(tenant).all.map(({ description, id, name, parent }) => ({
    categoryID: id,
    parent_ID: String(parent),
    name,
    description,
  }));
}

/**
 * Updates the category whose id is sent, or adds one under the next free id if none has it. An
 * existing category keeps its active state; a new one starts active.
 */
function save(call: Call): CategoryReply {
  const {
    categoryID,
    description = '',
    name = '',
    parent_ID,
  } = call.body as AssessmentCategoryRecord;
  const kept = categoriesOf(call.tenant);
  const known = kept.all.find(({ id }) => id === numberOf(categoryID));
  const changed: Category = {
    id: known?.id ?? nextID(kept.all),
    parent: numberOf(parent_ID),
    name: name.trim(),
    description,
    isActive: known?.isActive ?? true,
  };
  // Names need to be unique only among siblings, whatever their case: 'fire' under 1 clashes with
  // 'Fire' there, while the 'Fire' under 5 doesn't matter. Leaving out the known category lets it
  // be saved under its own name.
  const isTaken = kept.all.some(
    (one) =>
      one !== known &&
      one.parent === changed.parent &&
      one.name.toLowerCase() === changed.name.toLowerCase(),
  );
  if (isTaken) return say(`Category ${changed.name} already exists`);
  kept.all = known
    ? kept.all.map((one) => (one === known ? changed : one))
    : [...kept.all, changed];
  return say(`Category ${known ? 'updated' : 'added'} successfully`);
}

/** Acts on categories. One that holds others or questions can't be deleted. */
function act({ body, tenant }: Call): CategoryReply {
  const { Action, categoryIDs } = body as CategoryActionRecord;
  const kept = categoriesOf(tenant);
  const ids = new Set(categoryIDs.split(',').map(Number));
  // Every action other than DELETE ends here, and all but ACTIVE switch the categories off.
  // Categories below the chosen ones keep their state.
  if (Action !== 'DELETE') {
    const isActive = Action === 'ACTIVE';
    kept.all = kept.all.map((one) => (ids.has(one.id) ? { ...one, isActive } : one));
    return say(`Categories ${isActive ? 'activated' : 'deactivated'} successfully`);
  }
  // A child blocks the deletion only if it isn't being deleted too. In the initial data, '1' alone
  // is refused because of 'Fire', while '1,2,3,4' passes this test.
  const below = kept.all.find(({ id, parent }) => ids.has(parent) && !ids.has(id));
  if (below) return say(`Category is linked with ${below.name}`);
  // Both tests come before the list changes, so a refusal deletes nothing, not even those
  // categories that are free.
  const filed = questionsOf(tenant).all.find((question) => ids.has(categoryOf(question)));
  if (filed) return say(`Category is linked with ${filed.questionBankName}`);
  kept.all = kept.all.filter(({ id }) => !ids.has(id));
  return say('Categories deleted successfully');
}

export const assessmentCategories: Subject = {
  pages,
  administrators: {
    // One route both lists and saves: a name that isn't blank means saving, which needs the 'edit'
    // right, and anything else returns the list.
    [`POST ${AdminAssessment.Category}`]: (call) =>
      (call.body as AssessmentCategoryRecord).name?.trim()
        ? onPages('edit', pages, save)(call)
        : rows(call),
    // The right depends on the action in the body, so onPages is applied for each call instead of
    // once when the routes are set up.
    [`POST ${AdminAssessment.ManageCategory}`]: (call) =>
      onPages(
        (call.body as CategoryActionRecord).Action === 'DELETE' ? 'delete' : 'edit',
        pages,
        act,
      )(call),
  },
};
