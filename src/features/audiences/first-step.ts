import { Component, computed, inject, input, model } from '@angular/core';
import { type FieldTree, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { askBeforeLoss, untaken } from '#core/leaving';
import { FormHost } from '#ui/edit-form/form-host';
import { showFirstFault } from '#ui/form-row/first-fault';

/**
 * The first part of a form in two steps, with a name that is saved first, since everything else
 * needs the code that the server then gives. The fields stand inside.
 */
@Component({
  selector: 'app-first-step',
  template: `
    <div class="page-head global_header">
      <h1 class="adminglobal_page_header">{{ title() | translate }}</h1>
      <button
        class="ant-btn bordered_btn"
        type="button"
        [disabled]="page().busy()"
        (click)="list.giveUp()"
      >
        {{ 'SWITCHTOLIST' | translate }}
      </button>
    </div>
    <form class="ant-form ant-form-vertical" novalidate (submit)="$event.preventDefault(); send()">
      <section class="form-section">
        <header>
          <h2>{{ heading() | translate }}</h2>
          @if (about()) {
            <p>{{ about() | translate }}</p>
          }
        </header>
        <div class="fields" [attr.inert]="page().busy() ? '' : null">
          <ng-content />
          @if (page().can('edit')) {
            <div class="whole">
              <button
                class="ant-btn"
                [class.ant-btn-primary]="!code()"
                [disabled]="page().busy() || (code() !== '' && !isOpen())"
              >
                {{ button() | translate }}
              </button>
              @if (code() && isOpen()) {
                <button
                  class="ant-btn ant-btn-text"
                  type="button"
                  (click)="form()().reset(saved())"
                >
                  {{ 'TAKE_BACK' | translate }}
                </button>
              }
            </div>
          }
        </div>
      </section>
    </form>
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
})
export class FirstStep<Values extends object> {
  private readonly alerts = inject(AlertService);
  protected readonly list = inject(FormHost);

  constructor() {
    askBeforeLoss(() => this.page().can('edit') && this.isOpen());
  }

  readonly title = input.required<string>();
  readonly heading = input.required<string>();
  readonly about = input('');
  readonly button = input('SAVE_AUDIENCE_NAME');
  readonly form = input.required<FieldTree<unknown>>();
  /** The code; "" until the name is saved. */
  readonly code = input.required<string>();
  /** The values that were last saved. */
  readonly saved = model.required<Values>();
  /** Asks for the values as colleagues have left them; undefined if they have deleted the entry. */
  readonly latest = input.required<() => Promise<Values | undefined>>();
  /** Saves the form over the latest values, and resolves with whether the server has stored it. */
  readonly save = input.required<(latest: Values) => Promise<boolean>>();
  /** What a failure of the save is logged under. */
  readonly operation = input.required<string>();

  protected readonly page = computed(() => this.list.page());
  protected readonly isOpen = computed(() => {
    const [now, saved] = [this.form()().value(), this.saved()].map((one) => JSON.stringify(one));
    return now !== saved || untaken(this.form()).length > 0;
  });

  /**
   * Called before the second step is saved: saves what has changed here, or shows what colleagues
   * have changed. Resolves with whether the entry is there and saved.
   */
  readonly saveOpen = async (): Promise<boolean> => {
    if (this.isOpen()) return this.send();
    return this.overLatest((latest) => {
      this.saved.set(latest);
      return Promise.resolve(true);
    });
  };

  protected async send(): Promise<boolean> {
    const form = this.form();
    let isSaved = false;
    this.alerts.clear(); // clears the message about the last try
    const action = async () => {
      isSaved = await this.overLatest(this.save());
    };
    if (!(await submit(form, { action }))) showFirstFault(form);
    return isSaved;
  }

  private async overLatest(act: (latest: Values) => Promise<boolean>): Promise<boolean> {
    const action = async () => {
      const latest = this.code() ? await this.latest()() : this.saved();
      if (latest) return act(latest);
      this.alerts.error('ROW_GONE');
      return false;
    };
    const adding = !this.code() && this;
    return (await this.page().run(this.operation(), action, { adding })) === true;
  }
}
