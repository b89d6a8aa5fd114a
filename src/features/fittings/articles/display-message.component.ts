/*
 * Carries out one action on articles and shows in a dialog what came of it. The inputs are read
 * once when the dialog starts: wish list and cart begin at once, while an enquiry first shows a
 * form and goes out when that is submitted. Each of these runs through `page.run`, and its result
 * ends up in `outcome`. The template follows from that signal: while there are no lines, it shows
 * the form or a placeholder, and afterwards the messages.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { whenDone } from '#core/when-done';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BomCalService } from '../data/bom-cal.service';
import { joined } from './article-columns';
import { CartOrder, type ChosenArticle } from './cart-order';

export type ArticleAction = 'wishlist' | 'cart' | 'enquiry';

/** A message with the articles that it is about. */
interface Line {
  /**
   * A translation key or a plain message, as the template pipes it through `translate`. The
   * template also tracks lines by it, so two lines of one result must differ in their text.
   */
  readonly text: string;
  /**
   * Article numbers, already joined for display. If it is undefined or empty, the text stands
   * alone.
   */
  readonly articles?: string;
}

/**
 * The type demands an entry for each action, so a new action doesn't compile until it has a title.
 */
const titles: Readonly<Record<ArticleAction, string>> = {
  wishlist: 'WISH_LIST',
  cart: 'SHOP_CART',
  enquiry: 'ENQUIRY',
};

/** The dialog that orders articles, or puts them on the wish list, and shows the result. */
@Component({
  selector: 'app-displaymessage',
  template: `
    <app-dialog-frame
      [title]="title()"
      [button]="asks() && !centers.error() ? 'SEND' : ''"
      [form]="enquiry"
      [busy]="page.busy()"
      [fault]="fault()"
      (closed)="closed.emit()"
    >
      @if (asks() && centers.error()) {
        <app-load-failed text="" [of]="centers" />
      } @else if (asks()) {
        <p>{{ 'ENQUIRY_ABOUT' | translate: { count: articles().length } }}</p>
        <app-form-row for="design-center" label="DESIGN_CENTER" [field]="enquiry.center">
          <select class="ant-input" id="design-center" [formField]="enquiry.center">
            <option value="">{{ 'CHOOSE' | translate }}</option>
            @for (center of centers.value(); track center.Ref_DesignCenter_ID) {
              <option [value]="center.Ref_DesignCenter_ID">{{ center.DesignCenterName }}</option>
            }
          </select>
        </app-form-row>
        <app-form-row for="enquiry-note" label="YOUR_MESSAGE" [field]="enquiry.note">
          <textarea
            class="ant-input"
            rows="4"
            id="enquiry-note"
            [formField]="enquiry.note"
          ></textarea>
        </app-form-row>
      } @else {
        <div role="status" [attr.aria-busy]="lines().length === 0">
          @for (line of lines(); track line.text) {
            <p>
              {{ line.text | translate }}
              @if (line.articles) {
                <strong>{{ line.articles }}</strong>
              }
            </p>
          } @empty {
            <span class="bones"><span class="bone"></span></span>
          }
        </div>
      }
    </app-dialog-frame>
  `,
  imports: [DialogFrame, FormField, FormRow, LoadFailed, TranslatePipe],
})
export class DisplayMessageComponent extends BaseComponent implements OnInit {
  private readonly calculators = inject(BomCalService);
  private readonly cart = inject(CartOrder);
  private readonly device = inject(Device);
  protected readonly page = openPage('app-displaymessage');

  /** What to do with the articles; undefined if only a message shows. */
  readonly btnClickName = input<ArticleAction>();
  /**
   * If this isn't empty, it takes the place of any outcome, and an enquiry shows it instead of its
   * form.
   */
  readonly displayMessage = input('');
  readonly articles = input<readonly ChosenArticle[]>([]);
  /** The calculator's topic path; undefined if the articles come from several. */
  readonly path = input<string>();
  /** The articles for the wish list. */
  readonly record = input<WishListAddRecord>();
  readonly closed = output();

  /**
   * Empty as long as an action runs or an enquiry hasn't been sent.
   */
  private readonly outcome = signal<readonly Line[]>([]);
  /**
   * Kept apart from `outcome`, because a line there would replace the form and what the user has
   * typed.
   */
  protected readonly fault = signal('');
  protected readonly title = computed(() => titles[this.btnClickName() ?? 'wishlist']);
  protected readonly lines = computed((): readonly Line[] =>
    this.displayMessage() ? [{ text: this.displayMessage() }] : this.outcome(),
  );
  /**
   * Turns false as soon as there is a line, which is how the form gives way to the result once the
   * enquiry is sent.
   */
  protected readonly asks = computed(
    () => this.btnClickName() === 'enquiry' && this.lines().length === 0,
  );
  /**
   * Gives a request only for an enquiry, and only while the device is online, since `ngOnInit`
   * shows a message instead of the form when it is offline.
   */
  protected readonly centers = this.page.load(
    'GetDesignCenterList',
    () =>
      this.btnClickName() === 'enquiry' && this.device.isOnline()
        ? this.calculators.GetDesignCenterList(this.page.visitor.domainID)
        : undefined,
    [],
  );
  /**
   * The option "CHOOSE" has the value "", so a form without a chosen center gets the error. The
   * note may stay empty.
   */
  protected readonly enquiry = form(
    signal({ center: '', note: '' }),
    ({ center }) =>
      validate(center, ({ value }) =>
        value() ? undefined : { kind: 'required', message: 'DESIGN_CENTER_MISSING' },
      ),
    { submission: { action: () => this.sendEnquiry() } },
  );

  /**
   * The inputs have no values yet in the constructor, so the action can't start earlier. A later
   * change of the inputs doesn't start another one.
   */
  ngOnInit(): void {
    const action = this.btnClickName();
    if (action === 'wishlist') void this.act(() => this.addToWishList(), this.record());
    if (action === 'cart') void this.act(() => this.order());
    if (action === 'enquiry' && !this.device.isOnline()) {
      // This line makes `asks` false, so the form doesn't appear.
      this.outcome.set([{ text: 'Please check internet connectivity' }]);
    }
  }

  /**
   * Runs an action that starts with the dialog. Its lines become the outcome, and so does a text
   * that `page.run` reports through `says`.
   */
  private async act(action: () => Promise<readonly Line[]>, adding?: object): Promise<void> {
    const says = (text: string) => this.outcome.set([{ text }]);
    const lines = await this.page.run('btnClick', action, { adding, says });
    // Without a result, the dialog stays open if `says` has left a message to read. If there is
    // none, it closes.
    if (lines) this.outcome.set(lines);
    else if (!this.lines().length) this.closed.emit(); // the user doesn't want it once more
  }

  private async addToWishList(): Promise<readonly Line[]> {
    const record = this.record();
    if (!record) return [];
    // Only a phone keeps the record for later. Other devices try the request even when they are
    // offline.
    if (this.device.isPhone && !this.device.isOnline()) {
      await this.calculators.storedOfflineWishList(record);
      return [{ text: 'WISH_LIST_LATER' }];
    }
    const { domainID, id } = this.page.visitor;
    // The articles are saved, even if their new number can't be loaded. It also tells whether they
    // are there when no answer came.
    const count = () => this.calculators.getWishList(domainID, id).catch(() => undefined);
    // After a failure the count loads in the background, so that the error isn't held up. It is
    // thrown again because `page.run` has to learn of it.
    await whenDone(this.calculators.addWishList(record)).catch((error: unknown) => {
      void count();
      throw error;
    });
    // Waits here, so that the number is up to date when the message appears.
    await count();
    return [{ text: 'ADDED_TO_WISH_LIST' }];
  }

  /**
   * Turns the outcome of the cart into at most three lines. With A1 and A2 taken, none missing and
   * B1 failed, the lines are "A1, A2" as taken and "B1" as not answered; the empty one is filtered
   * out.
   */
  private async order(): Promise<readonly Line[]> {
    const { taken, missing, failed, waits } = await this.cart.place(this.articles(), this.path());
    if (waits) return [{ text: 'CART_LATER' }];
    const said = [
      { text: 'SHOP_HAS_TAKEN', articles: taken.join(', ') },
      { text: 'SHOP_DOES_NOT_HAVE', articles: missing.join(', ') },
      { text: 'SHOP_HAS_NOT_ANSWERED', articles: failed.join(', ') },
    ].filter(({ articles }) => articles);
    // Reached if all three lists are empty, for example when the shop's reply has no rows.
    return said.length > 0 ? said : [{ text: 'SOMETHING_WENT_WRONG' }];
  }

  private async sendEnquiry(): Promise<void> {
    const { center, note } = this.enquiry().value();
    const { domainID, id } = this.page.visitor;
    const articles = this.articles();
    // Used if there is no path. Articles of the same calculator give its name once, even if blanks
    // around it differ.
    const names = new Set(articles.map(({ CalName }) => CalName.trim()));
    // Removes the message of an earlier attempt before the next one starts.
    this.fault.set('');
    const isSent = await this.page.run(
      'sendEnquiry',
      async () => {
        const sent = this.calculators.sendEnquiry({
          Ref_Domain_ID: domainID,
          Ref_User_ID: id,
          Ref_DesignCenter_ID: center,
          CalculatorName: this.path() ?? [...names].join(),
          ArticleData: joined(articles.map(({ ArticleNo }) => ArticleNo)),
          QuantityData: joined(articles.map(({ quantity }) => quantity)),
          Message: note.trim(),
        });
        await whenDone(sent);
        // Tells a sent enquiry from a run that ended without a result.
        return true;
      },
      { adding: this, says: (text) => this.fault.set(text) },
    );
    // Otherwise the form stays with its input, so the user can send it again.
    if (isSent) this.outcome.set([{ text: 'ENQUIRY_SENT' }]);
  }
}
