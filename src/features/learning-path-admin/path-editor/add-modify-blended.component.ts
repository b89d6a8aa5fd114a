/*
 * Sets up the shared path editor for blended paths. The template only passes on `page` and `plan`;
 * what is special to this type, such as step kinds, switches and requests, lies in the plan. The
 * fields build on each other from top to bottom, so their order matters.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { BlendedLearningPathService } from '../blended-learning-path.service';
import { PathEditor } from './path-editor';
import type { PathPlan } from './path-plan';
import { stepKinds } from './step-kinds';

const { assessment, course, training } = stepKinds;

/** The editor for paths of courses, assessments and trainings. */
@Component({
  selector: 'app-addmodifyblended-add',
  template: `<app-path-editor [page]="page" [plan]="plan" />`,
  imports: [PathEditor],
})
export class AddModifyBlendedComponent extends BaseComponent {
  private readonly service = inject(BlendedLearningPathService);

  protected readonly page = openPage('addlearningpath', { component: 'addmodifyblendedcomponent' });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Read once, when the component is made. With `B2C` ticked, trainings are missing from the step
   * kinds.
   */
  private readonly isB2C = this._base._appSessionObject
    .tickedValues('rbtBusinessModel')
    .includes('B2C');
  protected readonly plan: PathPlan = {
    domainID: this.domainID,
    service: this.service,
    component: 'addmodifyblendedcomponent',
    section: 'Blended Learning Path',
    list: '/blendedlearningpath/list',
    isB2C: this.isB2C,
    modules: this.isB2C ? [course, assessment] : [course, assessment, training],
    start: {},
    hasReferences: false,
    movesSteps: false,
    closesPathsByShare: false,
    hasEquivalents: true,
    // An arrow function keeps `this` when the editor calls it through the plan. The domain is
    // already filled in, so the editor passes just the id.
    read: (id) => this.service.getBlendedLearningPathDetails(this.domainID, id),
    save: (record) => this.service.setBlendedLearningPathDetails(record),
    complete: (record) => record,
  };
}
