import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { type FieldTree, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';
import { Entered, untaken } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { FaultList } from '../form-row/fault-list';
import { showFirstFault, showToldFault } from '../form-row/first-fault';
import { lockWhile } from '../form-row/lock';
import { injectTyping } from '../form-row/while-typing';
import { FailedLine } from '../load-failed/failed-line';
import { FormHost } from './form-host';

/** The parts that are locked while the form is being sent; the way back isn't. */
const openParts = ':scope > form > :not(.action-bar, [inert]), .action-bar > [also]:not([inert])';

/**
 * The form that a page consists of: its title, what stands inside, and the bar that saves or leaves.
 * Buttons marked `also` join the bar. In a list it knows page and way back; elsewhere it gets the
 * page and tells when it is `left`. It asks before somebody loses what he has entered.
 */
@Component({
  selector: 'app-edit-form',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ title() | translate: params() }}</h1>
        @if (state() === 'shown') {
          <p>{{ 'VIEW_ONLY' | translate }}</p>
        }
      </div>
    </div>
    <form
      class="ant-form ant-form-vertical"
      novalidate
      (keydown.enter)="stay($event)"
      (submit)="$event.preventDefault(); send()"
    >
      @if (long() && isTried()) {
        <app-fault-list
          [form]="form()"
          [isTyping]="isTyping()"
          [order]="faultOrder()"
          (closed)="isTried.set(false)"
        />
      }
      <ng-content />
      <div class="action-bar btn-container">
        @if (state() === 'open' || state() === 'sent') {
          <button
            nz-button
            nzType="primary"
            class="defalut_btn"
            [attr.id]="buttonID() || null"
            [nzLoading]="tools()?.busy() ?? false"
            [disabled]="!isReady() || (state() === 'sent' && !tools()?.busy())"
          >
            {{ button() | translate }}
          </button>
        } @else if (tools()?.rights; as rights) {
          @if (rights.error()) {
            <app-failed-line title="RIGHTS_FAILED" [of]="rights" />
          }
        }
        <ng-content select="[also]" />
        @if (hasWayBack()) {
          <button
            class="ant-btn bordered_btn"
            type="button"
            (click)="pageAsks() ? left.emit() : leave()"
          >
            {{ 'CANCEL' | translate }}
          </button>
        }
      </div>
    </form>
  `,
  imports: [FailedLine, FaultList, NzButtonModule, TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class EditForm {
  private readonly alerts = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly files = inject(FileStore);
  private readonly host = inject(FormHost, { optional: true });
  private readonly injector = inject(Injector);

  readonly title = input.required<string>();
  /** Values in the title. */
  readonly params = input<Readonly<Record<string, unknown>>>();
  readonly form = input.required<FieldTree<unknown>>();
  /** Values beside the form that are saved with it, and so count as unsaved input. */
  readonly beside = input<unknown>();
  readonly button = input('SAVE');
  /** The id by which tenants' stylesheets know the button that saves. */
  readonly buttonID = input('');
  /** Whether the form can be saved yet, as once its record has loaded. */
  readonly isReady = input(true);
  /**
   * Whether all faults are listed above the form after a try to save, and only buttons save, as long
   * forms need it.
   */
  readonly long = input(false, { transform: booleanAttribute });
  /** The order of the messages in that list; that of the fields unless given. */
  readonly faultOrder = input<readonly string[]>([]);
  /** Whether a button leads back, beside the page's own trail. */
  readonly hasWayBack = input(true);
  /**
   * Whether "Cancel" leaves the question about unsaved input to the way out of the page. That asks
   * once about all of it, for pages that take more than this form does.
   */
  readonly pageAsks = input(false, { transform: booleanAttribute });
  readonly page = input<PageVisit>();
  readonly left = output();

  protected readonly tools = computed(() => this.page() ?? this.host?.page());

  /**
   * "open" for users who may save, "shown" for those who may only look, "unknown" until their
   * rights have loaded: input is possible then, but no save. "sent" locks the form until the page
   * has the answer, or is left.
   */
  protected readonly state = computed<'open' | 'shown' | 'unknown' | 'sent'>(() => {
    const page = this.tools();
    if (page?.can('edit')) return this.form()().submitting() ? 'sent' : 'open';
    return page?.can('view') ? 'shown' : 'unknown';
  });

  protected readonly isTyping = injectTyping();

  /** Whether the user has tried to save. It is false again when the form is reset. */
  readonly isTried = linkedSignal({
    source: () => this.form()().touched(),
    computation: () => false,
  });

  private readonly entered = new Entered(
    () => this.state() !== 'shown' && [this.form()().value(), untaken(this.form()), this.beside()],
  );

  constructor() {
    /** Whether the record has loaded once; it may be loaded anew since. */
    const hasArrived = linkedSignal<boolean, boolean>({
      source: this.isReady,
      computation: (isReady, before) => isReady || before?.value === true,
    });
    // After a reset, and when the record has just loaded, nothing counts as the user's input. Whoever
    // has only been in a field by then has entered nothing there.
    effect(() => {
      const form = this.form()();
      if (!form.touched() && !form.dirty()) this.entered.forget();
    });
    effect(() => {
      if (hasArrived() && !untracked(() => this.form()().dirty())) this.entered.forget();
    });
    lockWhile(
      () => this.state() === 'sent',
      () => this.element.querySelectorAll(openParts),
    );
  }

  /** Saves what stands here; a button of the page's own does so by another `action`. */
  async send(action?: () => Promise<void>): Promise<void> {
    // The enter key also submits a form without a button.
    if (!this.isReady() || this.state() !== 'open') return;
    const form = this.form();
    this.alerts.clear(); // what the last try has said
    const sent = this.entered.send(() => submit(form, action && { action }));
    this.isTried.set(true);
    const isSaved = await sent;
    if (!this.element.isConnected) return;
    // Only after the next rendering the form shows what the page itself has refused, and the
    // message that may cover a field.
    const show = () => {
      if (isSaved) showToldFault(this.element);
      else showFirstFault(form);
    };
    afterNextRender({ write: show }, { injector: this.injector });
  }

  /** Browsers send a form on Enter in any of its fields, however much is still to be filled in. */
  protected stay(event: Event): void {
    const { currentTarget, target } = event;
    const isField = target instanceof HTMLInputElement && target.type !== 'file';
    if (this.long() && isField && target.form === currentTarget) event.preventDefault();
  }

  isUnsaved(): boolean {
    return this.entered.isUnsaved();
  }

  /** Asks before unsaved input gets lost, and tells whether it may. */
  readonly mayLeave = (): Promise<boolean> => this.entered.mayLeave();

  /** Asks before a button clears unsaved input, and tells whether it may. */
  async mayClear(question = 'EMPTY_FORM_SURE', button = 'EMPTY_FORM'): Promise<boolean> {
    return !this.isUnsaved() || this.dialogs.confirm(question, { button });
  }

  protected async leave(): Promise<void> {
    if (!(await this.mayLeave())) return;
    // Files that are sent as soon as they are chosen go with the form, or the way out asks about them.
    // While the form itself is being sent, the way out stops them.
    if (this.state() === 'open') for (const { cancel } of this.files.uploads()) cancel();
    await this.host?.giveUp();
    this.left.emit();
  }
}
