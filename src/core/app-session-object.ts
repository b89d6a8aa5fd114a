import { inject, Service } from '@angular/core';
import { firstValueFrom, of, throwError } from 'rxjs';
import type { TrainingRoles } from '#protocol/classroom/trainings';
import { isOff } from '#protocol/is-on';
import { enAppSession, type SessionKey } from '#protocol/session-keys';
import type {
  AdminMenuRow,
  DomainSettingRow,
  LanguageRow,
  UserModuleRow,
} from '#protocol/tenant-settings/paths';
import { rowsOf, type SettingGroups } from '#protocol/tenant-settings/settings';
import type { UserMasterValue } from '#protocol/sign-in/user-record';
import { EncryptedStorage, type Stored } from './encrypted-storage';

type SettingRows = readonly [DomainSettingRow, ...DomainSettingRow[]];
type Groups = SettingGroups | null;

const unset: DomainSettingRow = { SwitchKey: '', SwitchName: '', SwitchValue: '' };

/** What the session keeps as lists, by key. */
export interface StoredLists {
  readonly [enAppSession.UserMasters]: UserMasterValue;
  readonly [enAppSession.languageMaster]: LanguageRow;
  readonly [enAppSession.userModule]: UserModuleRow;
  readonly [enAppSession.adminModule]: AdminMenuRow;
  readonly [enAppSession.trainingUserRole]: TrainingRoles;
}

/** What the session knows of tenant and user. */
@Service()
export class AppSessionObject {
  private readonly storage = inject(EncryptedStorage);
  private parsed: { readonly text: Stored; readonly groups: Groups } = { text: null, groups: null };
  /** The id of the user for whom this window's page has opened; "" for visitors. */
  private shownFor = '';
  /** The page, or part of one, that a visitor has used last; none once he is signed in. */
  lastUsed: object | undefined;

  constructor() {
    this.follow();
  }

  get(key: SessionKey): Promise<Stored> {
    return this.storage.get(key);
  }

  /** The value as text, at once; "" when it is absent. */
  text(key: SessionKey): string {
    return String(this.storage.read(key) ?? '');
  }

  /** Whether the value means yes. The service may write 1 for that. */
  flag(key: SessionKey): boolean {
    const text = this.text(key);
    return text !== '' && !isOff(text);
  }

  /** The user's name in records that he creates: the remembered sign-in name, else his code. */
  author(): string {
    return this.text(enAppSession.username) || this.text(enAppSession.UserCode);
  }

  getLanguage(): Promise<Stored> {
    return this.storage.get(enAppSession.defaultLanguage);
  }

  /** The setting's rows; one row of empty texts when it is not set. */
  getDomainSetting(key: string): Promise<SettingRows> {
    return Promise.resolve(this.settingRows(key));
  }

  /** The first value of several settings at once; "" for those that are not set. */
  readSettings<Key extends string>(...keys: readonly Key[]): Readonly<Record<Key, string>> {
    const values = keys.map((key) => [key, this.settingRows(key)[0].SwitchValue] as const);
    return Object.fromEntries(values) as Record<Key, string>;
  }

  /** All ticked values of a setting, trimmed and in upper case. */
  tickedValues(key: string): string[] {
    return this.settingRows(key).map(({ SwitchValue }) => SwitchValue.trim().toUpperCase());
  }

  /** All values of a setting as they stand. */
  settingValues(key: string): string[] {
    return this.settingRows(key).map(({ SwitchValue }) => SwitchValue);
  }

  /** A stored list of records; empty when there is none, or one that can't be read. */
  list<Key extends keyof StoredLists>(key: Key): readonly StoredLists[Key][] {
    return (parseList(this.text(key)) ?? []).filter(Boolean) as StoredLists[Key][];
  }

  getUserMasterData(master: string): Promise<UserMasterValue[]> {
    const rows = this.list(enAppSession.UserMasters);
    return Promise.resolve(rows.filter(({ UserMaster_Name }) => UserMaster_Name === master));
  }

  /** The user's menu; empty until it was fetched. */
  getUserModules(): readonly UserModuleRow[] {
    return this.list(enAppSession.userModule);
  }

  /** Whether the tenant's settings and credentials are stored and can be read. */
  hasSettings(): boolean {
    const { apiId, apiSecretKey, domainID, domainUrl } = enAppSession;
    const isWhole = [apiId, apiSecretKey, domainID, domainUrl].every(
      (key) => this.storage.read(key) !== null,
    );
    return isWhole && Boolean(this.settingGroups()?.some((group) => group?.length));
  }

  isSignedIn(): boolean {
    return this.storage.read(enAppSession.hasLoggedIn) === true;
  }

  /** Called when a page opens: remembers for which user. Some pages are for visitors only. */
  follow(isForVisitors = false): void {
    this.shownFor = this.isSignedIn() && !isForVisitors ? this.text(enAppSession.id) : '';
  }

  /** Whether somebody is signed in, and this window's page is his. Other tabs share the session. */
  isOwn(): boolean {
    const isShown = this.text(enAppSession.id) === this.shownFor;
    return this.isSignedIn() && (isShown || this.storage.isOwn(enAppSession.id));
  }

  /** Whether another tab has signed in somebody else since the page opened. */
  isTakenOver(): boolean {
    return this.shownFor !== '' && this.isSignedIn() && !this.isOwn();
  }

  /** The text for a user whose page is still open though he isn't signed in any more. */
  absence(): 'DEVICE_TAKEN_OVER' | 'DEVICE_SIGNED_OUT' {
    return this.isSignedIn() ? 'DEVICE_TAKEN_OVER' : 'DEVICE_SIGNED_OUT';
  }

  /** Signed in as an administrator; "admin" in lower case is none. */
  isAdministrator(): boolean {
    return (
      this.isSignedIn() && ['Admin', 'Administrator'].includes(this.text(enAppSession.UserType))
    );
  }

  /** Fails, with false, for everybody but administrators. */
  isAuthorizedForAdmin(): Promise<boolean> {
    return firstValueFrom(this.isAdministrator() ? of(true) : throwError(() => false));
  }

  private settingRows(key: string): SettingRows {
    const [first = unset, ...others] = rowsOf(this.settingGroups() ?? [], key);
    return [first, ...others];
  }

  private settingGroups(): Groups {
    const text = this.storage.read(enAppSession.DomainObject);
    if (this.parsed.text !== text) {
      this.parsed = { text, groups: parseList(String(text ?? '')) as Groups };
    }
    return this.parsed.groups;
  }
}

/** A list that cannot be read counts as absent. */
function parseList(text: string): readonly unknown[] | null {
  try {
    const list = JSON.parse(text) as unknown;
    return Array.isArray(list) ? list : null;
  } catch {
    return null;
  }
}
