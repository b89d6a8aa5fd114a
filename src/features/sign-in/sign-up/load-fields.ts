import { forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import {
  type MasterData,
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import type { SignupService } from '../signup.service';

export interface LoadedFields {
  readonly fields: readonly UserFieldDefinition[];
  /** The values to choose from, by the names of their fields. */
  readonly lists: Readonly<Record<string, readonly MasterData[]>>;
}

const isMaster = ({ type, userMasterOrField }: UserFieldDefinition) =>
  type.toUpperCase() === 'LISTVIEW' && userMasterOrField.toUpperCase() === 'USERMASTER';

/** The list whose values depend on the state, such as cities. It is the one after the state. */
export function listBelowState(
  fields: readonly UserFieldDefinition[],
): UserFieldDefinition | undefined {
  const state = fields.findIndex(({ controlName }) => controlName.toUpperCase() === 'STATE');
  const next = state < 0 ? undefined : fields[state + 1];
  return next && isMaster(next) ? next : undefined;
}

/**
 * Loads the tenant's fields and the values of their lists, except those that depend on the state.
 */
export function loadFields(service: SignupService, domainID: number): Observable<LoadedFields> {
  return service.getRegistrationFields(domainID).pipe(
    map((rows) => usableFields(RegistrationFormUtil.mapUserFieldConfig(rows ?? []) ?? [])),
    switchMap((fields) => {
      const below = listBelowState(fields);
      const chosen = fields.filter((field) => isMaster(field) && field !== below);
      if (!chosen.length) return of({ fields, lists: {} });
      const requests = chosen.map(({ controlName, fieldName }) =>
        service
          .masterManagement(domainID, fieldName)
          .pipe(map((values) => [controlName, values] as const)),
      );
      return forkJoin(requests).pipe(
        map((lists) => ({ fields, lists: Object.fromEntries(lists) })),
      );
    }),
  );
}

/** Without a field for the mobile number, the one for its country code is left out. */
function usableFields(fields: readonly UserFieldDefinition[]): readonly UserFieldDefinition[] {
  const has = (name: string) =>
    fields.some(({ controlName }) => controlName.toUpperCase() === name);
  if (!has('EMAILID')) throw new Error('Nobody can register without a field for his address');
  return has('MOBILENUMBER')
    ? fields
    : fields.filter(({ controlName }) => controlName.toUpperCase() !== 'COUNTRYCODE');
}
