import { map, type Observable, tap } from 'rxjs';
import type { LogPlace } from '#core/load';
import type { Operation } from '#core/open-page';
import type { Say } from '#core/say';
import type {
  ControlTypeRow,
  DefinitionWire,
  MasterCategoryRow,
  MasterTypeRow,
  WireRecord,
} from '#protocol/users/definitions';
import { replyText } from '#protocol/reply-text';
import { isRefused } from '#protocol/says-no';
import type { Order } from '#ui/admin-grid/grid-rows';
import type { FormHost } from '#ui/edit-form/form-host';
import type { DefinitionForm } from './definition-record';

export type DefinitionKind = 'masters' | 'fields';

/** The differences between the definitions of users and of companies. */
export interface DescribedSubject {
  readonly wire: DefinitionWire;
  /** The text key of the word for users or companies. */
  readonly word: string;
  /** The server's word for a name that is in use. */
  readonly exists: string;
  /** Whether all actions on several rows are confirmed, not only deletions. */
  readonly asks: boolean;
  /** The first order of the list; by default the server's. */
  readonly sortedBy?: Order;
  /** The names under which failed actions on several rows are logged. */
  readonly managing: LogPlace;
}

export interface DefinitionSubject extends DescribedSubject {
  readonly title: string;
  readonly about: string;
  /** The names under which failed saves are logged. */
  readonly saving: Readonly<Record<DefinitionKind, Operation>>;
  /** The names under which failed loads of the form's lists are logged. */
  readonly places: Readonly<Record<DefinitionKind | 'controlTypes' | 'categories', LogPlace>> & {
    readonly types?: LogPlace;
  };
  /** The rules of a new field. */
  readonly start: Partial<DefinitionForm>;
  /** The mandatory members of a definition. */
  readonly needs: readonly (keyof DefinitionForm)[];
  /** The message for an incomplete definition; undefined for a complete one. */
  fault(form: DefinitionForm): string | undefined;
  details(kind: DefinitionKind, domainID: number, id: string): Observable<WireRecord | null>;
  save(kind: DefinitionKind, record: WireRecord): Observable<unknown>;
  manage(kind: DefinitionKind, body: WireRecord): Observable<readonly WireRecord[] | null>;
  controlTypes(): Observable<readonly ControlTypeRow[] | null>;
  categories(domainID: number): Observable<readonly MasterCategoryRow[] | null>;
  /** Loads the types of companies, which users don't have. */
  types?(domainID: number): Observable<readonly MasterTypeRow[] | null>;
}

export interface ValueSubject extends DescribedSubject {
  readonly title: string;
  /** The names under which a failed save is logged. */
  readonly saving: Operation;
  /** The names under which failed loads of the form's lists are logged. */
  readonly places: Readonly<Record<'masters' | 'details', LogPlace>>;
  /** Whether an action is also sent without rows, and leaves the ticks. */
  readonly isLoose: boolean;
  masters(domainID: number): Observable<readonly WireRecord[] | null>;
  details(domainID: number, id: string): Observable<WireRecord | null>;
  parents(domainID: number, master: string): Observable<readonly WireRecord[] | null>;
  save(record: WireRecord): Observable<unknown>;
  manage(body: WireRecord): Observable<readonly WireRecord[] | null>;
}

/** Saves a record, and shows the server's reply with the tenant's word for users or companies. */
export function saveRecord(
  host: FormHost,
  request: Observable<unknown>,
  saving: Operation,
  { asks, exists, word, say }: DescribedSubject & { readonly say: Say },
): Promise<void> {
  const type = { type: say(word) };
  const told = request.pipe(
    tap(() => asks && host.untick()), // pages that ask more also clear the ticks after every reply
    map((reply) => {
      const said = replyText(reply).trim();
      const message = said.toUpperCase() === exists ? exists : say(said, type);
      return { message, Status: isRefused(reply) ? 0 : 1 };
    }),
  );
  return host.save(saving, told, {
    [exists]: { type: 'error', text: say(exists, type), keep: true },
    '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
    '*': { type: 'success', keep: true },
  });
}
