import { Pipe, type PipeTransform } from '@angular/core';
import { numberOf } from '#protocol/number-of';

interface Sortable {
  readonly name: string;
  readonly assessmentCompletionTime?: number | string;
}

/** Sorts assessments by name or duration. Any other order leaves the list empty. */
@Pipe({ name: 'sortAssessmentBy' })
export class SortAssessmentByPipe implements PipeTransform {
  transform<Row extends Sortable>(rows: readonly Row[], key: string): readonly Row[] {
    const name = (row: Row) => row.name.toLowerCase();
    const time = (row: Row) => numberOf(row.assessmentCompletionTime);
    if (!key) return rows;
    if (key === 'assessmentname') {
      return rows.toSorted((one, other) => name(one).localeCompare(name(other)));
    }
    if (key === 'assessmentcompletion') {
      return rows.toSorted((one, other) => time(one) - time(other));
    }
    return [];
  }
}

/** The assessments with one of these statuses; none if there is no status. */
@Pipe({ name: 'AssessmentStatusFilter' })
export class AssessmentStatusFilterPipe implements PipeTransform {
  transform<Row extends { readonly Status?: string }>(
    rows: readonly Row[] | null | undefined,
    statuses: readonly string[] | null | undefined,
  ): readonly Row[] {
    return (rows ?? []).filter(({ Status = '' }) => statuses?.includes(Status));
  }
}
