/*
 * Lists the groups that have content, shows the content of one below the list, and changes groups.
 * loadGroups() joins two requests into rows; the open group, its content and the ticked things are
 * derived from the last rows that arrived, so a reload updates them together. Content changes on
 * two paths, the form and the removal of ticked things. Both first load the groups again through
 * latest(), send rows through send(), and reload the list once the server has had its time.
 */
import { Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, type Observable, timer } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { lastValue } from '#core/last-value';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { isOn } from '#protocol/is-on';
import type {
  GroupAction,
  GroupInterventionRow,
  GroupMembershipRow,
  InterventionGroup,
} from '#protocol/learning-path-admin/groups';
import { numberOf } from '#protocol/number-of';
import { replyText } from '#protocol/reply-text';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { injectWayTo } from '#ui/way-to';
import { kindOfCode } from '../intervention-picker/intervention-kinds';
import { InterventionLists } from '../intervention-picker/intervention-lists';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { firstNames } from '#ui/list-page/names-in';
import { GroupForm } from './group-form';
import {
  type GroupDraft,
  groupOverLatest,
  leavingRows,
  memberRows,
  membersOf,
  tellMembership,
} from './group-members';

/** Milliseconds until the server shows changes of a group. */
const patience = 3000;

/**
 * A row can also serve as a draft for the form. `picked` has the known kinds without duplicates,
 * `members` the server's rows as they came.
 */
interface GroupRow extends GroupDraft {
  readonly LearningInterventionGroupID: number;
  /** The name in the rows of the group's content. */
  readonly GroupName: string;
  readonly members: readonly GroupMembershipRow[];
  /**
   * Counts the server's rows, so it can exceed what can be chosen: with ELEARN 102 and SURVEY 9 it
   * is 2, while `picked` has one entry.
   */
  readonly NoOfLI: number;
  readonly Active: boolean;
}

interface MemberRow extends GroupMembershipRow {
  readonly key: string;
}

/** The list of groups with their content. */
@Component({
  selector: 'app-learninginterventiongrouplist',
  templateUrl: './learning-intervention-group-list.component.html',
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s4) var(--s2);
        font: var(--type-heading);
        scroll-margin-top: 80px; /* the header covers the page's top */
      }
      /* While the form is open, the content below the list is hidden. */
      app-list-page:has(app-group-form) ~ * {
        display: none;
      }
    }
  `,
  imports: [AdminGrid, GroupForm, ListPage, TranslatePipe],
  providers: [InterventionLists],
})
export class LearningInterventionGroupListComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly leadTo = injectWayTo();
  private readonly say = injectSay();
  private readonly service = inject(LearningInterventionGroupService);
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  private readonly list = viewChild<ListPage<GroupRow>>(ListPage);

  protected readonly page = openPage('LearningInterventionModule', {
    component: 'LearningIntervention',
  });
  private readonly domainID = this.page.visitor.domainID;

  /** All groups. The list leaves out empty ones. */
  protected readonly groups = this.page.load('LearningIntervention', () => this.loadGroups(), []);
  /** The last groups that have arrived. They stay if a reload fails. */
  private readonly known = lastValue(this.groups);
  protected readonly columns: readonly GridColumn<GroupRow>[] = [
    { field: 'GroupName', title: 'NAME', opens: true },
    { field: 'NoOfLI', title: 'GROUP_SIZE' },
    {
      field: 'Active',
      title: 'STATUS',
      text: ({ Active }) => this.say(Active ? 'ACTIVE' : 'INACTIVE'),
    },
  ];
  protected readonly actions: ListActions<GroupRow, GroupAction> = {
    name: 'LearningIntervention',
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE', text: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_GROUPS' },
    ],
    send: (groups, Action) => {
      const learningInterventionGroupIDs = groups
        .map((group) => group.LearningInterventionGroupID)
        .join();
      const words = { ACTIVE: 'ACTIVATE', DEACTIVE: 'DEACTIVATE', DELETE: 'DELETE' } as const;
      const { domainID } = this;
      return this.service
        .actionLi({ domainID, learningInterventionGroupIDs, Action, response: '' })
        .pipe(
          map((reply) => {
            const response = replyText(reply, 'response');
            // A group in use is refused with words of the server's own, which don't say what was
            // tried. They get a prefix, as in "Delete: not possible. First week is linked to
            // users".
            if (!/linked/i.test(response)) return response;
            return `${this.say('GROUPACTION').replace('ACTION', this.say(words[Action]))} ${response}`;
          }),
        );
    },
    replies: {
      GROUPACTIVATED: { type: 'success', text: 'GROUPACTIVATED' },
      GROUPDEACTIVATED: { type: 'success', text: 'GROUPDEACTIVATED' },
      GROUPDELETED: { type: 'success', text: 'GROUPDELETED' },
      '*linked*': { type: 'error' },
    },
  };
  protected readonly commands: readonly RowCommand<GroupRow>[] = [
    { title: 'GROUP_HOLDS', icon: 'eye', right: 'view', act: (row) => this.showInterventions(row) },
  ];

  /** The group whose content shows below the list. */
  private readonly openID = signal(0);
  /**
   * Looked up by id in the last rows that arrived, so it changes with a reload. It is undefined
   * before a group is opened and when the group has gone.
   */
  protected readonly openGroup = computed(() =>
    this.known()?.find((group) => group.LearningInterventionGroupID === this.openID()),
  );
  protected readonly members = rowsAtHand(
    computed(() =>
      (this.openGroup()?.members ?? []).map((one): MemberRow => ({
        ...one,
        key: keyOf(one),
      })),
    ),
  );
  protected readonly memberColumns: readonly GridColumn<MemberRow>[] = [
    { field: 'ObjectName', title: 'NAME' },
    {
      field: 'ObjectCode',
      title: 'MODULE_KIND',
      text: ({ ObjectCode }) => this.say(kindOfCode(ObjectCode)?.title ?? ObjectCode),
    },
  ];
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  /**
   * Ticks whose content is no longer shown don't count: after a reload without ELEARN 102, that
   * key may still be in ticked(), but nothing leaves for it.
   */
  protected readonly leavers = computed(() =>
    this.members.value().filter(({ key }) => this.ticked().has(key)),
  );
  private readonly mayDrop = askBeforeLoss(() => this.leavers().length > 0);

  constructor() {
    super();
    inject(InterventionLists); // loaded now, so that they are there when a group is edited
  }

  private loadGroups(): Observable<GroupRow[]> {
    // forkJoin emits after both requests have completed, and fails if one does, so rows are never
    // built from half the data.
    return forkJoin([
      this.service.getLiGroups(this.domainID),
      this.service.listOfLiGroup(this.domainID, ''),
    ]).pipe(map(([groups, members]) => groupRows(groups ?? [], members ?? [])));
  }

  /** A group as colleagues have left it. */
  private async latest(id: number): Promise<GroupRow> {
    const groups = (await ask(this.loadGroups())) ?? [];
    this.groups.set(groups);
    const latest = groups.find((one) => one.LearningInterventionGroupID === id);
    // Also the case for a group whose content is all gone, since groupRows() leaves empty groups
    // out.
    if (!latest) throw new NotThere(`No group ${id}`);
    return latest;
  }

  private async showInterventions(group: GroupRow): Promise<void> {
    if (!(await this.mayDrop())) return;
    this._base._alertService.clear();
    this.openID.set(group.LearningInterventionGroupID);
    // Keys don't name the group, so a tick on ELEARN 102 would otherwise count in the next group
    // that holds it.
    this.ticked.set(new Set());
    this.leadTo(() => this.heading()?.nativeElement);
  }

  /** Removes the ticked content of the open group. At least one thing has to stay. */
  protected async deassignLIGroup(): Promise<void> {
    this._base._alertService.clear();
    const rows = this.leavers();
    // A first check against what the page shows, without a request. deAssignFinal() checks again
    // against the server's state.
    if (rows.length === this.members.value().length) {
      this.refuseEmpty();
      return;
    }
    await this.dialogs.confirm('TAKE_FROM_GROUP_QUESTION', {
      params: { count: rows.length },
      about: firstNames(rows, ({ ObjectName }) => `“${ObjectName}”`, this.say),
      button: 'TAKE_FROM_GROUP',
      act: () => this.deAssignFinal(rows),
    });
  }

  /** No list would show an empty group. */
  private refuseEmpty(): void {
    this._base._alertService.error('DEASSIGNVALIDATION', true);
    this.ticked.set(new Set());
  }

  private deAssignFinal(rows: readonly MemberRow[]): Promise<boolean | undefined> {
    const leaving = new Set(rows.map(keyOf));
    return this.page.run('LearningIntervention', async () => {
      const { members } = await this.latest(this.openID());
      // Compares with the group as it is now. If 102 is ticked and the group holds 102 and 507,
      // 102 may go; if a colleague has taken out 507, nothing is sent.
      if (members.every((one) => leaving.has(keyOf(one)))) {
        this.refuseEmpty(); // colleagues have taken out the others
        return true;
      }
      if (await this.send(leavingRows(this.domainID, rows))) this.ticked.set(new Set());
      this.page.after(patience, () => this.groups.reload());
      return true; // the message has shown a refusal already
    });
  }

  /**
   * Sends changes of content, and shows the replies, a refusal last. Resolves with whether all
   * succeeded.
   */
  private async send(...requests: readonly GroupInterventionRow[][]): Promise<boolean> {
    // Lists without rows are dropped, so a save that takes nothing out sends one request. The
    // others run at the same time, and if one fails altogether, the whole call rejects before any
    // reply is shown.
    const replies = await Promise.all(
      requests
        .filter(({ length }) => length)
        .map((LearningIntervention) =>
          firstValueFrom(this.service.assignDessignmentLI({ LearningIntervention })),
        ),
    );
    const tell = (reply: unknown) => tellMembership(this.page, this.say, reply);
    // filter() shows each reply once. The refused ones are then shown again, so that a success
    // which came after doesn't have the last word: refused, success, refused.
    const refused = replies.filter((reply) => !tell(reply));
    refused.forEach(tell);
    return !refused.length;
  }

  /** Saves a changed group, as colleagues have left it. */
  protected readonly modifyGroup = async (draft: GroupDraft): Promise<void> => {
    const operation = 'AddLearningInterventionGroup';
    const { LearningInterventionGroupID: id = 0, opened } = draft;
    // Loaded in a run of its own, so that the question below is asked between the two. Without a
    // result the save ends here.
    const latest = await this.page.run(operation, () => this.latest(id));
    if (!latest) return;
    // Saving switches the group on, since the record below carries active_Flag true. The question
    // comes only if the group was on when the form opened; one that was off already is switched on
    // without it.
    const isNewlyOff = opened?.Active && !latest.Active;
    const options = { button: 'SAVE' };
    if (isNewlyOff && !(await this.dialogs.confirm('GROUP_SWITCHED_ON', options))) return;
    await this.page.run(operation, async () => {
      const { domainID } = this;
      // Example: opened with 1 and 2, the form has 1 and 3, and the group now holds 2 and 4. Then
      // 3 is assigned, 2 goes, 4 stays, and 1 isn't brought back.
      const { gone, isEmpty, members, texts } = groupOverLatest(draft, latest);
      const record = { ...texts, active_Flag: true };
      await whenDone(
        this.service.addLiGroup({ domainID, learningInterventionGroupID: id, ...record }),
      );
      window.scrollTo({ top: 0 });
      this._base._alertService.success('GROUPMODIFIED', true);
      // The record is stored by now, but the content has to wait, so a failure from here on leaves
      // the new texts with the old content.
      await firstValueFrom(timer(patience));
      const isDone = await this.send(
        memberRows(domainID, id, members, 'ASSIGN'),
        memberRows(domainID, id, gone, 'DEASSIGN'),
      );
      // A refusal keeps the form open with the draft in it.
      if (isDone) this.list()?.leave();
      // Both lists are empty in this case, so send() has resolved with true without a request: the
      // form closes, and just the name and description were saved.
      if (isEmpty) this.refuseEmpty(); // colleagues have taken out the others
      this.page.after(patience, () => this.groups.reload());
    });
  };
}

/**
 * The id alone isn't enough, as ids of different kinds may coincide. The raw code also serves for
 * kinds that aren't known.
 */
const keyOf = ({ ObjectCode, ObjectID }: GroupMembershipRow) => `${ObjectCode} ${ObjectID}`;

/** The groups that have content. */
function groupRows(
  groups: readonly InterventionGroup[],
  members: readonly GroupMembershipRow[],
): GroupRow[] {
  return groups.flatMap((group) => {
    const id = numberOf(group.learningInterventionGroupID);
    const own = members.filter((one) => numberOf(one.LearningInterventionGroupID) === id);
    const [first] = own;
    const { active_Flag, description = '', name = '' } = group;
    return first
      ? {
          LearningInterventionGroupID: id,
          GroupName: first.GroupName,
          NoOfLI: own.length,
          Active: isOn(active_Flag),
          members: own,
          name,
          description,
          picked: membersOf(own),
          hasUnknown: own.some(({ ObjectCode }) => !kindOfCode(ObjectCode)),
        }
      : [];
  });
}
