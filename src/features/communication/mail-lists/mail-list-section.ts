/*
 * Shows the addresses of one mail list for a chosen domain, and has dialogs to add, remove or
 * review them. The domain and the list's type decide which rows are loaded. `open` empties both
 * forms before it shows a dialog; the submitted form then runs `addSuppression` or `deleteDomain`,
 * which tell the outcome and close the dialog. What differs between the lists is read from
 * `MailList`, so the same code serves them all. The ticks are shared state: a removal reads them
 * and leaves the refused ones.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load, type Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { SuppressionRow } from '#protocol/communication/mail-lists';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { firstNames } from '#ui/list-page/names-in';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { ExcelExportService } from '#ui/sheets/excel-export.service';
import { type MailList, reasons } from './mail-lists';
import { MailManagementService } from './mail-management.service';

/** One of the mail provider's lists of addresses, which can be added and removed. */
@Component({
  selector: 'app-mail-list-section',
  templateUrl: './mail-list-section.html',
  imports: [AdminGrid, ChoiceField, DialogFrame, FormField, FormRow, MessageLines, TranslatePipe],
})
export class MailListSection extends BaseComponent {
  private readonly exporter = inject(ExcelExportService);
  private readonly say = injectSay();
  private readonly service = inject(MailManagementService);

  readonly page = input.required<PageVisit>();
  readonly list = input.required<MailList>();
  readonly domains = input.required<Loaded<readonly Choice[]>>();

  /** The domain whose addresses show. */
  protected readonly domain = form(signal(''));
  protected readonly rows = lastingRows(
    load(
      ['mailmanagement', 'Suppression', 'getSuppressions'],
      () => {
        const name = this.domain().value();
        const { type } = this.list();
        // Without a chosen domain there is nothing to ask for, so no request is returned.
        if (!name) return undefined;
        return this.service
          .getSuppressions(name, type)
          .pipe(map((reply) => [...(reply?.items ?? [])]));
      },
      [] as SuppressionRow[],
    ),
  );
  protected readonly columns = computed(() => columnsAsSent(this.rows.value(), this.say));
  /** The ticked addresses. Another domain has others, so it clears them. */
  protected readonly ticked = linkedSignal<string, ReadonlySet<string>>({
    // Loading the rows again for the same domain doesn't change this source, so the ticks outlast
    // it. `deleteDomain` relies on that for the refused addresses.
    source: () => this.domain().value(),
    computation: () => new Set(),
  });
  /** What the dialogs call them, since some may stand on other pages of the list. */
  protected readonly addresses = computed(() => firstNames([...this.ticked()], String, this.say));
  /**
   * The outcome of the last removal or review, with one line per address.
   */
  protected readonly lines = signal<readonly MessageLine[]>([]);

  protected readonly dialog = signal<'add' | 'delete' | 'review' | undefined>(undefined);
  /** Why an address wasn't added. */
  protected readonly fault = signal('');
  protected readonly reasons = reasons.map((text) => ({ id: text, text }));
  protected readonly kinds = computed(() =>
    this.list().kinds.map(({ text, value }) => ({ id: value, text: this.say(text) })),
  );
  protected readonly adding = form(
    signal({ domName: '', address: '', supType: '' }),
    (path) => {
      // The kind has no rule of its own, since `open` fills it with the list's first kind and
      // leaves it empty for a list without kinds.
      needed(path.domName);
      needed(path.address);
    },
    { submission: { action: () => this.addSuppression() } },
  );
  protected readonly removing = form(
    signal({ Reason: '', Extras: '' }),
    (path) => {
      // This holds for a review as well as for a deletion, because both submit this form.
      required(path.Reason, { message: 'FIELD_MISSING', when: () => this.list().tellsReason });
    },
    { submission: { action: () => this.deleteDomain() } },
  );

  /**
   * Whatever the last dialog left behind is cleared before the new one shows, so neither old
   * messages nor old input carry over.
   */
  protected open(dialog: 'add' | 'delete' | 'review'): void {
    this.lines.set([]);
    this.fault.set('');
    const [kind] = this.list().kinds;
    if (dialog === 'add') this._base._alertService.clear();
    // On the white list the kind starts as `address`, the first of its two; for complaints, which
    // have none, it starts empty.
    this.adding().reset({ domName: '', address: '', supType: kind?.value ?? '' });
    this.removing().reset({ Reason: '', Extras: '' });
    this.dialog.set(dialog);
  }

  protected exportRows(): Promise<void> {
    return this.exporter.exportAsExcelFile(this.rows.value(), 'Bounces');
  }

  private async addSuppression(): Promise<void> {
    this.fault.set('');
    const typed = this.adding().value();
    const { address, domName, supType } = typed;
    const { isByRecord, refusal, saysWhy, type } = this.list();
    // Lists kept by record get everything in the body, with the type as text, so 0 becomes `'0'`.
    // The others get three plain values, which the service puts into the query.
    const request = isByRecord
      ? this.service.addsuppressionBounceOrWhiteList({
          domName,
          domainName: encodeURIComponent(domName),
          supType,
          address,
          suppressionType: String(type),
        })
      : this.service.addsuppression(type, domName, address);
    const said = await this.page().run(
      'addSuppression',
      async () => wordIn(await firstValueFrom(request)),
      {
        adding: typed,
        failure: { type: 'error', text: refusal },
        says: (text) => {
          this.fault.set(text); // a message on the page would be behind the dialog
          this.rows.reload();
        },
      },
    );
    // `wordIn` gives a text even for an empty reply, so `undefined` can come only from `run`
    // itself. An empty text goes on and counts as a refusal below.
    if (said === undefined) return;
    if (!said.toUpperCase().includes('ADDED')) {
      // With a reply of `Already exists`, the bounces show just that, as their `saysWhy` is true,
      // while the white list shows its `refusal`. An empty reply falls back to `refusal` in both.
      this.fault.set((saysWhy && said) || refusal);
      return;
    }
    const stays = isByRecord ? 3000 : undefined;
    this.page().tell(said, { '*ADDED*': { type: 'success', keep: true, stays } });
    this.dialog.set(undefined);
    if (!isByRecord) return;
    // Setting the domain to the value it has would change nothing, so the same domain needs an
    // explicit reload. Another domain becomes the chosen one, which also clears the ticks.
    if (this.domain().value() === domName) this.rows.reload();
    else this.domain().value.set(domName);
  }

  /** Removes the ticked addresses one by one. Those that are refused stay ticked. */
  private async deleteDomain(): Promise<void> {
    // Read before the requests start, because the dialog's state is reset at the end. Anything but
    // `delete` is sent as a review.
    const isDelete = this.dialog() === 'delete';
    const { isByRecord, refusal, reviewed, tellsReason, type } = this.list();
    const keys = [...this.ticked()];
    if (!keys.length) return;
    // `IsDelete` and `IsReviewed` are always opposites. Where the list tells no reason, `false` is
    // spread, which adds no members.
    const recordOf = (Address: string) => ({
      IsDelete: isDelete,
      IsReviewed: !isDelete,
      ModifiedBy: this._base._appSessionObject.text(enAppSession.UserCode),
      Address,
      suppressionType: type,
      domainName: this.domain().value(),
      ...(tellsReason && this.removing().value()),
    });
    await this.page().run('deleteDomain', async () => {
      // The requests start together, and the results keep the order of `keys`, whichever reply
      // comes first.
      const results = await Promise.all(
        keys.map(async (key): Promise<MessageLine & { readonly key: string }> => {
          // Each address catches its own failure. Otherwise the first one would reject the whole
          // `Promise.all`, and the outcomes of the other addresses would be lost.
          try {
            const said = wordIn(await firstValueFrom(this.service.deleteDomain(recordOf(key))));
            // Unlike in `addSuppression`, an empty reply means success here, and shows as
            // `reviewed`. Any other reply must contain `REMOVED`, in upper or lower case.
            const isDone = !said || said.toUpperCase().includes('REMOVED');
            const text = isDone ? said || reviewed : refusal;
            return { key, text: `${key}: ${this.say(text)}`, isRefusal: !isDone };
          } catch (error) {
            this.page().report(error, 'deleteDomain');
            return { key, text: `${key}: ${this.say(refusal)}`, isRefusal: true };
          }
        }),
      );
      this.lines.set(results);
      if (isByRecord) {
        // The comparison is by identity, so the timer removes just the lines of this run. If a
        // second run has put up its own array within the three seconds, that one stays.
        this.page().after(3000, () =>
          this.lines.update((shown) => (shown === results ? [] : shown)),
        );
      }
      // The empty array drops an address that is done. Of two ticked addresses with the second
      // refused, just the second stays ticked, ready for another try.
      this.ticked.set(new Set(results.flatMap(({ isRefusal, key }) => (isRefusal ? key : []))));
      this.dialog.set(undefined);
      this.rows.reload();
    });
  }
}

/** The server's word, which comes as JSON in a text, or as an empty one. */
function wordIn(reply: unknown): string {
  if (typeof reply !== 'string') return replyText(reply);
  // A blank text isn't valid JSON, so it is dealt with before parsing.
  if (!reply.trim()) return '';
  try {
    return replyText(JSON.parse(reply));
  } catch {
    // A plain text such as `Removed` makes `JSON.parse` throw, and is then the word itself. The
    // same text in quotes is parsed and loses them.
    return reply;
  }
}
