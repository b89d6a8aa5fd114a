import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { MenuStructureNode } from '#protocol/tenants/paths';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { allNodes } from '#ui/tree/tree-rows';
import { menuNodes } from '#ui/rights-tree/menu-nodes';
import { canMove, entriesBelow, type Place } from './menu-changes';

/** Moves an entry without dragging: by its new folder, and by the one that it is to follow. */
@Component({
  selector: 'app-menu-move-dialog',
  template: `
    <app-dialog-frame
      title="MOVE_ENTRY"
      button="MOVE"
      [params]="{ name: entry().DisplayName }"
      (acted)="moved.emit({ parentID: parentID(), index: index() })"
      (closed)="closed.emit()"
    >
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
    </app-dialog-frame>
  `,
  imports: [DialogFrame, TranslatePipe],
})
export class MenuMoveDialog {
  readonly menu = input.required<readonly MenuStructureNode[]>();
  readonly entry = input.required<MenuStructureNode>();
  readonly moved = output<Place>();
  readonly closed = output();

  protected readonly folders = computed(() =>
    allNodes(menuNodes(this.menu())).filter(({ id }) =>
      canMove(this.menu(), this.entry(), Number(id)),
    ),
  );
  protected readonly parentID = linkedSignal(() => this.entry().ParentID);
  protected readonly siblings = computed(() =>
    entriesBelow(this.menu(), this.parentID()).filter((one) => one !== this.entry()),
  );
  /** Where it stands now, or the last place in another folder. */
  protected readonly index = linkedSignal(() => {
    const at = entriesBelow(this.menu(), this.parentID()).findIndex((one) => one === this.entry());
    return at < 0 ? this.siblings().length : at;
  });
}
