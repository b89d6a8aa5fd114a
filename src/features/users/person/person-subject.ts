import type { Observable } from 'rxjs';
import type { Loaded } from '#core/load';
import type { ReplyTable } from '#core/reply-table';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { UserFieldConfigRow } from '#protocol/sign-in/registration-fields';
import type { AuthorityRow } from '#protocol/users/paths';
import type { UserFieldDetails, UserFieldMappingRow } from '#protocol/users/user-record';
import type { Choice } from '#ui/choice-field/choice-field';

/** A configured field. */
export type PersonFieldRow = UserFieldConfigRow & { readonly IsEncrypted?: boolean };

/** A stored user or company. */
export interface StoredPerson extends Omit<UserFieldDetails, 'ref_User_ID'> {
  readonly id: number | string;
  /** The type's code, for companies. Some servers leave it out. */
  readonly masterTypeCode?: string | null;
}

/** The values of the form when it is saved. */
export interface PersonEntry {
  /** The person's id; 0 for a new one. */
  readonly id: number | string;
  readonly accessLevel: string;
  /** The ids of rights profiles, joined by ",". Those of values in masters are, too. */
  readonly authorityIDs: string;
  readonly masterDataIDs: string;
  readonly fields: readonly UserFieldMappingRow[];
}

/** The differences between the forms of users and of companies. */
export interface PersonSubject {
  readonly titles: Readonly<Record<'add' | 'change' | 'who' | 'place', string>>;
  readonly replies: ReplyTable;
  /** The types of companies, each with its own fields. Users have none. */
  readonly types?: Loaded<readonly Choice[]>;
  config(type: string): Observable<readonly PersonFieldRow[] | null>;
  master(name: string): Observable<readonly MasterFilterGroup[] | null>;
  /** Loads the rights profiles, which only users have. */
  authorities?(): Observable<readonly AuthorityRow[] | null>;
  details(id: number | string): Observable<StoredPerson | undefined>;
  save(entry: PersonEntry): Observable<unknown>;
}
