import { map, type Observable } from 'rxjs';
import type { ApiService } from '#core/api.service';
import { LNA } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import type { Competencies } from '#protocol/reports/filter-lists';

export const noCompetencies: Competencies = { competency: [], competencyType: [] };

/** All competencies with their types; what a tenant doesn't have may be absent. */
export function competenciesByType(
  api: ApiService,
  DomainID: number,
  path: string = LNA.GetCompetencyProficiencyTypeData,
): Observable<Competencies> {
  return api
    .get<Partial<Competencies> | null>(queryText(path, { DomainID }))
    .pipe(map((told) => ({ ...noCompetencies, ...told })));
}
