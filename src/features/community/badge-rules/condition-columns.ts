/*
 * Builds the texts by which lists and questions name a condition. Rows are grouped by their plain
 * words; for groups of two or more, the details of each condition are loaded, then the names of
 * the counted objects, and the result is kept by condition code. Columns and `nameOf` read that
 * one map, so a list and its questions agree. It must be called where Angular allows injection.
 */
import { inject } from '@angular/core';
import { ask } from '#core/asked-for';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { countsAll, type StagedConditionRow } from '#protocol/community/badge-rules';
import { listOf } from '#protocol/list-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { firstNames } from '#ui/list-page/names-in';
import { idsIn } from '#ui/pick-tree/pick-rows';
import { BadgeRuleDataService } from './badge-rule-data.service';

/**
 * Serves both as text and as the key for grouping. Empty parts drop out: module COURSE, activity
 * Completed and number 1 give “COURSE, Completed, 1”.
 */
const wordsOf = (row: StagedConditionRow) =>
  [row.Module_Name, row.Activity_Names, row.NumberofActivities].filter(Boolean).join(', ');

/**
 * The columns of conditions in lists, and what questions call one. Conditions that read alike also
 * name the objects that they count; only then the service is asked for these.
 */
export function injectConditionTexts(
  rows: () => readonly StagedConditionRow[],
  domainID: () => number,
) {
  const say = injectSay();
  const service = inject(BadgeRuleDataService);

  /** What conditions of one module count, by their codes. */
  const objectsOf = async (alike: readonly StagedConditionRow[]) => {
    // A condition that counts everything, or has no details, gets an empty list and so no added
    // names.
    const ids = async ({ RuleCondition_Code: code }: StagedConditionRow) => {
      const [details] = listOf(await ask(service.RuleConDetails(domainID(), code)));
      return [code, details && !countsAll(details) ? idsIn(details.ObjectIDs) : []] as const;
    };
    const counted = await Promise.all(alike.map(ids));
    const module = alike[0]?.Module_Name ?? '';
    // The list of objects is asked for once per group, and not at all if no condition in it names
    // any.
    const isNamed = counted.some(([, objects]) => objects.length);
    const offered = isNamed ? listOf(await ask(service.ListForRules(domainID(), module))) : [];
    const names = new Map(offered.map(({ ID, Name }) => [String(ID), Name]));
    // An object that the list doesn't offer is shown by its id.
    const nameOf = (id: string) => names.get(id) || id;
    return counted.map(([code, objects]) => [code, firstNames(objects, nameOf, say, 3)] as const);
  };
  const objects = load(
    ['BadgeManagement', 'RuleConfiguration', 'GetCourses'],
    () => {
      const groups = Object.values(Object.groupBy(rows(), wordsOf)).flatMap((alike = []) =>
        alike.length > 1 ? [alike] : [],
      );
      return Promise.all(groups.map(objectsOf)).then((found) => new Map(found.flat()));
    },
    new Map<string, string>(),
  );

  // Keeps the last texts while new ones load, so names don't vanish from the lists meanwhile.
  const known = lastValue(objects);
  const counted = (row: StagedConditionRow) => known()?.get(row.RuleCondition_Code);
  const columns: readonly GridColumn<StagedConditionRow>[] = [
    {
      field: 'Module_Name',
      title: 'PICK_MODULE',
      text: (row) => [row.Module_Name, counted(row)].filter(Boolean).join(': '),
    },
    { field: 'Activity_Names', title: 'PICK_EVENT' },
    { field: 'NumberofActivities', title: 'BADGE_COUNT' },
    { field: 'MinimumCriteria', title: 'BADGE_CRITERION', isSpare: true },
  ];
  const nameOf = (row: StagedConditionRow) =>
    `“${[wordsOf(row), counted(row)].filter(Boolean).join(': ')}”`;
  return { columns, nameOf };
}
