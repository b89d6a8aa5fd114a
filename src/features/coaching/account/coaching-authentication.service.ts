/*
 * Fetches the configured fields and their choices for a visitor, sends the sign-in, and writes the
 * session afterwards. getMasterData turns configuration rows into fields that accountForm can use,
 * and joins the country code to the mobile number. setUserSession first clears what the last user
 * left, then stores the new values, and signs a request at the end, so its steps have to stay in
 * this order.
 */
import { inject, Service } from '@angular/core';
import { catchError, firstValueFrom, forkJoin, map, type Observable, of } from 'rxjs';
import { BaseService } from '#core/base.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { LoginService } from '#core/login.service';
import { justSignedIn } from '#core/user-session';
import { CoachingEndpointCatalogue } from '#protocol/coaching/paths';
import type {
  CoachingSignInRequest,
  FieldConfigurationRow,
  FilledField,
} from '#protocol/coaching/sign-in';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import type { MasterData } from '#protocol/sign-in/registration-fields';
import { type UserRecord, userSession } from '#protocol/sign-in/user-record';
import type { V10Reply } from '#protocol/sign-in/v10-record';
import { normalizeFieldName, toQueryString } from './dynamic-form-helpers';

const { authentication } = CoachingEndpointCatalogue;
/**
 * The choices come wrapped in a list, of which only the first entry is read. Null is treated like
 * an empty list.
 */
type Masters = readonly { readonly MasterData?: readonly MasterData[] }[] | null;

/** Requests for the forms and the sign-in of the coaching edition. */
@Service()
export class CoachingAuthenticationService extends BaseService {
  private readonly loginService = inject(LoginService);
  private readonly storage = inject(EncryptedStorage);

  getFields(params: {
    readonly DomainID: number;
    readonly ConfigurationType: 'Login' | 'REGISTRATION';
  }): Observable<readonly FieldConfigurationRow[] | null> {
    return this.api.getAsVisitor(`${authentication.GetFields}?${toQueryString(params)}`);
  }

  login(body?: CoachingSignInRequest): Observable<V10Reply | null> {
    return this.api.signIn(authentication.loginProcess, () => body ?? {});
  }

  masterManagement(DomainID: number, MasterName: string, PerentID = -1): Observable<Masters> {
    const query = { DomainID, MasterName, PerentID };
    return this.api.getAsVisitor(queryText(authentication.GetMasterData, query));
  }

  /** The fields with their choices. If these can't be loaded, the field has none. */
  async getMasterData(
    domainID: number,
    rows: readonly FieldConfigurationRow[],
  ): Promise<readonly FilledField[]> {
    // Names are compared in normalized form, because tenants' configurations supply them.
    const isNamed = (row: FieldConfigurationRow, name: string) =>
      normalizeFieldName(row.UserMasterAndFieldName) === name;
    // Only list views that draw on a user master need a request. The other fields pass through
    // without choices.
    const lists = rows.filter(
      ({ ControlName, UserMasterOrField }) =>
        normalizeFieldName(ControlName) === 'listview' &&
        normalizeFieldName(UserMasterOrField) === 'usermaster',
    );
    // Each request catches its own error, since forkJoin would otherwise fail as a whole and one
    // broken list would take all the others with it.
    const requests = lists.map((row) =>
      this.masterManagement(domainID, row.UserMasterAndFieldName).pipe(
        map((found) => ({ row, data: found?.[0]?.MasterData ?? [], hasFailed: false })),
        catchError(() => of({ row, data: [], hasFailed: true })),
      ),
    );
    // forkJoin completes without a value when it gets no requests, and firstValueFrom would then
    // reject. Forms without lists therefore skip it.
    const filled = requests.length ? await firstValueFrom(forkJoin(requests)) : [];
    const country = filled.find(({ row }) => isNamed(row, 'countrycode'));
    const mobile = rows.find((row) => isNamed(row, 'mobilenumber'));
    // The result has one field for each row, in the same order. Rows are matched by identity, so
    // they must not be copied on the way here.
    return rows.map((row): FilledField => {
      const empty = { ...row, data: [], cutomizeDesign: false, disableField: false };
      // The country code is no field of its own. It is disabled here, and its choices move to the
      // mobile number below.
      if (row === country?.row) return { ...empty, disableField: true };
      // The mobile number takes over the choices, the failure mark and the compulsory flag of the
      // country code. Its extraControlName is the name by which accountForm loads that list again.
      if (row === mobile && country) {
        return {
          ...empty,
          data: country.data,
          hasFailed: country.hasFailed,
          cutomizeDesign: true,
          countryCodeIsRequired: country.row.IsCompulsory,
          extraControlName: country.row.UserMasterAndFieldName,
          masterValue: '',
        };
      }
      const own = filled.find((one) => one.row === row);
      if (!own) return empty;
      const { data, hasFailed } = own;
      // A city is marked as disabled, for which accountForm hands out an empty list instead of the
      // data.
      return { ...empty, data, hasFailed, masterValue: '', disable: isNamed(row, 'city') };
    });
  }

  /** Begins the session, and removes what another user's chats have left. */
  setUserSession(user: UserRecord): void {
    // This has to come before anything is stored, or it could remove values of the new user.
    this.loginService.forgetLastUser(user);
    for (const key of ['chatKey', enAppSession.UserPassWord] as const) this.storage.remove(key);
    localStorage.removeItem('coachName');
    // These two are stored just as the user record has them, in place of what userSession makes of
    // them.
    const own = new Map<string | number, string | number | boolean | null | undefined>([
      [enAppSession.hideProfile, user.hideProfile],
      [enAppSession.isManager, user.isManager],
    ]);
    // Keys that the loop below leaves out, so that no name or password of a sign-in is written to
    // the session here.
    const passwords: readonly (string | number)[] = [
      enAppSession.remember,
      enAppSession.username,
      enAppSession.PassWord,
      enAppSession.UserPassWord,
    ];
    for (const [key, value] of userSession(user, { password: '', apiSecretKey: '' })) {
      // The test is has() and not the value, since a missing value in the record must win too.
      if (!passwords.includes(key)) this.storage.set(key, own.has(key) ? own.get(key) : value);
    }
    // Other tabs give way to him once this is gone; no frame here announces the sign-in.
    localStorage.setItem(justSignedIn, 'yes');
    // Browsers report a storage change to other tabs only if the value differs. Removing the mark
    // lets the next sign-in be noticed as well.
    localStorage.removeItem(justSignedIn);
    // Each signature prepares the next one from the session. Without this call, the first request
    // would have none.
    this.api.sign('GET', authentication.GetFields);
  }
}
