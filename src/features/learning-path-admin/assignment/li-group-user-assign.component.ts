/*
 * Lets the visitor tick groups of learning and hands the ticked ids to the shared assignment form.
 * The groups come from two replies that are joined into one list, and the ticks are kept apart
 * from that list as a set of ids. The counts and the part of the request are computed from this
 * set, so replacing it is enough to bring both up to date. Before assigning, ticks of deleted
 * groups can be dropped by loading the list again.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, switchMap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { isOn } from '#protocol/is-on';
import type { GroupMembershipRow, InterventionGroup } from '#protocol/learning-path-admin/groups';
import { numberOf } from '#protocol/number-of';
import { injectFindGone } from '#ui/lists/gone-rows';
import type { Entry } from '#ui/lists/ticks';
import { Waiting } from '#ui/load-failed/waiting';
import { type TickChange, TickList } from '#ui/tick-list/tick-list';
import { AssignLearning } from './assign-learning';

/** A group with the number of things in it. */
interface OfferedGroup extends Entry {
  readonly size: number;
  readonly isActive: boolean;
}

/** The page that assigns groups of learning to users. */
@Component({
  selector: 'app-ligroupuserassign',
  templateUrl: './li-group-user-assign.component.html',
  imports: [AssignLearning, TickList, TranslatePipe, Waiting],
})
export class LiGroupUserAssignComponent extends BaseComponent {
  private readonly service = inject(LearningInterventionGroupService);
  /**
   * Can be read only once the view has been rendered, so it is used in the handler of ticks and
   * not while the component is constructed.
   */
  private readonly assignment = viewChild.required(AssignLearning);

  protected readonly page = openPage('LearningInterventionModule', {
    component: 'LearningIntervention',
  });
  protected readonly groups = this.page.load(
    'LearningIntervention',
    () => {
      // The members are requested after the groups have arrived, and the list appears when both
      // are there. A reply of null counts as empty.
      const { domainID } = this.page.visitor;
      return this.service
        .getLiGroups(domainID)
        .pipe(
          switchMap((groups) =>
            this.service
              .listOfLiGroup(domainID, '')
              .pipe(map((members) => offeredGroups(groups ?? [], members ?? []))),
          ),
        );
    },
    [],
  );
  private readonly findGone = injectFindGone(this.groups, 'id');
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  protected readonly counts = computed(() => [
    { title: 'LEARNING_GROUPS', count: this.ticked().size },
  ]);
  /**
   * The ids are joined with commas, such as "1,2"; with no ticks this is "".
   */
  protected readonly learning = computed(() => ({
    LearningInterventionGroupIDs: [...this.ticked()].join(),
  }));

  /**
   * Ticks groups. Due date and expiry are cleared with the last tick, and with the tick for all.
   */
  protected tick({ isAll, value }: TickChange): void {
    // Has to be worked out before the set is replaced, since it compares the new size with the old
    // one. Going from 3 ticks to 2 one by one keeps the dates; going from 1 to 0 clears them.
    const isUntick = value.size < this.ticked().size;
    if (isUntick && (isAll || !value.size)) this.assignment().clearEnds();
    this.ticked.set(value);
  }

  /**
   * Drops the ticks of groups that no longer exist, and tells whether there were any. As an arrow
   * function it keeps its "this" when it is passed on as a value.
   */
  protected readonly leaveOutGone = async (): Promise<boolean> => {
    const gone = await this.findGone();
    const left = [...this.ticked()].filter((id) => !gone.includes(id));
    // Nothing is gone, so the set stays the same object and nothing that depends on it is computed
    // again.
    if (left.length === this.ticked().size) return false;
    this.ticked.set(new Set(left));
    return true;
  };

  protected clear(): void {
    this.ticked.set(new Set());
  }
}

function offeredGroups(
  groups: readonly InterventionGroup[],
  members: readonly GroupMembershipRow[],
): OfferedGroup[] {
  return groups.flatMap((group) => {
    const id = numberOf(group.learningInterventionGroupID);
    // Both ids are turned into numbers first, so that a text and a number for the same group
    // match.
    const own = members.filter((one) => numberOf(one.LearningInterventionGroupID) === id);
    const last = own.at(-1);
    // The name is taken from the last membership row and the size is the number of rows. A group
    // without rows has neither, and is left out.
    return last
      ? [{ id: `${id}`, text: last.GroupName, size: own.length, isActive: isOn(group.active_Flag) }]
      : [];
  });
}
