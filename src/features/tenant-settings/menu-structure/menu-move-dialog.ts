import {
  Component,
  computed,
  type ElementRef,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import type { MenuStructureNode } from '#protocol/tenants/paths';
import { allNodes } from '#ui/tree/tree-rows';
import { menuNodes } from '#ui/rights-tree/menu-nodes';
import { canMove, entriesBelow, type Place } from './menu-changes';

/** Moves an entry without dragging: by its new folder, and by the one that it is to follow. */
@Component({
  selector: 'app-menu-move-dialog',
  template: `
    <dialog #dialog aria-labelledby="move-title">
      <h2 id="move-title">{{ 'MOVE_ENTRY' | translate: { name: entry()?.DisplayName } }}</h2>
      <label for="move-folder">{{ 'MOVE_INTO' | translate }}</label>
      <select
        #folder
        id="move-folder"
        class="ant-input"
        [value]="parentID()"
        (change)="parentID.set(+folder.value)"
      >
        <option value="0" [selected]="parentID() === 0">{{ 'MENU_TOP' | translate }}</option>
        @for (node of folders(); track node.id) {
          <option [value]="node.id" [selected]="parentID() === node.id">{{ node.text }}</option>
        }
      </select>
      <label for="move-place">{{ 'MOVE_AFTER' | translate }}</label>
      <select #place id="move-place" class="ant-input" (change)="index.set(+place.value)">
        <option value="0" [selected]="index() === 0">{{ 'MOVE_FIRST' | translate }}</option>
        @for (sibling of siblings(); track sibling.MenuStructureID) {
          <option [value]="$index + 1" [selected]="index() === $index + 1">
            {{ sibling.DisplayName }}
          </option>
        }
      </select>
      <footer>
        <button nz-button type="button" (click)="dialog.close()">{{ 'CANCEL' | translate }}</button>
        <button nz-button nzType="primary" type="button" (click)="dialog.close(); move()">
          {{ 'MOVE' | translate }}
        </button>
      </footer>
    </dialog>
  `,
  imports: [NzButtonModule, TranslatePipe],
})
export class MenuMoveDialog {
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  readonly menu = input.required<readonly MenuStructureNode[]>();
  readonly moved = output<{ readonly entry: MenuStructureNode; readonly place: Place }>();

  protected readonly entry = signal<MenuStructureNode | undefined>(undefined);
  protected readonly folders = computed(() => {
    const entry = this.entry();
    const nodes = allNodes(menuNodes(this.menu()));
    return entry ? nodes.filter(({ id }) => canMove(this.menu(), entry, Number(id))) : [];
  });
  protected readonly parentID = linkedSignal(() => this.entry()?.ParentID ?? 0);
  protected readonly siblings = computed(() =>
    entriesBelow(this.menu(), this.parentID()).filter((one) => one !== this.entry()),
  );
  /** Where it stands now, or the last place in another folder. */
  protected readonly index = linkedSignal(() => {
    const at = entriesBelow(this.menu(), this.parentID()).findIndex((one) => one === this.entry());
    return at < 0 ? this.siblings().length : at;
  });

  open(entry: MenuStructureNode): void {
    this.entry.set(entry);
    this.dialog().nativeElement.showModal();
  }

  protected move(): void {
    const entry = this.entry();
    const place = { parentID: this.parentID(), index: this.index() };
    if (entry) this.moved.emit({ entry, place });
  }
}
