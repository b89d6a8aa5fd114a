/*
 * Edits a list of text rows that belongs to the parent: typing, adding and removing each set a new
 * array on the `rows` model, which passes it on. The columns come from `fields`, whose names are
 * keys of a row. The one button that adds sits in the first row, so the parent has to supply at
 * least one. That row can't be removed here, so the list doesn't become empty.
 */
import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  model,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormRow } from '#ui/form-row/form-row';

/**
 * Rows for people or companies. The first one's button adds a row, those of the others remove
 * theirs.
 */
@Component({
  selector: 'app-entry-rows',
  template: `
    @for (row of rows(); track $index; let at = $index) {
      <fieldset [style.--fields]="fields().length">
        <legend class="unseen">{{ name() | translate }} {{ at + 1 }}</legend>
        @for (field of fields(); track field.name) {
          @let id = field.name + '-' + at;
          <app-form-row [for]="id" [label]="field.label">
            <input
              #text
              class="ant-input"
              [id]="id"
              [value]="row[field.name]"
              (input)="put(at, field.name, text.value)"
            />
          </app-form-row>
        }
        <button type="button" class="ant-btn" (click)="pushInForm(at)">
          {{ (at ? 'REMOVE' : 'ADD') | translate }}
          <span class="unseen">{{ name() | translate }} {{ at ? at + 1 : '' }}</span>
        </button>
      </fieldset>
    }
  `,
  styles: `
    @layer page {
      fieldset {
        display: grid;
        grid-template-columns: repeat(var(--fields), minmax(0, 1fr)) 96px;
        gap: var(--s3);
        align-items: end;
        max-width: 960px;
        margin-bottom: var(--s2);
      }
      @media (max-width: 767px) {
        fieldset {
          grid-template-columns: minmax(0, 1fr);
          gap: var(--s2);
          margin-bottom: var(--s4);
        }
        button {
          justify-self: start;
        }
      }
    }
  `,
  imports: [FormRow, TranslatePipe],
})
export class EntryRows<Row extends Readonly<Record<keyof Row, string>>> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** The text key for what a row stands for. */
  readonly name = input.required<string>();
  /**
   * A field's name and the row's index make up the input's id: "name" in the second row becomes
   * "name-1". Two lists on one page therefore need different field names, or their labels would
   * point to the same id.
   */
  readonly fields =
    input.required<readonly { readonly name: keyof Row & string; readonly label: string }[]>();
  /**
   * Appended as it is, without a copy. Several rows may share this object, because `put` replaces
   * a row instead of changing it.
   */
  readonly blank = input.required<Row>();
  readonly rows = model.required<readonly Row[]>();

  protected put(at: number, field: keyof Row, text: string): void {
    // Just the edited row becomes a new object. The template tracks rows by index, so the input
    // stays in place and keeps the focus while its row is replaced.
    this.rows.update((rows) => rows.map((row, i) => (i === at ? { ...row, [field]: text } : row)));
  }

  protected pushInForm(at: number): void {
    // Index 0 means adding. Of rows A, B and C, pressing at 1 leaves A and C and focuses index 0;
    // pressing at 0 appends a blank row and focuses index 3.
    this.rows.update((rows) => (at ? rows.toSpliced(at, 1) : [...rows, this.blank()]));
    // The focus goes to the new row, or to the one above a removed row.
    const next = at ? at - 1 : this.rows().length - 1;
    const focus = () =>
      this.host.querySelectorAll('fieldset')[next]?.querySelector('input')?.focus();
    // A new row has no element until the next rendering, so the focus has to wait. The injector is
    // passed because a click handler runs outside an injection context.
    afterNextRender(focus, { injector: this.injector });
  }
}
