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

/** What is filled in of an entry. */
export interface MasterField<Service = unknown> {
  readonly name: string;
  /** Its label's text key. */
  readonly label: string;
  /** A line of text unless given. Secrets are never shown, and stay unless somebody types others. */
  readonly kind?: 'area' | 'html' | 'tick' | 'choice' | 'secret';
  readonly isNeeded?: boolean;
  /** Whether its tick is set unless the entry denies it. */
  readonly isUsual?: boolean;
  /** What can be chosen: the words themselves, or entries of another list. */
  readonly choices?:
    | readonly string[]
    | {
        readonly load: Request<Service>;
        readonly id: string;
        readonly text: string;
        /** What a failure of their request is logged as. */
        readonly name?: string;
        /** Whether they are in use unless they deny it, as their own list has it. */
        readonly isUsual?: boolean;
      };
  /** Whether the list of entries leaves it out. */
  readonly isHidden?: boolean;
}

/**
 * One of the lists that communications are made of: what an entry is, and how its service keeps it.
 */
export interface Master<Service> {
  readonly title: string;
  /** The member that identifies an entry. */
  readonly code: string;
  readonly fields: readonly MasterField<Service>[];
  /** An entry before anybody has filled it in. */
  readonly blank: MasterRow;
  /** Lists that every request leaves empty. */
  readonly lists?: Readonly<Record<string, readonly never[]>>;
  readonly load: Request<Service>;
  readonly save: Order<Service>;
  readonly remove: Order<Service>;
  /** What is said of it: "Category", as in "Category Added Successfully." */
  readonly says: {
    readonly added: string;
    readonly updated: string;
    readonly deleted: string;
    readonly nothing: string;
    /** The server's word for a name that is taken, and what that means. */
    readonly taken?: readonly [word: string, text: string];
    /** Why an entry whose code has a comma can't be deleted: codes are joined by commas. */
    readonly undeletable?: string;
    /** Asked before a deletion. */
    readonly question?: string;
    /** Milliseconds for which a success shows; until the next page unless given. */
    readonly stays?: number;
    /** What an entry with gaps says, beside the messages at the fields. */
    readonly gaps?: string;
  };
  readonly logs: { readonly load?: string; readonly save: LogPlace; readonly remove: LogPlace };
  /** Whether one address adds, changes and deletes by a flag. It answers bare words. */
  readonly isManaged?: boolean;
  /** Where the tenant that keeps records for all may keep those of others: all tenants. */
  readonly tenants?: (service: Service) => Observable<DomainRow[]>;
  /** What every save says, whatever the row has. */
  readonly always?: MasterRow;
  /** Ids that a save takes from the row. */
  readonly ownIDs?: (row: MasterRow) => Partial<Readonly<Record<'refDomainID', number>>>;
  /** The members with ids that a save sends as texts. */
  readonly textIDs?: readonly ('refUserID' | 'refDomainID')[];
}

interface MasterChoice extends Choice {
  /** Whether it was switched off; entries may still have it. */
  readonly isOff?: boolean;
}
type Offered = Loaded<readonly MasterChoice[]> | readonly MasterChoice[];

/** What pages need to know of a master, whatever its service. */
export type AnyMaster = Master<never>;

export interface OpenMaster {
  readonly master: AnyMaster;
  readonly page: PageVisit;
  readonly rows: Loaded<MasterRow[]>;
  /** What can be chosen, by field. */
  readonly choices: Readonly<Record<string, Offered>>;
  readonly save: (record: object) => Observable<unknown>;
  /** Deletes the entries whose codes the record joins. */
  readonly remove: (record: object) => Observable<unknown>;
  /** Whose entries they are. */
  readonly tenant: WritableSignal<number>;
  /** Whose entries they can be; none where only the own ones are kept. */
  readonly tenants: Signal<readonly Choice[]>;
}

/** Opens a master's page. Must be called as the page is made. */
export function openMaster<Service>(master: Master<Service>, service: Service): OpenMaster {
  const [module, section] = master.logs.save;
  const page = openPage(module, { component: section });
  const { domainID } = page.visitor;
  const tenant = signal(domainID);
  const alerts = inject(AlertService);
  /** A list of the services, whose failure shows above the page too unless the old one stands. */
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

/** Whether the tick of a field is set. */
export function isTicked(
  { isUsual, name }: Pick<MasterField, 'isUsual' | 'name'>,
  row: MasterRow,
): boolean {
  return isUsual ? !isOff(row[name]) : isOn(row[name]);
}

/** What a field can have, as far as it has arrived. */
export function choicesFor({ choices }: OpenMaster, field: string): readonly MasterChoice[] {
  const offered = choices[field] ?? [];
  return 'reload' in offered ? offered.value() : offered;
}

/** What a field offers: what is in use, and what the entry has already. */
export function offersFor({ choices }: OpenMaster, field: string, own: MasterValue): Offered {
  const all = choices[field] ?? [];
  if (!('reload' in all)) return all;
  const isOffered = ({ id, isOff }: MasterChoice) => !isOff || plainCode(id) === plainCode(own);
  return { ...all, value: computed(() => all.value().filter(isOffered)) };
}

/** Codes come in either case. */
export function plainCode(code: Choice['id'] | boolean | null | undefined): string {
  return String(code ?? '').toUpperCase();
}
