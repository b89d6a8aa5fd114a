import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  contentChildren,
  ElementRef,
  inject,
  input,
} from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { pageSide } from '#core/page-address';
import { calmFault } from './while-typing';

/**
 * A control of a form with its label above and, once it was touched, what is wrong below. It wears
 * ng-zorro's classes, since ng-zorro's own form row brings overlays along, which the first page
 * does without.
 */
@Component({
  selector: 'app-form-row',
  template: `
    <div class="ant-form-item-label">
      <label [for]="for()" [id]="for() + '-label'" [class.ant-form-item-required]="isNeeded()">
        {{ asWritten() ? label() : (label() | translate) }}
      </label>
    </div>
    <div class="ant-form-item-control">
      <ng-content />
      <div class="ant-form-item-explain" aria-live="polite" [id]="for() + '-fault'">
        @if (wrong(); as message) {
          <div class="ant-form-item-explain-error validationError">{{ message | translate }}</div>
        }
      </div>
    </div>
  `,
  imports: [TranslatePipe],
  host: {
    class: 'ant-form-item',
    '[class.ant-form-item-has-error]': 'wrong()',
    '[class.input-container]': 'isAdmin', // for tenants' stylesheets
  },
})
export class FormRow {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly isAdmin = pageSide() === 'admin';

  readonly label = input.required<string>();
  /** Whether the label shows as it is, since it isn't a text key. */
  readonly asWritten = input(false, { transform: booleanAttribute });
  readonly for = input.required<string>();
  /** The field whose faults the row shows; unless given, those of the controls in it. */
  readonly field = input<FieldTree<unknown>>();
  /** A fault that the page itself has found, and no field knows. */
  readonly fault = input('');
  /** Marks the label as required where no field says so. */
  readonly needed = input(false, { transform: booleanAttribute });

  protected readonly isNeeded = computed(() => this.needed() || this.field()?.().required());
  private readonly controls = contentChildren(FormField, { descendants: true });
  private readonly fieldFault = calmFault(() => {
    const field = this.field();
    const states = field ? [field()] : this.controls().map((control) => control.state());
    const faulty = states.find((state) => state.touched() && state.errors().length);
    return faulty?.errors()[0]?.message ?? '';
  });
  protected readonly wrong = computed(() => this.fault() || this.fieldFault());

  constructor() {
    // Links the fault to its control, so that screen readers read it there.
    afterRenderEffect({
      write: () => {
        const control = this.host.querySelector(`#${CSS.escape(this.for())}`);
        const hint = this.host.ownerDocument.getElementById(`${this.for()}-hint`);
        const about = [...(hint ? [hint.id] : []), `${this.for()}-fault`];
        control?.setAttribute('aria-describedby', about.join(' '));
        control?.setAttribute('aria-invalid', String(this.wrong() !== ''));
        const canSay = control?.matches('input, select, textarea, [role=combobox]');
        if (canSay && this.isNeeded()) control?.setAttribute('aria-required', 'true');
        else control?.removeAttribute('aria-required');
      },
    });
  }
}
