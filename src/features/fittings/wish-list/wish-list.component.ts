/*
 * Shows the kept articles in groups by calculator and lets the user tick them to order, delete,
 * mail, download or share them. The ticks are ids in a set of their own, apart from the loaded
 * list. The actions take their selection from the groups and this set together, so a tick counts
 * only while its article is in the list. Outcomes mostly go to `displayMessage`, which stays until
 * `modalClose` empties it.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Device } from '#core/device/device';
import { openDownload, openExternal } from '#core/open-external';
import { openPage } from '#core/open-page';
import { failureText } from '#core/refusal';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { ChosenArticle } from '../articles/cart-order';
import { type ArticleAction, DisplayMessageComponent } from '../articles/display-message.component';
import { BomCalService } from '../data/bom-cal.service';
import { isGuest } from '../data/guest';
import { serverFileAddress } from '../data/server-file-address';
import { lastTopic } from '../data/shop-reply';
import { BomBreadcrumbComponent } from '../topics/bom-breadcrumb.component';
import { SupportMail } from './support-mail';
import { groupArticles, type WishListGroup, type WishListItem } from './wish-list-groups';

/** The phone's folder for spreadsheets that other apps open. */
const folder = 'BrenholtConfigurator';
const failed = 'Failed to download file. Please try again';

/** The wish list: articles that the user has kept from the calculators. */
@Component({
  selector: 'app-bomcal-wishlist',
  templateUrl: './wish-list.component.html',
  styleUrl: './wish-list.component.css',
  imports: [
    BomBreadcrumbComponent,
    DisplayMessageComponent,
    EmptyState,
    LoadFailed,
    SupportMail,
    TranslatePipe,
  ],
})
export class WishListComponent extends BaseComponent {
  private readonly calculators = inject(BomCalService);
  private readonly device = inject(Device);
  private readonly dialogs = inject(ConfirmDialogService);
  protected readonly page = openPage('bomcalwishlist');

  protected readonly trail = [{ label: injectSay()('Wishlist'), ID: 0 }];
  protected readonly isPhone = this.device.isPhone;
  /**
   * Read once when the page is made; guests can't order.
   */
  protected readonly enableAddCartBtn = !isGuest(this._base._appSessionObject);
  protected readonly list = this.page.load(
    'getWishList',
    () => defer(() => this.calculators.getWishList(this.page.visitor.domainID, this.userID)),
    [],
  );
  protected readonly groups = computed(() => groupArticles(this.list.value()));
  /**
   * The ids of the ticked articles. Each change puts a new set here, since a signal doesn't notice
   * a change inside the same set.
   */
  private readonly ticked = signal<ReadonlySet<string>>(new Set());
  /**
   * Taken from the groups and not from `ticked` alone, so that ids which a reload has dropped
   * aren't sent.
   */
  protected readonly selected = computed(() => this.idsOf(this.groups()));
  /**
   * Grouping keeps each entry, so both numbers count the same articles. An empty list doesn't
   * count as ticked.
   */
  protected readonly allCheckboxChecked = computed(
    () => this.selected().length > 0 && this.selected().length === this.list.value().length,
  );

  protected readonly running = signal<ArticleAction | undefined>(undefined);
  protected readonly displayMessage = signal('');
  /** The ids of the articles in the dialog that mails them; "" while it is closed. */
  protected readonly mailed = signal('');
  /**
   * The quantity comes from the grouping: "2" for an article whose single part was kept twice, "1"
   * for an article with several parts.
   */
  protected readonly articles = computed((): readonly ChosenArticle[] =>
    this.groups().flatMap(({ CalculatorName, Data }) =>
      Data.filter((item) => this.isTicked(item)).map(({ ArticleID, quantity }) => ({
        ArticleNo: ArticleID,
        quantity,
        CalName: lastTopic(CalculatorName),
      })),
    ),
  );

  private get userID(): number {
    return this.page.visitor.id;
  }

  constructor() {
    super();
    if (this.device.isPhone && !this.device.isOnline()) {
      this.displayMessage.set(
        'Recently added articles in Wishlist will be reflected once you are connected to Internet',
      );
    }
  }

  protected isTicked({ id }: WishListItem): boolean {
    return this.ticked().has(id);
  }

  protected checkedlength({ Data }: WishListGroup): number {
    return Data.filter((item) => this.isTicked(item)).length;
  }

  /** Ticks all these articles, or removes their ticks. */
  protected tick(items: readonly WishListItem[], isOn: boolean): void {
    const ids = new Set(items.map(({ id }) => id));
    // Takes the ids out first and puts them back if they are to be ticked. With 1 and 2 ticked,
    // ticking 2 and 3 gives 1, 2 and 3; removing 2 and 3 leaves 1.
    this.ticked.update((all) => {
      const others = [...all].filter((id) => !ids.has(id));
      return new Set(isOn ? [...others, ...ids] : others);
    });
  }

  protected tickAll(isOn: boolean): void {
    for (const { Data } of this.groups()) this.tick(Data, isOn);
  }

  /** Deletes the selected articles in these groups. */
  protected async deleteWishList(groups: readonly WishListGroup[]): Promise<void> {
    // Fixed before the question, so that the articles ticked now are deleted, whatever changes
    // while the dialog is open.
    const ids = this.idsOf(groups);
    if (!(await this.dialogs.confirm('DELETE_ARTICLES'))) return;
    const isDone = await this.page.run('deleteArticleOnOk', () => this.delete(ids), {
      quiet: true,
    });
    this.displayMessage.set(
      isDone ? 'The selected Article/s have been deleted successfully' : 'Something went wrong',
    );
    // After a failure the ticks stay, so that the user can try again without choosing anew.
    if (isDone) for (const { Data } of groups) this.tick(Data, false);
    // Also after a failure, since the server may have changed the list nonetheless.
    this.list.reload();
  }

  protected mailSendToSupportTeam(): void {
    // Mailing needs a network on computers too, hence `true`. The ids, such as "4,7", open the
    // dialog; without a selection the text is "" and it stays closed.
    if (this.isConnected(true)) this.mailed.set(this.selected().join());
  }

  protected async downloadFile(): Promise<void> {
    if (!this.isConnected()) return;
    // Not awaited yet: `openDownload` gets the promise itself and is called without waiting for
    // the server.
    const made = this.sheetAddress();
    if (!this.device.isPhone) {
      await openDownload(made).catch((error: unknown) =>
        this.displayMessage.set(failureText(error, failed)),
      );
      return;
    }
    // A failure becomes "". It then skips the branch for iPhones and ends in `keepSheet`, which
    // returns "" too, so that the failure text shows on each phone.
    const address = await made.catch(() => '');
    if (address && this.device.platform === 'ios') {
      openExternal(this.device, address);
      return;
    }
    const path = await this.keepSheet(address);
    this.displayMessage.set(path ? 'Whish list downloaded sucessfully in your device.' : failed);
  }

  protected async shareFile(): Promise<void> {
    if (!this.isConnected()) return;
    const path = await this.keepSheet(await this.sheetAddress().catch(() => ''));
    if (!path) {
      this.displayMessage.set(failed);
      return;
    }
    // iPhones share only the file.
    const [title, text] = ['Brenholt Configurator', 'WishList Excel-sheet'];
    const content = { title, files: [path], ...(this.device.platform !== 'ios' && { text }) };
    await this.device.share(content).catch(() => undefined); // the user may cancel it
  }

  protected modalClose(): void {
    this.running.set(undefined);
    this.displayMessage.set('');
  }

  private idsOf(groups: readonly WishListGroup[]): string[] {
    return groups.flatMap(({ Data }) =>
      Data.filter((item) => this.isTicked(item)).map(({ id }) => id),
    );
  }

  private async delete(ids: readonly string[]): Promise<boolean> {
    const { domainID } = this.page.visitor;
    // Without a network the phone deletes from its offline list, which counts as done unless that
    // call fails.
    if (this.device.isPhone && !this.device.isOnline()) {
      await this.calculators.deleteOfflineWishList(domainID, this.userID, ids);
      return true;
    }
    // `isOn` is the imported function that reads the reply, not a parameter as in `tick`. The
    // promise is kept because its outcome may be needed again below.
    const sent = this.calculators.deleteWishList(domainID, this.userID, ids.join()).then(isOn);
    if (await sent.catch(() => false)) return true;
    // Another tab may have deleted them already, or this one, though no answer came.
    const left = await this.calculators.getWishList(domainID, this.userID);
    // If none of the ids is left, the deletion counts as done. Otherwise `sent` passes on its own
    // outcome: false, or the first error, which would be lost if this returned a plain false.
    return !left.some((entry) => ids.includes(String(entry.Ref_WishListArticlet_ID))) || sent;
  }

  /** Whether a request can be sent. Only phones check the network, unless it is `needed`. */
  private isConnected(needed = this.device.isPhone): boolean {
    const isConnected = !needed || this.device.isOnline();
    if (!isConnected) void this._base._modalService.error('Please check internet connectivity');
    return isConnected;
  }

  /** The address of a spreadsheet with the selected articles, which the server makes. */
  private async sheetAddress(): Promise<string> {
    const { domainID } = this.page.visitor;
    const ids = this.selected().join();
    const reply = await this.page.run(
      'sendWishListMailToSupport',
      () => this.calculators.sendWishListMailToSupport(domainID, this.userID, true, ids),
      { quiet: true },
    );
    const scheme = this._base._appSessionObject.text(enAppSession.domainProtoCol);
    const address = serverFileAddress(scheme, reply ?? '');
    // A failed request and a reply without an address end alike, in an error that both callers
    // catch.
    if (!address) throw new Error('There is no spreadsheet');
    return address;
  }

  /** Stores the spreadsheet on the phone. Resolves with its path; "" if that fails. */
  private async keepSheet(address: string): Promise<string> {
    // The callers pass "" when there is no spreadsheet, so nothing is requested then.
    if (!address) return '';
    const path = await this.page.run(
      'downloadWishlistExcel',
      () => this.calculators.downloadWishlistExcel(address, folder),
      { quiet: true },
    );
    // The service can answer "Failed" in place of a path. Neither that nor a missing answer may
    // pass for a file that could be shared.
    return !path || path === 'Failed' ? '' : path;
  }
}
