import { Component, computed, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { NativeDateAdapter, NzDateAdapter } from 'ng-zorro-antd/core/time';
import { NzDatePickerModule } from 'ng-zorro-antd/date-picker';
import { NzInputModule } from 'ng-zorro-antd/input';
import { of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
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

/** Sample data in the controls of the administration. */
@Component({
  selector: 'app-globaladmin',
  templateUrl: './global-admin.html',
  imports: [AdminGrid, FormsModule, NzDatePickerModule, NzInputModule, TranslatePipe, Tree],
  providers: [{ provide: NzDateAdapter, useClass: NativeDateAdapter }],
})
export class GlobalAdmin extends BaseComponent {
  protected readonly page = openPage('globaladmin');
  protected readonly items = Array.from({ length: 10 }, (_, i) => `item ${i + 1}`);
  protected readonly time = signal(new Date(2000, 2, 10, 10, 30));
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
    const words = this.typed().toLowerCase();
    return sizes.filter(({ text }) => text.toLowerCase().includes(words));
  });

  protected handleFilter(text: string): void {
    this.typed.set(text);
  }
}
