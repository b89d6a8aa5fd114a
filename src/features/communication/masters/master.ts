import { computed, inject, type Signal, signal, type WritableSignal } from '@angular/core';
import { map, type Observable, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import type { Loaded, LogPlace } from '#core/load';
import { openPage, type PageVisit } from '#core/open-page';
import type { MasterRow, MasterValue } from '#protocol/communication/records';
import { isOff, isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import type { Choice } from '#ui/choice-field/choice-field';
import { isParent } from './global-parent';

type Request<Service> = (service: Service, domainID: number) => Observable<MasterRow[]>;
type Order<Service> = (service: Service, record: object) => Observable<unknown>;

/** A field of an entry. */
export interface MasterField<Service = unknown> {
  readonly name: string;
  /** The text key of its label. */
  readonly label: string;
  /**
   * The kind of field; a line of text by default. A secret never shows, and stays unless another
   * one is typed.
   */
  readonly kind?: 'area' | 'html' | 'tick' | 'choice' | 'secret';
  readonly isNeeded?: boolean;
  /** Whether it is ticked unless the entry says no. */
  readonly isUsual?: boolean;
  /** The choices: fixed words, or the entries of another list. */
  readonly choices?:
    | readonly string[]
    | {
        readonly load: Request<Service>;
        readonly id: string;
        readonly text: string;
        /** The name under which a failure to load them is logged. */
        readonly name?: string;
        /** Whether they count as in use unless they say no, as in their own list. */
        readonly isUsual?: boolean;
      };
  /** Whether the list of entries has no column for it. */
  readonly isHidden?: boolean;
}

/** One of the lists for communications, with the fields of its entries and its requests. */
export interface Master<Service> {
  readonly title: string;
  /** The member that identifies an entry. */
  readonly code: string;
  readonly fields: readonly MasterField<Service>[];
  /** A new entry. */
  readonly blank: MasterRow;
  /** Lists that all requests leave empty. */
  readonly lists?: Readonly<Record<string, readonly never[]>>;
  readonly load: Request<Service>;
  readonly save: Order<Service>;
  readonly remove: Order<Service>;
  /** The word for an entry in messages: "Category", as in "Category Added Successfully." */
  readonly says: {
    readonly added: string;
    readonly updated: string;
    readonly deleted: string;
    readonly nothing: string;
    /** The server's word for a name that is in use, and the message for it. */
    readonly taken?: readonly [word: string, text: string];
    /**
     * The message for an entry that can't be deleted, since its code has a comma, by which codes
     * are joined.
     */
    readonly undeletable?: string;
    /** The question before a deletion. */
    readonly question?: string;
    /** Milliseconds for which a success shows; by default until the next page. */
    readonly stays?: number;
    /** The message for missing values, beside those at the fields. */
    readonly gaps?: string;
  };
  readonly logs: { readonly load?: string; readonly save: LogPlace; readonly remove: LogPlace };
  /**
   * Whether one address adds, changes and deletes entries, as a flag says. It replies in single
   * words.
   */
  readonly isManaged?: boolean;
  /** Loads the tenants whose entries can be edited, by the tenant that edits those of all. */
  readonly tenants?: (service: Service) => Observable<DomainRow[]>;
  /** Members that every save sends, whatever the entry has. */
  readonly always?: MasterRow;
  /** Ids that a save takes from the entry. */
  readonly ownIDs?: (row: MasterRow) => Partial<Readonly<Record<'refDomainID', number>>>;
  /** The ids that a save sends as texts. */
  readonly textIDs?: readonly ('refUserID' | 'refDomainID')[];
}

interface MasterChoice extends Choice {
  /** Whether it was deactivated. Entries may still have it. */
  readonly isOff?: boolean;
}
type Offered = Loaded<readonly MasterChoice[]> | readonly MasterChoice[];

/** A master without its service, as pages need it. */
export type AnyMaster = Master<never>;

export interface OpenMaster {
  readonly master: AnyMaster;
  readonly page: PageVisit;
  readonly rows: Loaded<MasterRow[]>;
  /** The choices by field. */
  readonly choices: Readonly<Record<string, Offered>>;
  readonly save: (record: object) => Observable<unknown>;
  /** Deletes the entries whose codes the record joins. */
  readonly remove: (record: object) => Observable<unknown>;
  /** The tenant whose entries show. */
  readonly tenant: WritableSignal<number>;
  /** The tenants whose entries can be edited; none if that is only the own one. */
  readonly tenants: Signal<readonly Choice[]>;
}

/** Loads a master for its page. Call it while the page is created. */
export function openMaster<Service>(master: Master<Service>, service: Service): OpenMaster {
  const [module, section] = master.logs.save;
  const page = openPage(module, { component: section });
  const { domainID } = page.visitor;
  const tenant = signal(domainID);
  const alerts = inject(AlertService);
  /**
   * Loads a list. A failure also shows at the top of the page, unless an earlier list still shows.
   */
  const told = (request: Observable<MasterRow[]>, stands = () => false) =>
    request.pipe(
      tap({
        error: () => master.isManaged && !stands() && alerts.error('SOMETHING_WENT_WRONG', true),
      }),
    );
  const domains = master.tenants
    ? page.load('GetDomain', () => master.tenants?.(service), []).value
    : signal([]);
  const choices = master.fields.flatMap(({ choices: offered, name }): [string, Offered][] => {
    if (!offered) return [];
    if (!('load' in offered)) return [[name, offered.map((text) => ({ id: text, text }))]];
    const request = () =>
      told(offered.load(service, tenant())).pipe(
        map((rows) =>
          rows.map((row) => ({
            id: String(row[offered.id] ?? ''),
            text: String(row[offered.text] ?? ''),
            isOff: !isTicked({ ...offered, name: 'isActive' }, row) || isOn(row['isDeleted']),
          })),
        ),
      );
    return [[name, page.load(offered.name ?? `get ${name}`, request, [])]];
  });
  const rows: Loaded<MasterRow[]> = page.load(
    master.logs.load ?? 'GetData',
    () => told(master.load(service, tenant()), () => Boolean(rows.hasCome?.())),
    [],
  );
  return {
    master,
    page,
    rows,
    save: (record) => master.save(service, record),
    remove: (record) => master.remove(service, record),
    tenant,
    tenants: computed(() =>
      isParent(domains(), domainID)
        ? domains().map((row) => ({ id: numberOf(row.Ref_Domain_ID), text: row.DomainName }))
        : [],
    ),
    choices: Object.fromEntries(choices),
  };
}

/** Whether a field is ticked. */
export function isTicked(
  { isUsual, name }: Pick<MasterField, 'isUsual' | 'name'>,
  row: MasterRow,
): boolean {
  return isUsual ? !isOff(row[name]) : isOn(row[name]);
}

/** The choices of a field that have loaded so far. */
export function choicesFor({ choices }: OpenMaster, field: string): readonly MasterChoice[] {
  const offered = choices[field] ?? [];
  return 'reload' in offered ? offered.value() : offered;
}

/**
 * The choices of a field: those that are in use, and the entry's own, with its code as the entry has
 * it. The list may write it with other capitals, and may come only after the form.
 */
export function offersFor({ choices }: OpenMaster, field: string, own: MasterValue): Offered {
  const all = choices[field] ?? [];
  const isOwn = ({ id }: MasterChoice) => plainCode(id) === plainCode(own);
  const offered = (list: readonly MasterChoice[]) =>
    list.flatMap((choice) => {
      if (isOwn(choice)) return { ...choice, id: String(own ?? '') };
      return choice.isOff ? [] : choice;
    });
  if (!('reload' in all)) return offered(all);
  return { ...all, value: computed(() => offered(all.value())) };
}

/** A code in a form that can be compared, since it may have capitals or not. */
export function plainCode(code: Choice['id'] | boolean | null | undefined): string {
  return String(code ?? '').toUpperCase();
}
