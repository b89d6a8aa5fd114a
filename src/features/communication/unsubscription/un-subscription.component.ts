/*
 * Offers lists of modes, modules and events to tick, and builds an unsubscription request that
 * stays in the page. The lists load in a chain, so a later one starts only once the one before it
 * is ready or has failed. Changes to the ticks pass through changeSelection, which stores them by
 * level in ticked. processDataAndUnsubscribe then reads the ticks for modes and events, asks for
 * confirmation if there are none, and puts the result in composed.
 */
import {
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { load, type Loaded } from '#core/load';
import { openPage } from '#core/open-page';
import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { Waiting } from '#ui/load-failed/waiting';
import { TickList } from '#ui/tick-list/tick-list';
import { CommunicationService } from '../communication.service';

/** The communications that somebody doesn't want. A row without codes stands for all. */
export interface UnsubscriptionRequest {
  readonly refDomainID: number;
  readonly refUserID: number;
  readonly unSubData: readonly { readonly eventCode: string; readonly modeCode: string }[];
}

/**
 * Filters modes and modules only. Events are chosen by their own flag in lists.
 */
const inUse = (row: MasterRow) => isOn(row['isActive']) && !isOn(row['isDeleted']);

/**
 * The page on which one chooses what to unsubscribe from. Nothing is sent yet, and the page says
 * so.
 */
@Component({
  selector: 'app-unsubscription',
  templateUrl: './un-subscription.component.html',
  styles: `
    @layer page {
      app-unsubscription section ul {
        height: 200px;
        max-height: none;
        overflow-y: auto;
      }
      app-unsubscription .count {
        margin-bottom: var(--s1);
        color: var(--ink-soft);
      }
    }
  `,
  encapsulation: ViewEncapsulation.None, // the lists draw their own elements
  imports: [TickList, TranslatePipe, Waiting],
})
export class UnSubscriptionComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly service = inject(CommunicationService);

  /**
   * The order of these fields matters: domainID is read from page at once, and loadAfter reads the
   * status of the list passed to it while the fields are being set up.
   */
  protected readonly page = openPage('unsubscription');
  private readonly domainID = this.page.visitor.domainID;
  private readonly modes = load('unlogged', () => this.service.GetModes(this.domainID), []);
  private readonly modules = loadAfter(this.modes, () => this.service.GetGenModules());
  private readonly events = loadAfter(this.modules, () =>
    this.service.GetEventDDLData(this.domainID),
  );
  protected readonly templates = loadAfter(this.events, () =>
    this.service.GetTemplates(this.domainID),
  );

  /**
   * The keys must match the level values in lists, because changeSelection uses level to find the
   * signal to update.
   */
  protected readonly ticked = {
    MODES: signal<ReadonlySet<string>>(new Set()),
    MODULE: signal<ReadonlySet<string>>(new Set()),
    EVENTS: signal<ReadonlySet<string>>(new Set()),
  };
  /**
   * Each entry carries the loaded list in rows as well as its items, so the state of loading stays
   * available beside the entries.
   */
  protected readonly lists = computed(() => [
    {
      level: 'MODES' as const,
      label: 'COMMUNICATION_MODES',
      rows: this.modes,
      items: entriesOf(this.modes.value().filter(inUse)),
    },
    {
      level: 'MODULE' as const,
      label: 'COMMUNICATION_MODULES',
      rows: this.modules,
      items: entriesOf(this.modules.value().filter(inUse)),
    },
    {
      level: 'EVENTS' as const,
      label: 'COMMUNICATION_EVENTS',
      rows: this.events,
      items: entriesOf(
        this.events.value().filter((row) => isOn(row['is_Available_For_Unsubscribe'])),
      ),
    },
  ]);
  /** The last request that was made. */
  protected readonly composed = signal<UnsubscriptionRequest | undefined>(undefined);

  protected changeSelection(
    { items, level }: ReturnType<typeof this.lists>[number],
    now: ReadonlySet<string>,
  ): void {
    // The items must be those that were on show when the ticks changed, since ids are positions in
    // that filtered list.
    this.ticked[level].update((before) => shareTicks(items, before, now));
  }

  protected async processDataAndUnsubscribe(): Promise<void> {
    // The earlier request stays in composed until the question, if there is one, has been
    // answered.
    this.composed.set(await this.processDataForUnsubscribe());
  }

  private async processDataForUnsubscribe(): Promise<UnsubscriptionRequest> {
    const isAll = !this.ticked.MODES().size && !this.ticked.EVENTS().size;
    const question = 'Are you sure you want to Unsubscribe from All Communication ?';
    // With a mode or an event ticked, && stops before the dialog, so no question appears and
    // isSure is false. Ticked modules alone don't prevent the question.
    const isSure = isAll && (await this.dialogs.confirm(question));
    const session = this._base._appSessionObject;
    return {
      refDomainID: this.domainID,
      refUserID: Number(session.text(enAppSession.UserAccountID)),
      unSubData: isSure ? [{ eventCode: '', modeCode: '' }] : [],
    };
  }
}

/** Loads a list after the one before, even if that has failed. */
function loadAfter(before: Loaded<unknown>, request: () => Observable<MasterRow[]>) {
  // Works as a latch: once the list before has been ready or failed, this stays true, even if that
  // list is loaded again and its status changes. Without the earlier value, the later list would
  // lose its request during such a reload.
  const isDone = linkedSignal<string, boolean>({
    source: before.status,
    computation: (status, earlier) =>
      Boolean(earlier?.value) || ['ready', 'failed'].includes(status),
  });
  return load('unlogged', () => (isDone() ? request() : undefined), []);
}

/**
 * The id is the index after filtering, so rows with equal names still get different ids. A missing
 * name becomes an empty text.
 */
const entriesOf = (rows: readonly MasterRow[]) =>
  rows.map(({ name }, i) => ({ id: String(i), text: String(name ?? '').trim() }));

/** The ticks after a change. Rows with the same name are ticked together. */
function shareTicks(
  entries: readonly { readonly id: string; readonly text: string }[],
  before: ReadonlySet<string>,
  now: ReadonlySet<string>,
): ReadonlySet<string> {
  // Holds the new state of each name whose tick differs between the two sets. With 0 "Email", 1
  // "EMAIL" and 2 "SMS", going from no ticks to {0} gives EMAIL = true.
  const changed = new Map(
    entries
      .filter(({ id }) => before.has(id) !== now.has(id))
      .map(({ id, text }) => [text.toUpperCase(), now.has(id)]),
  );
  // A changed name decides for all its rows, and the others keep their state in now. In the
  // example above the result is {0, 1}. Unticking 0 afterwards gives EMAIL = false, which removes
  // 1 as well.
  const isTicked = ({ id, text }: { readonly id: string; readonly text: string }) =>
    changed.get(text.toUpperCase()) ?? now.has(id);
  // Built from the entries, so an id that is no longer among them drops out.
  return new Set(entries.filter(isTicked).map(({ id }) => id));
}
