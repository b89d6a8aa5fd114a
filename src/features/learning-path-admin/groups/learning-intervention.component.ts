import { Component, inject, viewChild } from '@angular/core';
import { firstValueFrom, timer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { GroupForm } from './group-form';
import { type GroupDraft, madeGroup, memberRows, membershipTable } from './group-members';

/** How long the server needs until a new group can be filled. */
const patience = 2000;

/** Makes a group of things to learn. */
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
  /** A group that was made, but couldn't be filled yet. */
  private unfilled = 0;

  protected readonly addLIGroup = (draft: GroupDraft) =>
    this.page.run('AddLearningInterventionGroup', async () => {
      this.unfilled = await this.saveGroup(draft);
      if (!this.unfilled) throw new Error('The new group is missing');
      const members = memberRows(this.domainID, this.unfilled, draft.picked, 'ASSIGN', true);
      const reply = await firstValueFrom(
        this.service.assignDessignmentLI({ LearningIntervention: members }),
      );
      window.scrollTo({ top: 0 });
      if (!this.page.tell(reply, membershipTable(this.say))) return;
      this.unfilled = 0;
      this.form()?.reset();
    });

  /** The id of the group; 0 when the server doesn't know it afterwards. */
  private async saveGroup({ description, name }: GroupDraft): Promise<number> {
    const group = { name, description, active_Flag: true };
    const { domainID } = this;
    if (this.unfilled) {
      const known = { domainID, learningInterventionGroupID: this.unfilled, ...group };
      await firstValueFrom(this.service.addLiGroup(known));
      return this.unfilled;
    }
    const before = (await firstValueFrom(this.service.getLiGroups(domainID))) ?? [];
    await firstValueFrom(this.service.addLiGroup({ domainID, ...group }));
    window.scrollTo({ top: 0 });
    this._base._alertService.success('GROUPCREATED', true);
    await firstValueFrom(timer(patience));
    const now = (await firstValueFrom(this.service.getLiGroups(domainID))) ?? [];
    return madeGroup(before, now, name) ?? 0;
  }

  protected leave(): void {
    void this._base._navigation.navigate(['interventions/groups']);
  }
}
