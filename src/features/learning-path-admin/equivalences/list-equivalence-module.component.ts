/*
 * Lists the modules that have equivalents, and leads from there to the form or to a dialog. Loaded
 * rows get a key and a list of equivalents that is never null, which the columns and the dialog
 * rely on. Opening a row leaves its pairs in the common service before the page changes, and the
 * form takes them from there. The dialog shows as long as a signal holds a row.
 */
import { Component, inject, signal } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import {
  type EquivalenceListRow,
  type EquivalentModule,
} from '#protocol/learning-path-admin/equivalences';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { flagNames } from '#ui/equivalence-approach/equivalence-rows';
import { ListPage } from '#ui/list-page/list-page';
import { kindOf } from '#ui/module-picker/module-kinds';
import { handedOver, wordOf } from './equivalence-pairs';
import { EquivalenceService } from './equivalence.service';
import { EquivalentsDialog } from './equivalents-dialog';

/** A row with a key of its own, since modules of different kinds may have the same id. */
interface ListedEquivalence extends EquivalenceListRow {
  /**
   * Made of code and id, such as "Elearn 101" beside "Assessment 101".
   */
  readonly key: string;
  /**
   * Narrower than in the row from the server: the load puts an empty list where there is none, so
   * that counting needs no check.
   */
  readonly equivalentModule: readonly EquivalentModule[];
}

/** The list of modules that have equivalents. */
@Component({
  selector: 'app-admin-listequivalencemodule',
  template: `
    <app-list-page
      title="EQUIVALENCES"
      about="EQUIVALENCES_ABOUT"
      emptyTitle="NO_EQUIVALENCES"
      add="NEW_EQUIVALENCE"
      rowKey="key"
      exportedBy="moduleID"
      [addPage]="['equivalence']"
      [columns]="columns"
      [commands]="commands"
      [page]="page"
      [rows]="equivalenceListData"
      (opened)="getModifyData($event)"
    />
    @if (shown(); as row) {
      <app-equivalents-dialog
        [name]="row.moduleName"
        [equivalents]="row.equivalentModule"
        (closed)="shown.set(undefined)"
      />
    }
  `,
  imports: [EquivalentsDialog, ListPage],
})
export class ListEquivalenceModuleComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(EquivalenceService);

  protected readonly page = openPage('equivalencemodule', {
    component: 'listequivalencemodule.component',
  });
  /**
   * Has to follow the page field, from which it reads, since fields are set in order.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly equivalenceListData = this.page.load(
    'getEquivalenceList()',
    () =>
      this.service.equivalenceList({ equivalence: { domainId: this.domainID } }).pipe(
        map((rows) =>
          (rows ?? []).map((row): ListedEquivalence => ({
            ...row,
            equivalentModule: row.equivalentModule ?? [],
            key: `${row.moduleCode} ${row.moduleID}`,
          })),
        ),
      ),
    [],
  );
  protected readonly columns: readonly GridColumn<ListedEquivalence>[] = [
    { field: 'moduleName', title: 'NAME', opens: true },
    {
      field: 'moduleCode',
      title: 'MODULE_KIND',
      // A code of no known kind shows as the code itself, not as an empty cell.
      text: ({ moduleCode }) => this.say(kindOf(moduleCode)?.title ?? moduleCode),
    },
    {
      field: 'equivalenceapproch',
      title: 'EQUIVALENCE_DIRECTION',
      // The row holds a code, while the translation goes by the word; a code without a word is
      // passed on as it is.
      text: ({ equivalenceapproch }) => this.say(wordOf(equivalenceapproch)),
    },
    {
      field: 'equivalentModule',
      title: 'EQUIVALENTS',
      // Gives the grid a number instead of the list, such as 3 for three equivalents.
      value: ({ equivalentModule }) => equivalentModule.length,
    },
    {
      field: 'equivalentToElearn',
      title: 'COUNTS_FOR',
      isSpare: true,
      // Names the flags that are on, separated by commas; with none on, the cell stays empty.
      text: (row) =>
        flagNames
          .filter((flag) => isOn(row[flag]))
          .map((flag) => this.say(`COUNTS_${flag}`))
          .join(', '),
    },
  ];
  /**
   * The action uses a signal that is declared further down. This works because it runs on a click,
   * when the fields have long been set.
   */
  protected readonly commands: readonly RowCommand<ListedEquivalence>[] = [
    { title: 'SHOW_EQUIVALENTS', icon: 'eye', right: 'view', act: (row) => this.shown.set(row) },
  ];
  /** The module whose equivalents show in the dialog. */
  protected readonly shown = signal<ListedEquivalence | undefined>(undefined);

  protected getModifyData(row?: ListedEquivalence): void {
    if (!row) return; // a new one begins on the page that `addPage` names
    // Must be set before the navigation, since the form reads and empties it while it is being
    // created. It carries the word for the direction, which the form turns back into a code.
    this._base._commonService.iequivalence = { equivalence: handedOver(this.domainID, row) };
    void this._base._navigation.navigate(['equivalence']);
  }
}
