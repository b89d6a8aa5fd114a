/*
 * Lists the splash pages of a domain and lets administrators open, activate, deactivate or delete
 * them. The rows come from the service; names link to the editor, and so does the entry for a new
 * page. An action sends the ticked pages in one request. Its reply is used twice: the first row
 * decides what goes into the event log, and all rows become the lines of the result. Both compare
 * the server's exact texts.
 */
import { Component, inject, signal, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import { openPage } from '#core/open-page';
import type { SplashActionReply, SplashFlag, SplashRecord } from '#protocol/content/splash';
import { yearOrDayFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';
import { ModifyDeleteSplashService } from './modify-delete-splash.service';

/**
 * Serves both as a key in the table of successes and as the text that linesOf drops when it
 * repeats.
 */
const deleted = 'Splash Deleted Successfully.';

/** The texts in the event log for each successful action. */
const successes: Readonly<Record<string, readonly [string, string, string]>> = {
  'Selected Splash Activated Successfully.': [
    'ACTIVATESPLASH',
    'ACTIVATESPLASHCLICK',
    'SPLASHACTIVATESUCCESS',
  ],
  'Selected Splash Deactivated Successfully.': [
    'DEACTIVATESPLASH',
    'DEACTIVATESPLASHCLICK',
    'SPLASHDEACTIVATESUCCESS',
  ],
  [deleted]: ['DELETESPLASH', 'DELETESPLASHCLICK', 'SPLASHDELETESUCCESS'],
};

/** The list of splash pages. */
@Component({
  selector: 'app-admin-modifydeletesplash',
  templateUrl: './modify-delete-splash.component.html',
  styles: `
    @layer page {
      img,
      video {
        display: block;
        max-width: min(350px, 100%);
        margin-inline: auto;
      }
    }
  `,
  imports: [DialogFrame, ListPage, SafeHtmlPipe, TranslatePipe],
})
export class ModifyDeleteSplashComponent extends BaseComponent {
  private readonly splashService = inject(ModifyDeleteSplashService);
  /**
   * Must stand above `columns`, which takes this signal while the fields are being set up.
   */
  private readonly preview = viewChild<TemplateRef<unknown>>('preview');

  protected readonly page = openPage('modifydeletesplash', {
    component: 'modifydeletesplash.component',
  });
  /**
   * A null reply counts as an empty list, so that the grid gets an array.
   */
  protected readonly splashes = this.page.load(
    'getSplashList',
    () =>
      this.splashService
        .getSplashList(this.page.visitor.domainID)
        .pipe(map((splashes) => splashes ?? [])),
    [],
  );
  /**
   * The ID 0 opens the editor without a stored page.
   */
  protected readonly newSplash = this.editor(0);
  protected readonly columns: readonly GridColumn<SplashRecord>[] = [
    {
      field: 'splashName',
      title: 'SPLASH_NAME',
      opens: ({ splashID }) => this.editor(splashID),
    },
    { field: 'uploadType', title: 'SPLASH_UPLOAD' },
    {
      field: 'splashExpiry',
      title: 'SPLASH_EXPIRY',
      value: ({ splashExpiry }) => yearOrDayFirst(splashExpiry || '') ?? '',
    },
    { field: 'splashText', title: 'SPLASH_PREVIEW', template: this.preview },
    {
      field: 'status',
      title: 'STATUS',
      text: ({ status }) => (isOn(status) ? 'Active' : 'Deactive'),
    },
  ];
  /**
   * `send` makes the request for the ticked pages, and `lines` turns its reply into what the
   * administrator reads.
   */
  protected readonly actions: ListActions<SplashRecord, SplashFlag> = {
    name: 'setActiveDeActiveDeleteSplash()',
    inTickOrder: true,
    offered: [
      { flag: 'ACTIVATE' },
      { flag: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_SPLASHES' },
    ],
    // Pages 2 and 5 are sent as "2,5". The log entry is a side effect of the reply: it looks at
    // the first row only and leaves the rows unchanged for `lines`.
    send: (splashes, action) => {
      const splashIDs = splashes.map(({ splashID }) => splashID).join();
      const { domainID } = this.page.visitor;
      return this.splashService
        .modifyStatusDeleteSplash({ domainID, splashIDs, action })
        .pipe(tap((rows) => this.logAction(rows?.[0]?.response ?? '')));
    },
    // A null reply gives no lines.
    lines: (reply) => linesOf((reply ?? []) as readonly SplashActionReply[]),
  };
  /** The splash page that shows in the dialog. */
  protected readonly shown = signal<SplashRecord | undefined>(undefined);

  /**
   * The stored path is completed with the address of the visitor's domain. A page without a file
   * passes "".
   */
  protected address({ uploadAttachment = '' }: SplashRecord): string {
    return tenantFile(this.page.visitor.domainUrl, uploadAttachment);
  }

  /** Whether browsers can't play its film. */
  protected isUnplayable({ uploadAttachment = '' }: SplashRecord): boolean {
    // Goes by the ending of the path, in capitals or not, so "tour.FLV" counts. A page without a
    // file doesn't.
    return /\.flv$/i.test(uploadAttachment);
  }

  /**
   * The ID is put into the form used in addresses, which the editor turns back with idIn. The two
   * have to stay a pair.
   */
  private editor(id: number): readonly string[] {
    return ['addmodifysplash', this._base._encryptedStorage.addressId(id)];
  }

  /**
   * A text that isn't among the successes, such as a refusal or an empty one, leaves no log entry.
   * The third text serves as both message and result.
   */
  private logAction(response: string): void {
    const texts = successes[response];
    if (!texts) return;
    const [module, action, result] = texts;
    this.page.log({ module, section: 'MODIFYDELETESPLASH', action, message: result, result });
  }
}

/** The lines of the result. Of the further rows, those that only report a deletion are left out. */
function linesOf(rows: readonly SplashActionReply[]): MessageLine[] {
  // Two deletions followed by a refusal give two lines: the first deletion and the refusal.
  // Whatever isn't a key of `successes` counts as a refusal, so a success text that changes on the
  // server would show as one.
  const texts = rows.map(({ response }) => response ?? '');
  return texts
    .filter((text, i) => text && (i === 0 || text !== deleted))
    .map((text) => ({ text, isRefusal: !(text in successes) }));
}
