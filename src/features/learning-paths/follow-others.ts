import { computed, inject, type Signal } from '@angular/core';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { AppSessionObject } from '#core/app-session-object';
import { TenantEdition } from '#data/edition';
import { isDoneByAnother } from '#data/learning-paths/done-by-another';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/**
 * Whether another path has completed this one. The path's own data don't say so, so the list is
 * loaded while steps are left.
 */
export function followOthers(
  pathID: Signal<string>,
  hasStepsLeft: Signal<boolean>,
): Signal<boolean> {
  const paths = inject(LearningPathService);
  const { domainID } = readVisitor(inject(AppSessionObject));
  const isCounted = !inject(TenantEdition).isB2c();
  const listed = load<readonly LearningPathListRow[]>(
    'unlogged',
    () => (isCounted && hasStepsLeft() ? paths.getLearningPathList(domainID) : undefined),
    [],
  );
  return computed(() =>
    listed.value().some((row) => String(row.REF_LP_ID) === pathID() && isDoneByAnother(row)),
  );
}
