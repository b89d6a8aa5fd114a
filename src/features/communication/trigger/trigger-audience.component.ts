/*
 * Lets the user tick audiences, events and templates, and requests mails for the combination.
 * Three loaded lists give the rows on offer; the ticks are sets of codes, and only codes found in
 * both count for the totals and the request. The ticked events narrow the templates on offer, and
 * a change of them empties the ticked templates. Before sending, the lists are loaded anew, and
 * the request goes out only if the same rows are still ticked and on offer. A success clears the
 * ticks and reloads the lists.
 */
import { Component, computed, inject, Injector, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { repeatable } from '#core/refusal';
import { whenDone } from '#core/when-done';
import { AudienceManagementService } from '#data/audiences/audience-management.service';
import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { AudienceMembers } from '#ui/audience-members/audience-members';
import { Lock } from '#ui/form-row/lock';
import { Waiting } from '#ui/load-failed/waiting';
import { reloadRows } from '#ui/lists/latest-row';
import { TickList } from '#ui/tick-list/tick-list';
import { MailTemplateService } from '../mail-template.service';

type Kind = 'audiences' | 'events' | 'templates';

/**
 * Brings codes into one form, so that " ab1" in one row matches "AB1" in another. Anything but a
 * string becomes "".
 */
const text = (value: unknown) => (typeof value === 'string' ? value.trim().toUpperCase() : '');

/** Tells requests apart by their codes, in whatever order the server lists these. */
const codesIn = (request: object) =>
  JSON.stringify(request, (_, part: unknown) =>
    Array.isArray(part) ? [...(part as string[])].sort() : part,
  );

/** The page that sends mails to whole audiences. */
@Component({
  selector: 'app-triggeraud-mod',
  templateUrl: './trigger-audience.component.html',
  imports: [AudienceMembers, Lock, TickList, TranslatePipe, Waiting],
})
export class TriggerAudienceComponent extends BaseComponent {
  private readonly audiences = inject(AudienceManagementService);
  private readonly injector = inject(Injector);
  private readonly service = inject(MailTemplateService);

  protected readonly page = openPage('Trigger Audince', { component: 'triggeraud' });
  private readonly domainID = this.page.visitor.domainID;

  private readonly templateRows = lastingRows(
    this.page.load('getTemplateList', () => this.service.GetGridData(this.domainID), []),
  );
  private readonly audienceRows = lastingRows(
    this.page.load('getAudienceList', () => this.audiences.AudienceMasterList(this.domainID), []),
  );
  private readonly eventRows = lastingRows(
    this.page.load('getEventsList', () => this.service.GetEvents('', this.domainID), []),
  );
  /**
   * The lists that must have loaded before the page is ready, and that are loaded anew before and
   * after sending.
   */
  private readonly loads = [this.templateRows, this.audienceRows, this.eventRows];
  protected readonly isReady = computed(() => this.loads.every((one) => !one.isLoading()));

  /**
   * A field of its own, because the templates' signal below needs it as its source while the
   * object that holds both is still being built.
   */
  private readonly tickedEvents = signal<ReadonlySet<string>>(new Set());
  protected readonly ticked = {
    audiences: signal<ReadonlySet<string>>(new Set()),
    events: this.tickedEvents,
    /** The ticked templates. Other events have others, so a change clears them. */
    templates: linkedSignal<ReadonlySet<string>, ReadonlySet<string>>({
      source: this.tickedEvents,
      // Runs again for each new set of events, even if that set is empty like the last one, since
      // a signal compares sets by identity.
      computation: () => new Set(),
    }),
  };
  private readonly events = computed(() =>
    this.eventRows.value().filter((row) => isOn(row['isActive']) && !isOn(row['isDeleted'])),
  );
  /** The templates on offer: those of the ticked events, or all if none is ticked. */
  private readonly templates = computed(() => {
    const rows = this.templateRows.value();
    // Goes by the events in use, so a ticked event that has since been deleted or made inactive no
    // longer narrows the templates.
    const chosen = this.events().filter(({ eventCode }) =>
      this.ticked.events().has(text(eventCode)),
    );
    if (!chosen.length) return rows;
    const found = chosen.flatMap(({ eventCode }) =>
      rows.filter((row) => text(row['event_Codes']).includes(text(eventCode))),
    );
    // A template that belongs to two ticked events is found twice. The set keeps its row once, in
    // the place where it was first found.
    return [...new Set(found)];
  });
  protected readonly lists = computed(() => [
    {
      kind: 'audiences' as const,
      label: 'AUDIENCES_TO_MAIL',
      rows: this.audienceRows,
      items: this.audienceRows
        .value()
        .map((row) => ({ id: text(row.Audience_Code), text: row.Audience_Name })),
    },
    {
      kind: 'events' as const,
      label: 'COMMUNICATION_EVENTS',
      rows: this.eventRows,
      items: items(this.events(), 'eventCode'),
    },
    {
      kind: 'templates' as const,
      label: 'MAIL_TEMPLATES',
      rows: this.templateRows,
      items: items(this.templates(), 'templateCode'),
    },
  ]);
  /**
   * Counts ticks that still have a row, not the raw sets, so a ticked row that vanishes from its
   * list lowers the number.
   */
  protected readonly counts = computed(() => ({
    audiences: this.codes('audiences').length,
    events: this.codes('events').length,
    templates: this.codes('templates').length,
  }));

  /**
   * The request for the ticked rows. It is a new object only if they have changed since the last
   * one.
   */
  private readonly request = computed(
    () =>
      ({
        DomainID: this.domainID,
        domainName: '',
        Audiene_Code: this.codes('audiences'),
        Event_Code: this.codes('events'),
        Template_Code: this.codes('templates'),
      }) as const,
    { equal: (one, other) => codesIn(one) === codesIn(other) },
  );

  /** How often mails were sent. Each time, the lists and their searches are cleared. */
  protected readonly sent = signal(0);
  /** The audience whose people show in the dialog. */
  protected readonly shown = signal<
    { readonly name: string; readonly request: Observable<readonly object[]> } | undefined
  >(undefined);

  constructor() {
    super();
    // Asks as long as at least one tick counts. Once mails are sent the sets are empty, so leaving
    // then raises no question.
    askBeforeLoss(() => Object.values(this.counts()).some(Boolean));
  }

  /** The ticked rows that are still there. */
  private codes(kind: Kind): readonly string[] {
    // Walks the rows rather than the ticks: with A and B ticked and rows A and C on offer, the
    // result is A alone. The codes therefore come in the order of the list, not in that of the
    // ticks.
    return this.lists()
      .filter((list) => list.kind === kind)
      .flatMap(({ items }) => items.map(({ id }) => id))
      .filter((id) => this.ticked[kind]().has(id));
  }

  /** Searches in a list. Another search for events clears the ticked templates. */
  protected search(kind: Kind): void {
    // Writes to the linked signal directly. The ticked events stay, and the empty set holds until
    // the user ticks templates again or the events change.
    if (kind === 'events') this.ticked.templates.set(new Set());
  }

  protected getUsersList(code: string, name: string): void {
    const request = this.audiences.getTargetAudience({
      Ref_Domain_ID: this.domainID,
      AudienceMaster_Code: code,
      flag: 'ALL',
    });
    // Hands the observable on without subscribing to it here.
    this.shown.set({ name, request });
  }

  protected async createTriggerRecord(): Promise<void> {
    const { _modalService } = this._base;
    // A second click while the page is busy does nothing, so it can't start another sending.
    if (this.page.busy()) return;
    // One empty list is enough to stop: counts of 2, 0 and 1 contain a 0.
    if (Object.values(this.counts()).includes(0)) {
      await _modalService.error('Select All Reuired Fields.');
      return;
    }
    // Held before the lists are loaded anew, to be compared by identity afterwards. That works
    // because the computed signal keeps its old object while the codes are the same in any order.
    const request = this.request();
    const news = await this.page.run(
      'createTriggerRecord',
      async () => {
        // The injector is passed along because this runs outside an injection context. All three
        // lists must be there before the comparison below, or it would still judge by old rows.
        const lists = this.loads.map((rows) => reloadRows<object>(rows, this.injector));
        await repeatable(Promise.all(lists));
        // If a ticked template was deleted meanwhile, its code drops out, the request becomes a
        // new object, and nothing is sent. The text is returned, not thrown, and is shown as an
        // error below.
        if (this.request() !== request) return 'TICKED_GONE';
        await whenDone(this.service.triggerForAudience(request));
        return 'Success';
      },
      {
        adding: request,
        failure: { type: 'error', text: 'Error' },
        says: (text) => _modalService.error(text),
      },
    );
    // Anything but a success leaves the ticks as they are, so the user can correct them and send
    // again. Without a text there is nothing to show here.
    if (news !== 'Success') {
      if (news) await _modalService.error(news);
      return;
    }
    // The templates need no reset of their own, since the new set of events empties them too.
    for (const kind of ['audiences', 'events'] as const) this.ticked[kind].set(new Set());
    this.sent.update((count) => count + 1);
    for (const rows of this.loads) rows.reload();
    await _modalService.success(news);
  }
}

/**
 * Turns rows into entries for a list. The ids pass through the same function as the codes compared
 * elsewhere, so ticks match them. The name stands in only for an identifier that is null or
 * undefined; an empty one stays empty.
 */
function items(rows: readonly MasterRow[], code: string) {
  return rows.map((row) => ({
    id: text(row[code]),
    text: String(row['identifier'] ?? row['name'] ?? ''),
  }));
}
