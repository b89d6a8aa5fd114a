import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { PickTree } from '#ui/pick-tree/pick-tree';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import { allNodes } from '#ui/tree/tree-rows';
import { menuNodes } from '../rights-tree/menu-nodes';
import { canMove, entriesBelow, type Place } from './menu-changes';

/**
 * The dialog that moves an entry, for users who don't drag: one chooses the folder, and the entry
 * before it.
 */
@Component({
  selector: 'app-menu-move-dialog',
  template: `
    <app-dialog-frame
      title="MOVE_ENTRY"
      button="MOVE"
      [params]="{ name: entry().DisplayName }"
      [isReady]="folder().size > 0"
      (acted)="moved.emit({ parentID: parentID(), index: index() })"
      (closed)="closed.emit()"
    >
      <p>{{ 'MOVE_INTO' | translate }}</p>
      <app-pick-tree single label="MOVE_INTO" [rows]="folders()" [(value)]="folder" />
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
  imports: [DialogFrame, PickTree, TranslatePipe],
})
export class MenuMoveDialog {
  private readonly say = injectSay();

  readonly menu = input.required<readonly MenuStructureNode[]>();
  readonly entry = input.required<MenuStructureNode>();
  readonly moved = output<Place>();
  readonly closed = output();

  protected readonly folders = computed((): PickRow[] => [
    { id: 0, text: this.say('MENU_TOP') },
    ...allNodes(menuNodes(this.menu()))
      .filter(({ id }) => canMove(this.menu(), this.entry(), Number(id)))
      .map(({ id, text, value }) => ({ id, text, parent: value.ParentID })),
  ]);
  protected readonly folder = linkedSignal<ReadonlySet<string>>(
    () => new Set([String(this.entry().ParentID)]),
  );
  protected readonly parentID = computed(() => Number([...this.folder()][0] ?? -1));
  protected readonly siblings = computed(() =>
    entriesBelow(this.menu(), this.parentID()).filter((one) => one !== this.entry()),
  );
  /** The chosen place: at first the present one, in another folder the last. */
  protected readonly index = linkedSignal(() => {
    const at = entriesBelow(this.menu(), this.parentID()).findIndex((one) => one === this.entry());
    return at < 0 ? this.siblings().length : at;
  });
}
