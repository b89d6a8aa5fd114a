import { Component, computed, input, type OnInit, output, signal } from '@angular/core';
import { TickList } from '../tick-list/tick-list';

export interface MultiselectOption {
  /** The fields of an item that hold its label and its value. */
  readonly textField?: string;
  readonly valueField?: string;
  readonly valuePrimitive?: boolean;
  readonly controlName?: string;
}

type Item = Readonly<Record<string, string | number | boolean | null>>;

/** A list of check boxes whose result is one text: the ticked values, joined by ",". */
@Component({
  selector: 'multiselect-control',
  template: `
    <app-tick-list
      [label]="option().controlName ?? ''"
      [items]="items()"
      [shared]="!items().length"
      [value]="ticked()"
      (valueChange)="choose($event)"
    />
  `,
  imports: [TickList],
  host: { class: 'multiple-select-container' }, // tenants' stylesheets measure the list by it
})
export class MultiselectControlComponent implements OnInit {
  readonly option = input.required<MultiselectOption>();
  readonly checkedKeys = input('');
  readonly selectValues = output<string>();

  private readonly dataBind = signal<readonly Item[]>([]);
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  protected readonly items = computed(() => {
    const { textField = '', valueField = '' } = this.option();
    return this.dataBind().map((item) => ({
      id: String(item[valueField] ?? ''),
      text: String(item[textField] ?? ''),
    }));
  });

  ngOnInit(): void {
    if (!this.checkedKeys()) return;
    this.ticked.set(new Set(this.checkedKeys().split(',')));
    this.selectValues.emit(this.checkedKeys());
  }

  initialize(items: readonly Item[] | null | undefined): void {
    if (items?.length) this.dataBind.set(items);
  }

  /**
   * Joins the ticked values in the order of the list, whatever a search hides; what it no longer
   * offers comes last.
   */
  protected choose(ticked: ReadonlySet<string>): void {
    this.ticked.set(ticked);
    const offered = this.items().map(({ id }) => id);
    const ids = new Set([...offered, ...ticked]);
    this.selectValues.emit([...ids].filter((id) => ticked.has(id)).join());
  }
}
