/*
 * Creates a group in steps, since its id has to be looked up: read the groups, add the new one,
 * wait, find it by comparing the lists, then send its content. `made` remembers how far this got,
 * so that another Save after a failure goes on with the same group. It is cleared once the content
 * is accepted.
 */
import { Component, inject, viewChild } from '@angular/core';
import { firstValueFrom, timer } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { repeatable } from '#core/refusal';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import type { InterventionGroup } from '#protocol/learning-path-admin/groups';
import { GroupForm } from './group-form';
import { type GroupDraft, madeGroup, memberRows, tellMembership } from './group-members';

/** Milliseconds until the server accepts content for a new group. */
const patience = 2000;

/** The page for a new group of learning. */
@Component({
  selector: 'app-learningintervention',
  template: `
    <app-group-form title="NEW_GROUP" [page]="page" [save]="addLIGroup" (left)="leave()" />
  `,
  imports: [GroupForm],
})
export class LearningInterventionComponent extends BaseComponent {
  private readonly form = viewChild(GroupForm);
  private readonly say = injectSay();
  private readonly service = inject(LearningInterventionGroupService);

  protected readonly page = openPage('LearningInterventionModule', {
    component: 'LearningIntervention',
  });
  private readonly domainID = this.page.visitor.domainID;
  /** A group that was created, but got no content yet. Its id comes from the list. */
  private made?: {
    readonly name: string;
    readonly before: readonly InterventionGroup[];
    readonly id?: number;
  };

  protected readonly addLIGroup = (draft: GroupDraft) => {
    const save = async () => {
      const id = await this.saveGroup(draft);
      const members = memberRows(this.domainID, id, draft.picked, 'ASSIGN', true);
      const filling = this.service.assignDessignmentLI({ LearningIntervention: members });
      const reply = await repeatable(firstValueFrom(filling));
      window.scrollTo({ top: 0 });
      // After a refusal `made` and the form stay, so the next Save fills the same group.
      if (!tellMembership(this.page, this.say, reply)) return;
      this.made = undefined;
      this.form()?.reset();
    };
    return this.page.run('AddLearningInterventionGroup', save, { adding: !this.made && this });
  };

  private async saveGroup({ description, name }: GroupDraft): Promise<number> {
    const { domainID } = this;
    const group = { name, description, active_Flag: true };
    const known = this.made;
    if (!known) {
      // Read before the group is added: if 1 and 2 are known and 3 has the name afterwards, 3 is
      // the new one, even if 1 has that name too.
      const before = await this.groups();
      await whenDone(this.service.addLiGroup({ domainID, ...group }));
      this.made = { name, before };
      window.scrollTo({ top: 0 });
      this._base._alertService.success('GROUPCREATED', true);
      await firstValueFrom(timer(patience));
    }
    const id = await this.findMade();
    // On another try the user may have changed the texts, so the found group gets them now.
    if (known) {
      const changed = { domainID, learningInterventionGroupID: id, ...group };
      await whenDone(this.service.addLiGroup(changed));
    }
    return id;
  }

  private async findMade(): Promise<number> {
    // The search uses the name under which the group was added, not the one that the form has now.
    const { before = [], id: known, name = '' } = this.made ?? {};
    const id = known ?? madeGroup(before, await this.groups(), name);
    // An id is kept for the next try. If the group isn't in the list, it is forgotten, and the
    // next Save adds one again; a failed request leaves `made` untouched.
    this.made = id ? { name, before, id } : undefined;
    if (!id) throw new Error('The new group is missing');
    return id;
  }

  private async groups(): Promise<readonly InterventionGroup[]> {
    return (await repeatable(ask(this.service.getLiGroups(this.domainID)))) ?? [];
  }

  protected leave(): void {
    void this._base._navigation.leaveFor(['interventions/groups']);
  }
}
