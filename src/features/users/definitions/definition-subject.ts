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

/** Whom definitions describe: the words for it, and how much is asked before something happens. */
export interface DescribedSubject {
  readonly wire: DefinitionWire;
  /** The text key of the word for those who are described. */
  readonly word: string;
  /** What the server says of a name that is taken. */
  readonly exists: string;
  /** Whether all actions on several rows are confirmed, not only deletions. */
  readonly asks: boolean;
  /** The order that the list begins with; the server's own unless given. */
  readonly sortedBy?: Order;
  /** Where the log puts a failed action on several rows. */
  readonly managing: LogPlace;
}

export interface DefinitionSubject extends DescribedSubject {
  readonly title: string;
  readonly about: string;
  /** Where the log puts a failed save. */
  readonly saving: Readonly<Record<DefinitionKind, Operation>>;
  /** Where the log puts what the form can't load. */
  readonly places: Readonly<Record<DefinitionKind | 'controlTypes' | 'categories', LogPlace>> & {
    readonly types?: LogPlace;
  };
  /** Rules that a new field begins with. */
  readonly start: Partial<DefinitionForm>;
  /** What no definition is saved without. */
  readonly needs: readonly (keyof DefinitionForm)[];
  /** What is said of a definition that lacks something; undefined for a whole one. */
  fault(form: DefinitionForm): string | undefined;
  details(kind: DefinitionKind, domainID: number, id: string): Observable<WireRecord | null>;
  save(kind: DefinitionKind, record: WireRecord): Observable<unknown>;
  manage(kind: DefinitionKind, body: WireRecord): Observable<readonly WireRecord[] | null>;
  controlTypes(): Observable<readonly ControlTypeRow[] | null>;
  categories(domainID: number): Observable<readonly MasterCategoryRow[] | null>;
  /** Only companies have types. */
  types?(domainID: number): Observable<readonly MasterTypeRow[] | null>;
}

export interface ValueSubject extends DescribedSubject {
  readonly title: string;
  /** Where the log puts a failed save. */
  readonly saving: Operation;
  /** Where the log puts what the form can't load. */
  readonly places: Readonly<Record<'masters' | 'details', LogPlace>>;
  /** Whether an action is sent without rows too, and leaves the ticks. */
  readonly isLoose: boolean;
  masters(domainID: number): Observable<readonly WireRecord[] | null>;
  details(domainID: number, id: string): Observable<WireRecord | null>;
  parents(domainID: number, master: string): Observable<readonly WireRecord[] | null>;
  save(record: WireRecord): Observable<unknown>;
  manage(body: WireRecord): Observable<readonly WireRecord[] | null>;
}

/** Saves a record; the server's words tell the tenant's own word for those who are described. */
export function saveRecord(
  host: FormHost,
  request: Observable<unknown>,
  saving: Operation,
  { asks, exists, word, say }: DescribedSubject & { readonly say: Say },
): Promise<void> {
  const type = { type: say(word) };
  const told = request.pipe(
    tap(() => asks && host.untick()), // the careful pages begin anew after every answer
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
