/*
 * Lists the checklist groups of the visitor's domain, from where they can be opened, added,
 * switched on or off and deleted. The class mostly describes the list: the shared list page draws
 * the columns and calls back through `commands` and `actions`. The requests that change a group
 * share one envelope. After a switch the row is replaced in the loaded list, without asking for
 * the list again.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  type ChecklistGroup,
  newChecklistGroup,
  workflowEnvelope,
} from '#protocol/product-requests/administration';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { ChecklistGroupService } from './checklist-group.service';

/** The tenant's checklist groups. */
@Component({
  selector: 'app-managechecklistgroup',
  template: `
    <app-list-page
      title="CHECKLIST_GROUPS"
      about="CHECKLIST_GROUPS_TEXT"
      emptyTitle="NO_CHECKLIST_GROUPS"
      emptyText="NO_CHECKLIST_GROUPS_TEXT"
      add="NEW_CHECKLIST_GROUP"
      rowKey="CheckListGroupCode"
      exportedBy="CheckListGroupSequence"
      [actions]="actions"
      [addPage]="['addmodifychecklistgroup', '0']"
      [columns]="columns"
      [commands]="commands"
      [hasTicks]="false"
      [page]="page"
      [rows]="groups"
    />
  `,
  imports: [ListPage],
})
export class ManageChecklistGroupComponent extends BaseComponent {
  private readonly service = inject(ChecklistGroupService);
  private readonly say = injectSay();

  protected readonly page = openPage('ManagecheckistgroupComponent', {
    component: 'ManageChecklistGroupModule',
    menuRights: false,
  });
  /**
   * No code is passed, so all groups are asked for. A null reply, or one without a list, shows as
   * an empty list.
   */
  protected readonly groups = this.page.load(
    'getChecklistGroupList',
    () =>
      this.service
        .getChecklistGroupDetails(this.page.visitor.domainID)
        .pipe(map((reply) => reply?.objChecklistGroup ?? [])),
    [],
  );
  protected readonly columns: readonly GridColumn<ChecklistGroup>[] = [
    {
      field: 'CheckListGroupName',
      title: 'NAME',
      // The form page decrypts this part of the address, so the plain code must not be put here.
      opens: ({ CheckListGroupCode }) => [
        'addmodifychecklistgroup',
        this._base._encryptedStorage.addressId(CheckListGroupCode),
      ],
    },
    {
      field: 'CheckListGroupSequence',
      title: 'PLACE_IN_GATEWAY',
      // Gives a number because as text "10" would sort before "9".
      value: ({ CheckListGroupSequence }) => numberOf(CheckListGroupSequence),
    },
    {
      field: 'IsActive',
      title: 'STATUS',
      // Uses the same test as the commands, so the text and the command on offer can't contradict
      // each other.
      text: (group) => this.say(isActive(group) ? 'ACTIVE' : 'INACTIVE'),
    },
  ];
  /**
   * The two `isFor` tests are exact opposites, so a group never qualifies for both commands.
   */
  protected readonly commands: readonly RowCommand<ChecklistGroup>[] = [
    {
      title: 'ACTIVATE',
      icon: 'play-circle',
      isFor: (group) => !isActive(group),
      act: (group) => this.activatedeactivatechecklistgroup(group, true),
    },
    {
      title: 'DEACTIVATE',
      icon: 'pause-circle',
      isFor: isActive,
      act: (group) => this.activatedeactivatechecklistgroup(group, false),
    },
  ];
  protected readonly actions: ListActions<ChecklistGroup> = {
    name: 'deleteChecklistGroup',
    offered: [
      { flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_CHECKLIST_GROUP' },
    ],
    // The request has room for one group, so the first of the list is taken. The template turns
    // ticks off, which fits this.
    send: ([group = newChecklistGroup]) => this.service.deleteChecklistGroup(this.envelope(group)),
    replies: { '*': { type: 'success', text: '' } },
  };

  /**
   * Shared by deleting and switching, so both name the visitor in the same way.
   */
  private envelope(objChecklistGroup: ChecklistGroup) {
    return workflowEnvelope(this.page.visitor, { objChecklistGroup }, { isTest: false });
  }

  /** Activates or deactivates a group. Its row changes once the server has stored that. */
  private activatedeactivatechecklistgroup(group: ChecklistGroup, IsActive: boolean) {
    return this.page.run('activatedeactivatechecklistgroup', async () => {
      const { CheckListGroupCode } = group;
      // Apart from the code and the new state, this record holds the values of a new group. It
      // suits the request for switching but must not be sent as a save, which carries the name and
      // place too.
      const switched = { ...newChecklistGroup, CheckListGroupCode, IsActive };
      await whenDone(this.service.activateDeactivateChecklistGroup(this.envelope(switched)));
      // Read after the request has finished, so rows that were loaded in the meantime aren't
      // replaced by older ones.
      const rows = this.groups.value();
      // The row is found by identity, not by its code. If the list was loaded anew meanwhile, no
      // row matches and the new rows stay as they are. The row and the array are copied, since a
      // signal doesn't notice changes inside its value.
      this.groups.set(rows.map((one) => (one === group ? { ...group, IsActive } : one)));
    });
  }
}

/**
 * The one test of activity on this page, shared by the status column and both commands.
 */
function isActive({ IsActive }: ChecklistGroup): boolean {
  return isOn(IsActive);
}
