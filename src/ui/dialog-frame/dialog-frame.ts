import { CDK_CONNECTED_OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  viewChild,
} from '@angular/core';
import { type FieldTree, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { Entered, untaken } from '#core/leaving';
import { pageSide } from '#core/page-address';
import { showFirstFault } from '../form-row/first-fault';
import { Lock } from '../form-row/lock';
import { OpenDialog } from './open-dialog';

/**
 * A dialog with content: what stands inside, its title above and its buttons below. It is open as
 * long as it exists, so the page shows it by `@if` and takes it away when it is `closed`. It asks
 * before somebody loses what he has entered.
 */
@Component({
  selector: 'app-dialog-frame',
  templateUrl: './dialog-frame.html',
  imports: [Lock, OpenDialog, TranslatePipe],
  // The lists of drop-downs and pickers would else lie behind the dialog.
  providers: [
    { provide: CDK_CONNECTED_OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: 'inline' } },
  ],
  host: {
    '[attr.title]': 'null',
    '[class.admin-global-popup]': 'isAdmin', // for tenants' stylesheets
  },
})
export class DialogFrame {
  protected readonly isAdmin = pageSide() === 'admin';
  private readonly alerts = inject(AlertService);
  private readonly injector = inject(Injector);
  /** True after a press of the main button until `busy` can change: a second press does nothing. */
  private isPressed = false;

  readonly title = input.required<string>();
  /** Values in the title. */
  readonly params = input<Readonly<Record<string, unknown>>>();
  /** The main button, which Enter presses too; without it one can only close the dialog. */
  readonly button = input('');
  /** Whether the main button can be pressed. */
  readonly isReady = input(true);
  /** While something is sent, the dialog stays. */
  readonly busy = input(false);
  /**
   * A fault to show in the dialog. Errors at the top of the page needn't be given: the dialog
   * covers them, and repeats them by itself.
   */
  readonly fault = input('');
  protected readonly told = this.alerts.failedSince();
  /** What the main button submits. */
  readonly form = input<FieldTree<unknown>>();
  /**
   * The input that would be lost if the dialog closed. Unless given, it is that of the form, or
   * without one of all controls.
   */
  readonly holds = input<unknown>();
  /** The main button was pressed, and there is no form. */
  readonly acted = output();
  readonly closed = output();

  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly entered = new Entered(() => {
    const form = this.form();
    const held = this.holds() ?? form?.().value() ?? this.inControls();
    return this.button() && [held, form && untaken(form)];
  });

  protected async leave(): Promise<void> {
    if (!this.busy() && (await this.entered.mayLeave())) this.dialog().nativeElement.close();
  }

  protected hold(event: Event): void {
    if (!this.mustStay()) return;
    event.preventDefault();
    void this.leave();
  }

  /**
   * Called when the browser has closed the dialog, which it does at a second press of Escape. If
   * input would be lost, the dialog opens again and asks.
   */
  protected end(): void {
    if (this.mustStay()) {
      this.dialog().nativeElement.showModal();
      void this.leave();
    } else this.closed.emit();
  }

  private mustStay(): boolean {
    return this.busy() || this.entered.isUnsaved();
  }

  private inControls(): unknown {
    const all = 'input:not([type=search]), select, textarea';
    const controls = this.dialog().nativeElement.querySelectorAll<HTMLInputElement>(all);
    return [...controls].map(({ checked, value }) => [checked, value]);
  }

  protected async act(): Promise<void> {
    const form = this.form();
    if (this.isPressed || this.busy() || !this.isReady()) return;
    this.isPressed = true;
    if (this.told()) this.alerts.clear(); // what the last try has said
    afterNextRender(() => (this.isPressed = false), { injector: this.injector });
    if (!form) this.acted.emit();
    else if (!(await this.entered.send(() => submit(form)))) showFirstFault(form);
  }
}
