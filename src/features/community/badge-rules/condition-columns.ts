import { inject } from '@angular/core';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { countsAll, type StagedConditionRow } from '#protocol/community/badge-rules';
import { listOf } from '#protocol/list-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { firstNames } from '#ui/list-page/names-in';
import { idsIn } from '#ui/pick-tree/pick-rows';
import { BadgeRuleDataService } from './badge-rule-data.service';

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

  const objectsOf = async ({ Module_Name = '', RuleCondition_Code }: StagedConditionRow) => {
    const [details] = listOf(await ask(service.RuleConDetails(domainID(), RuleCondition_Code)));
    const ids = details && !countsAll(details) ? idsIn(details.ObjectIDs) : [];
    if (!ids.length) return [RuleCondition_Code, ''] as const;
    const offered = listOf(await ask(service.ListForRules(domainID(), Module_Name)));
    const names = new Map(offered.map(({ ID, Name }) => [String(ID), Name]));
    return [RuleCondition_Code, firstNames(ids, (id) => names.get(id) || id, say, 3)] as const;
  };
  const objects = load(
    ['BadgeManagement', 'RuleConfiguration', 'GetCourses'],
    () => {
      const alike = Object.values(Object.groupBy(rows(), wordsOf)).flatMap((same = []) =>
        same.length > 1 ? same : [],
      );
      return alike.length
        ? Promise.all(alike.map(objectsOf)).then((found) => new Map(found))
        : undefined;
    },
    new Map<string, string>(),
  );

  const counted = (row: StagedConditionRow) => objects.value().get(row.RuleCondition_Code);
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
