/*
 * Shows the form for a new schedule above the grid of stored ones, and deletes schedules after a
 * question. The form and the grid load separately, so the grid can be there while the form's lists
 * are still on their way. Sending a schedule reloads the grid, and storing or leaving one replaces
 * the form. A deletion first fetches the text for the question, then asks, sends the request and
 * reloads the grid.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, timeout } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { readReply, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { textSeparator } from '#protocol/communication/packed-texts';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { areGone } from '#ui/lists/gone-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { plainText } from '#ui/rich-text/plain-text';
import { type TemplateEntry, templateEntry } from '../mail-templates/template-kind';
import { blankTemplate } from '../texts/template-record';
import { MiniSchedulerService } from './mini-scheduler.service';
import { ScheduleForm } from './schedule-form';
import { openScheduleLists } from './schedule-lists';
import { isGenerated } from './schedule-record';

/**
 * `DELETED` is also used as a key by `DeleteTemplate`, to report a success that the answer itself
 * didn't state.
 */
const deletions: ReplyTable = {
  DELETED: { type: 'success', text: 'Templates deleted.', keep: true },
  '*': { type: 'error', text: 'Something went wrong!!', keep: true },
};

/** The page that schedules mails at an assignment and after it, with the list of schedules. */
@Component({
  selector: 'app-mini-scheduler',
  template: `
    @if (lists.hasFailed()) {
      <app-load-failed (retry)="lists.retry()" />
    } @else if (lists.isReady()) {
      @for (number of [schedule()]; track number) {
        <app-schedule-form
          [lists]="lists"
          [page]="page"
          (left)="beginAnew()"
          (sent)="rows.reload()"
          (stored)="beginAnew()"
        />
      }
    } @else {
      <app-waiting titled lines="3" />
    }
    <h2>{{ 'STORED_TEMPLATES' | translate }}</h2>
    <app-admin-grid
      [columns]="columns"
      [commands]="commands"
      [page]="page"
      [rows]="rows"
      [sortedBy]="{ field: 'identifier' }"
    />
  `,
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s4) var(--s2);
      }
    }
  `,
  imports: [AdminGrid, LoadFailed, ScheduleForm, TranslatePipe, Waiting],
})
export class MiniSchedulerComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly service = inject(MiniSchedulerService);

  protected readonly page = openPage('minischeduler', { component: 'MiniSchedulerComponent' });
  protected readonly lists = openScheduleLists(this.page, this.service);
  /**
   * The rows are converted to `TemplateEntry` here, and the columns, the deletion and the check
   * for gone rows work with that form.
   */
  protected readonly rows = this.page.load(
    'GetGridData',
    () =>
      this.service
        .GetGridData(this.page.visitor.domainID)
        .pipe(map((rows) => rows.map(templateEntry))),
    [],
  );
  /** The number of the form, which begins anew with each schedule. */
  protected readonly schedule = signal(1);
  protected readonly columns: readonly GridColumn<TemplateEntry>[] = [
    { field: 'identifier', title: 'IDENTIFIER' },
    { field: 'events', title: 'COMMUNICATION_EVENTS' },
  ];
  protected readonly commands: readonly RowCommand<TemplateEntry>[] = [
    {
      title: 'DELETE',
      icon: 'delete',
      right: 'delete',
      act: (entry) => this.DeleteTemplate(entry),
    },
  ];

  protected beginAnew(): void {
    // The template tracks the form by this number, so a new number removes the old form with its
    // input and builds another.
    this.schedule.update((number) => number + 1);
    scrollTo({ top: 0 });
  }

  /** What a schedule's mails say, since its identifier is a code that nobody knows; "" for none. */
  private async textOf({ code, identifier }: TemplateEntry): Promise<string> {
    // An identifier that wasn't generated is shown in the question as it is, so no request is made
    // for it.
    if (!isGenerated(identifier)) return '';
    const { domainID } = this.page.visitor;
    // The question waits for this text, so after three seconds without an answer the request is
    // given up with an error, which the next line catches.
    const request = this.service.GetTemplateDetails(domainID, code, identifier).pipe(timeout(3000));
    const [template] = await firstValueFrom(request).catch(() => []); // the question can do without
    // Subject and body hold the texts of several languages in one string. The parts of the subject
    // come first, so the body is used only if no subject has any text.
    const texts = [template?.subject, template?.body].flatMap((all) => all?.split(textSeparator));
    const text = texts.map(plainText).find(Boolean);
    // Cuts after 100 characters and adds an ellipsis; a text of exactly 100 stays whole, since the
    // pattern needs one more. The `s` flag lets line breaks match, and `u` keeps characters such
    // as emoji from being split.
    return text ? `“${text.replace(/^(.{100}).+/su, '$1…')}”` : '';
  }

  private async DeleteTemplate(entry: TemplateEntry): Promise<void> {
    const { code, identifier, isGlobal } = entry;
    // The blank template comes first, so that the members after it replace its defaults.
    const record = {
      ...blankTemplate(this.page.visitor),
      templateCode: code,
      identifier,
      isGlobal,
      flag: 'DELETE',
    } as const;
    // Runs before the question opens. If it yields nothing, the question appears without the text.
    const about = (await this.page.run('GetTemplateDetails', () => this.textOf(entry))) ?? '';
    const contentType = `${this.say('TEMPLATE')} “${identifier}”`;
    await this.dialogs.confirm(this.say('DELETECONTENTCONFIRMATION', { contentType }), {
      about,
      button: 'DELETE',
      isDanger: true,
      act: async () => {
        const place = ['Templates', 'delete Templates', 'delete'] as const;
        const send = async () => {
          // `firstValueFrom` subscribes at once, so the request is on its way before the next
          // line. The later `finally` starts the reload on success and failure alike, and passes
          // the answer or error on.
          const sent = firstValueFrom(this.service.DeleteTemplate(record));
          // The schedule may have been deleted though no answer came.
          const reply = await sent.finally(() => this.rows.reload());
          const isRefused = readReply(reply, deletions).meaning.type === 'error';
          // A refusal can mean that the schedule was already gone, for example deleted by a
          // colleague. The rows are consulted only after a refusal, and a missing entry then
          // counts as deleted.
          const isGone = isRefused && (await areGone([entry], this.rows, 'code', this.injector));
          this.page.tell(isGone ? 'DELETED' : reply, deletions);
          return true;
        };
        // Words a failed request just as `deletions` words a refused one.
        const failure = { type: 'error', text: 'Something went wrong!!', keep: true } as const;
        await this.page.run(place, send, { failure });
        // The dialog gets true whatever the outcome was; success or failure is told through the
        // page.
        return true;
      },
    });
  }
}
