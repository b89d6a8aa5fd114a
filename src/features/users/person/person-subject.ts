import type { Observable } from 'rxjs';
import type { Loaded } from '#core/load';
import type { ReplyTable } from '#core/reply-table';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { UserFieldConfigRow } from '#protocol/sign-in/registration-fields';
import type { AuthorityRow } from '#protocol/users/paths';
import type { UserFieldDetails, UserFieldMappingRow } from '#protocol/users/user-record';
import type { Choice } from '#ui/choice-field/choice-field';

/** A field as these forms have it. */
export type PersonFieldRow = UserFieldConfigRow & { readonly IsEncrypted?: boolean };

/** What is stored of a user or a company. */
export interface StoredPerson extends Omit<UserFieldDetails, 'ref_User_ID'> {
  readonly id: number | string;
  /** Companies only; some servers leave it out. */
  readonly masterTypeCode?: string | null;
}

/** What the form holds when it is saved. */
export interface PersonEntry {
  /** 0 for a new one. */
  readonly id: number | string;
  readonly accessLevel: string;
  /** Joined by ",", as are the values of masters. */
  readonly authorityIDs: string;
  readonly masterDataIDs: string;
  readonly fields: readonly UserFieldMappingRow[];
}

/** Whom a form of configured fields describes: users or companies. */
export interface PersonSubject {
  readonly titles: Readonly<Record<'add' | 'change' | 'who' | 'place', string>>;
  readonly replies: ReplyTable;
  /** Companies are of types, each with fields of its own. */
  readonly types?: Loaded<readonly Choice[]>;
  config(type: string): Observable<readonly PersonFieldRow[] | null>;
  master(name: string): Observable<readonly MasterFilterGroup[] | null>;
  /** Only users have rights. */
  authorities?(): Observable<readonly AuthorityRow[] | null>;
  details(id: number | string): Observable<StoredPerson | undefined>;
  save(entry: PersonEntry): Observable<unknown>;
}
