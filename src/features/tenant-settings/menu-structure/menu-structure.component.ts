/*
 * Shows the menu as a tree in which entries can be added, edited, moved and deleted. The loaded
 * menu is the one shared state: tree, drop test and changes all read it through entries, and each
 * change writes its result back with set. Colleagues may change the same menu, so an existing
 * entry is fetched again before its dialog opens and again before it is moved or deleted. A move
 * shows before the server has agreed and is put back if it fails. After a successful change the
 * administration's own menu lists are loaded again as well.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import { MenuLists } from '#data/menus/menu-lists';
import { replyText } from '#protocol/reply-text';
import type { MenuStructureNode, MenuStructureOperation } from '#protocol/tenant-settings/paths';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { firstNames } from '#ui/list-page/names-in';
import { injectLatestRow } from '#ui/lists/latest-row';
import { FailedLine } from '#ui/load-failed/failed-line';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { menuNodes } from '../rights-tree/menu-nodes';
import { Tree } from '#ui/tree/tree';
import { TreeDrag, type TreeMove } from '#ui/tree/tree-drag';
import { allNodes, type TreeNode } from '#ui/tree/tree-rows';
import {
  canMove,
  emptyEntry,
  entriesBelow,
  findEntry,
  moveEntry,
  type Place,
  putEntry,
  removeEntry,
} from './menu-changes';
import { MenuEntryDialog } from './menu-entry-dialog';
import { MenuMoveDialog } from './menu-move-dialog';
import { MenuStructureService, refusalOf } from './menu-structure.service';

/** The page that arranges the administration's menu. */
@Component({
  selector: 'app-menu-structure',
  templateUrl: './menu-structure.component.html',
  imports: [
    FailedLine,
    LoadFailed,
    MenuEntryDialog,
    MenuMoveDialog,
    NzIconModule,
    TranslatePipe,
    Tree,
    TreeDrag,
  ],
})
export class MenuStructureComponent extends BaseComponent {
  private readonly menuService = inject(MenuStructureService);
  private readonly menuLists = inject(MenuLists);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly latestRow = injectLatestRow();
  private readonly say = injectSay();
  /**
   * Undefined as long as no tree is rendered, hence the optional call in save.
   */
  private readonly tree = viewChild(Tree);

  protected readonly page = openPage('menustructure', { component: 'menustructureComponent' });
  private readonly DomainID = String(this.page.visitor.domainID);
  protected readonly menu = this.page.load<readonly MenuStructureNode[]>(
    'getmenudata',
    () => this.menuService.getmenu(this.DomainID),
    [],
  );
  /**
   * The rows outlast a failed reload, so the tree stays as it was instead of emptying.
   */
  private readonly lasting = lastingRows<MenuStructureNode>(this.menu);
  protected readonly entries = this.lasting.value;
  protected readonly status = this.lasting.status;
  /**
   * Undefined until the menu is ready, which differs from the empty list of a menu without
   * entries.
   */
  protected readonly nodes = computed(() =>
    this.status() === 'ready' ? menuNodes(this.entries()) : undefined,
  );
  /**
   * The entries of all levels in one flat list, with the state of the loaded rows. The search for
   * an entry's latest version goes through this list, and would miss nested ones in the tree
   * itself.
   */
  private readonly all = {
    ...this.lasting,
    value: computed(() => allNodes(this.nodes() ?? []).map(({ value }) => value)),
  };
  /**
   * What the entry dialog works on; undefined means that none is open. It is a record to be saved,
   * without the entries below it.
   */
  protected readonly edited = signal<MenuStructureOperation | undefined>(undefined);
  protected readonly moving = signal<MenuStructureNode | undefined>(undefined);

  /**
   * No parent means the top level, which has the number 0. Nothing can be dropped while a request
   * runs, as the menu may be replaced at its end.
   */
  protected readonly dropTest = (
    { value }: TreeNode<MenuStructureNode>,
    parent: TreeNode<MenuStructureNode> | undefined,
  ) =>
    this.page.can('edit') &&
    !this.page.busy() &&
    canMove(this.entries(), value, Number(parent?.id ?? 0));

  /** Loads the menu again, since a change may have been saved though no answer came. */
  protected readonly reload = (): void => {
    this.menu.reload();
    void this.menuLists.reloadEntries();
  };

  /**
   * What is saved of an entry, as colleagues have left it; undefined if it is gone, or the folder
   * for a new one.
   */
  protected readonly latest = async (entry: MenuStructureOperation) => {
    const { MenuStructureID, ParentID } = entry;
    // A new entry at the top depends on nothing that could be gone, so it needs no loading.
    if (!MenuStructureID && !ParentID) return entry;
    const stored = await this.loadEntry(MenuStructureID || ParentID);
    // Entry 105 comes back as its stored record. For a new entry below folder 7, the folder is
    // looked up instead, and the entry is returned as it was given.
    return stored && (MenuStructureID ? this.recordOf(stored) : entry);
  };

  constructor() {
    super();
    // Loads the menu again when the user comes back, since a save sends an entry as the menu has
    // it.
    whenBack(() => {
      // An open dialog or a running request holds this off, so that a move which already shows
      // isn't put back halfway.
      if (!this.edited() && !this.moving() && !this.page.busy()) renewShown(this.menu);
    });
  }

  /** Loads the menu anew before an entry is saved; undefined if that is gone. */
  private async loadEntry(id: number): Promise<MenuStructureNode | undefined> {
    // Callers read entries straight after this and rely on finding the fresh menu there. An answer
    // without a list counts as an empty menu, so the entry counts as gone.
    this.menu.set((await ask(this.menuService.getmenu(this.DomainID))) ?? []);
    return findEntry(this.entries(), id);
  }

  /** An entry as the server has it now; undefined if it can't be loaded. */
  private now(entry: MenuStructureNode): Promise<MenuStructureNode | undefined> {
    return this.latestRow(entry, this.page, this.all, 'MenuStructureID');
  }

  protected async add(parent?: MenuStructureNode): Promise<void> {
    // The dialog is checked after the wait, because another may have opened meanwhile. Without a
    // parent nothing is awaited and the dialog opens at once.
    if (parent && (!(await this.now(parent)) || this.edited())) return;
    const ParentID = parent?.MenuStructureID ?? 0;
    // Puts the entry last: with two entries below the parent it gets 3. For a folder the count is
    // taken after it was loaded again.
    const DisplayOrder = entriesBelow(this.entries(), ParentID).length + 1;
    this.edited.set({ ...emptyEntry, DomainID: this.DomainID, ParentID, DisplayOrder });
  }

  protected async edit(old: MenuStructureNode): Promise<void> {
    const entry = await this.now(old);
    if (entry && !this.edited()) this.edited.set(this.recordOf(entry));
  }

  protected async chooseMove(old: MenuStructureNode): Promise<void> {
    // If the entry can't be loaded this sets undefined, so no dialog opens.
    this.moving.set(await this.now(old));
  }

  /** Shows a saved entry. For a new one at the top, the whole menu is loaded again. */
  protected save(saved: MenuStructureOperation): void {
    this.edited.set(undefined);
    // Has to be found out before the entry is put into the menu, since it would be found there
    // afterwards.
    const isNew = !entriesBelow(this.entries(), saved.ParentID).some(
      (entry) => entry.MenuStructureID === saved.MenuStructureID,
    );
    if (isNew && saved.ParentID === 0) this.menu.reload();
    else this.menu.set(putEntry(this.entries(), saved));
    // Opens the folder, as the new row would be hidden in a closed one.
    if (isNew) this.tree()?.open(saved.ParentID);
    void this.menuLists.reloadEntries();
  }

  protected async drop({ node, parent, index }: TreeMove<MenuStructureNode>): Promise<void> {
    const entry = await this.now(node.value);
    if (entry) await this.moveDragObject(entry, { parentID: Number(parent?.id ?? 0), index });
  }

  /** Moves an entry, which shows at once. If that fails, the menu is loaded again. */
  protected async moveDragObject(entry: MenuStructureNode, place: Place): Promise<void> {
    this.moving.set(undefined);
    if (this.page.busy()) return;
    // Kept to be put back if the move fails.
    const before = this.entries();
    this.menu.set(moveEntry(before, entry, place));
    const isMoved = await this.page.run('moveDragObject', async () => {
      // This replaces the provisional order with the server's, so the move has to be worked out a
      // second time below. The target is tested again too, since a colleague may have changed the
      // tree since the drop.
      const latest = await this.loadEntry(entry.MenuStructureID);
      if (!latest || !canMove(this.entries(), latest, place.parentID)) {
        this._base._alertService.error('ROW_GONE');
        return false;
      }
      const moved = moveEntry(this.entries(), latest, place);
      this.menu.set(moved);
      const siblings = entriesBelow(moved, place.parentID);
      // Sends the latest record, so a colleague's new name or description isn't overwritten. Index
      // 1 becomes order 2, and the sequence lists the numbers of all siblings in their new order,
      // such as 105,100,106.
      const request = this.menuService.treeOperation({
        ...this.recordOf(latest),
        ParentID: place.parentID,
        DisplayOrder: place.index + 1,
        ModifySequenceOrder: siblings.map((one) => one.MenuStructureID).join(),
      });
      const refusal = refusalOf(await firstValueFrom(request));
      if (refusal) this._base._alertService.error(refusal);
      // An empty refusal means that the server accepted. False leads to the same way back as a
      // failed request.
      return !refusal;
    });
    if (isMoved) void this.menuLists.reloadEntries();
    else {
      this.menu.set(before);
      this.reload();
    }
  }

  /**
   * Deletes an entry with all below it, once the user has agreed to what is there now. `agreed` are
   * the names that he has read.
   */
  protected async actionperform(old: MenuStructureNode, agreed?: string): Promise<void> {
    this.menu.reload(); // colleagues may have moved entries into it
    const entry = await this.now(old);
    if (!entry) return;
    const below = allNodes(menuNodes(entry.childrens));
    const names = firstNames(below, ({ text }) => `“${text}”`, this.say);
    // On the first call agreed is undefined, so the question is asked even if nothing lies below.
    // After a yes the method calls itself with the names just read and loads again. If they are
    // the same it deletes; if “Banners” has become “Banners” and “Archive”, it asks once more.
    if (names !== agreed) {
      const isSure = await this.dialogs.confirm('DELETE_ENTRY_QUESTION', {
        params: { name: entry.DisplayName, names },
        about: names && 'DELETE_BRANCH',
        button: 'DELETE',
        isDanger: true,
      });
      if (isSure) await this.actionperform(entry, names);
      return;
    }
    const isDeleted = await this.page.run('actionperform', async () => {
      const { MenuStructureID } = entry;
      const request = { DomainID: this.DomainID, MenuStructureID, Action: 'DELETE' } as const;
      const reply = await firstValueFrom(this.menuService.ManageMenuStructure(request));
      // Any other reply counts as a failure, even if the request itself went through. Throwing
      // keeps the entry in the tree and leads to the reload below.
      if (replyText(reply).toUpperCase() !== 'LEARNINGPATHDELETED')
        throw new Error(replyText(reply));
      this.menu.set(removeEntry(this.entries(), entry));
      void this.menuLists.reloadEntries();
      return true;
    });
    if (!isDeleted) this.reload();
  }

  private recordOf(entry: MenuStructureNode): MenuStructureOperation {
    // Leaves out the two fields that describe the entries below, which aren't part of a saved
    // record. The empty entry fills in what the menu doesn't send, and the tenant's number comes
    // last so that nothing overrides it.
    const { childrens, HasChildrens, ...record } = entry;
    return { ...emptyEntry, ...record, DomainID: this.DomainID };
  }
}
