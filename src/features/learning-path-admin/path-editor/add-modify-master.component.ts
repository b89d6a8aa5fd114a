/*
 * Sets up the shared path editor for master paths by a plan that differs from the blended one in
 * its switches, step kinds and requests. Each field reads those above it, so `plan` has to stay
 * last.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { MasterLearningPathService } from '../master-learning-path.service';
import { PathEditor } from './path-editor';
import type { PathPlan } from './path-plan';
import { withReferences } from './path-record';
import { stepKinds } from './step-kinds';

const { assessment, course, path, training } = stepKinds;

/** The editor for paths that may contain other paths. */
@Component({
  selector: 'app-addmodifymaster-add',
  template: `<app-path-editor [page]="page" [plan]="plan" />`,
  imports: [PathEditor],
})
export class AddModifyMasterComponent extends BaseComponent {
  private readonly service = inject(MasterLearningPathService);

  protected readonly page = openPage('addlearningpath', { component: 'addmodifymastercomponent' });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Decides two things in the plan: with `B2C` ticked, `path` takes the place of `training` among
   * the step kinds, and `isDirectLaunch` starts as true.
   */
  private readonly isB2C = this._base._appSessionObject
    .tickedValues('rbtBusinessModel')
    .includes('B2C');
  protected readonly plan: PathPlan = {
    domainID: this.domainID,
    service: this.service,
    component: 'addmodifymastercomponent',
    // The blended plan has no such loader. With `asksInTurn`, the documents are asked for between
    // the feedback forms and the ratings, an order that the editor's tests check.
    getdocument: (domainID) => this.service.getdocument(domainID),
    asksInTurn: true,
    section: 'Master Learning Path',
    list: '/masterlearningpath/list',
    isB2C: this.isB2C,
    modules: this.isB2C ? [course, assessment, path] : [course, assessment, training],
    start: { isVisible: true, isDirectLaunch: this.isB2C },
    hasReferences: true,
    movesSteps: true,
    closesPathsByShare: true,
    hasEquivalents: false,
    read: (id) => this.service.getMasterLearningPathDetails(this.domainID, id),
    save: (record) => this.service.setMasterLearningPathDetails(record),
    complete: withReferences,
  };
}
