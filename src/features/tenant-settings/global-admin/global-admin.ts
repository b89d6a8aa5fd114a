import { Component, computed, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { searched } from '#core/searched';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { DayField } from '#ui/day-field/day-field';
import { FormRow } from '#ui/form-row/form-row';
import { Tree } from '#ui/tree/tree';
import { treeOf } from '#ui/tree/tree-rows';

interface Group {
  readonly text: string;
  readonly items?: readonly Group[];
}

const groups: readonly Group[] = [
  {
    text: 'Furniture',
    items: [{ text: 'Tables & Chairs' }, { text: 'Sofas' }, { text: 'Occasional Furniture' }],
  },
  {
    text: 'Decor',
    items: [{ text: 'Bed Linen' }, { text: 'Curtains & Blinds' }, { text: 'Carpets' }],
  },
];
const sizes = [
  { text: 'Small', value: 1 },
  { text: 'Medium', value: 2 },
  { text: 'Large', value: 3 },
];

/** A page with the administration's controls and invented data. */
@Component({
  selector: 'app-globaladmin',
  templateUrl: './global-admin.html',
  imports: [AdminGrid, DayField, FormField, FormRow, TranslatePipe, Tree],
})
export class GlobalAdmin extends BaseComponent {
  protected readonly page = openPage('globaladmin');
  protected readonly items = Array.from({ length: 10 }, (_, i) => `item ${i + 1}`);
  protected readonly form = form(signal({ day: '2000-03-10', time: '10:30' }));
  protected readonly groups = treeOf(groups, ({ text, items = [] }) => ({
    id: text,
    text,
    children: items,
  }));
  protected readonly rows = this.page.load('rows', () => of(sizes), []);
  protected readonly columns: readonly GridColumn<(typeof sizes)[number]>[] = [
    { field: 'text', title: 'SAMPLE_SIZE' },
    { field: 'value', title: 'SAMPLE_NUMBER' },
  ];

  private readonly typed = signal('');
  protected readonly sizes = computed(() => {
    const isFound = searched(this.typed());
    return sizes.filter(({ text }) => isFound(text));
  });

  protected handleFilter(text: string): void {
    this.typed.set(text);
  }
}
