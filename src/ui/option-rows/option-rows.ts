import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  contentChild,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  TemplateRef,
  ViewEncapsulation,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { CalmFault } from '../form-row/while-typing';

export interface OptionRow {
  /** What tells it from the others; a row that is added here gets a text of its own. */
  readonly key: number | string;
  readonly text: string;
}

/** What has happened to a row, by its place. */
export interface RowChange {
  readonly type: 'added' | 'changed' | 'removed';
  readonly at: number;
}

/**
 * A list of short texts, such as the answers to a question. A template inside holds what else a row
 * has, with the row in `let-row` and its place in `let-at="at"`. Enter adds a row below.
 */
@Component({
  selector: 'app-option-rows',
  templateUrl: './option-rows.html',
  styleUrl: './option-rows.css',
  imports: [CalmFault, NgTemplateOutlet, NzIconModule, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null', '(focusout)': 'touch.emit()' }, // the id stands at the list
})
export class OptionRows<Row extends OptionRow> implements FormValueControl<readonly Row[]> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly id = input.required<string>();
  /** What one row is, such as "Option". */
  readonly label = input.required<string>();
  /** What else a new row holds. */
  readonly blank = input.required<Omit<Row, keyof OptionRow>>();
  /** The number of rows that have to stay. */
  readonly least = input(1);
  /** What is wrong with each row, by its place. */
  readonly faults = input<readonly (string | undefined)[]>([]);
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly value = model.required<readonly Row[]>();
  readonly touch = output();
  /** Tells what has happened to a row, after the new value. */
  readonly rowChange = output<RowChange>();

  protected readonly more = contentChild(TemplateRef);
  private added = 0;

  focus(): void {
    this.goTo(Math.max(0, this.faults().findIndex(Boolean)));
  }

  protected write(at: number, text: string): void {
    this.value.update((rows) => rows.map((row, i) => (i === at ? { ...row, text } : row)));
    this.rowChange.emit({ type: 'changed', at });
  }

  protected add(at: number, event?: Event): void {
    event?.preventDefault(); // the form isn't sent
    const row = { ...this.blank(), key: `new-${++this.added}`, text: '' } as Row;
    this.value.update((rows) => rows.toSpliced(at, 0, row));
    this.rowChange.emit({ type: 'added', at });
    this.goTo(at);
  }

  protected remove(at: number): void {
    this.value.update((rows) => rows.toSpliced(at, 1));
    this.rowChange.emit({ type: 'removed', at });
    this.goTo(Math.min(at, this.value().length - 1));
  }

  private goTo(at: number): void {
    const go = () => this.host.querySelectorAll<HTMLElement>('.text')[at]?.focus();
    afterNextRender({ write: go }, { injector: this.injector });
  }
}
