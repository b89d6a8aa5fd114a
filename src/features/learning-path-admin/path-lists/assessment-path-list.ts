/*
 * Sets up the shared list for paths made of assessments: it supplies the search, the texts and the
 * editor's address, while LearningPathList does the rest.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import { LearningPathList, type PathListPlan } from './learning-path-list';

/** The list of paths that consist of assessments. */
@Component({
  selector: 'app-assessment-path-list',
  template: `<app-path-list [page]="page" [plan]="plan" />`,
  imports: [LearningPathList],
})
export class AssessmentPathList extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);

  protected readonly page = openPage('LearningPath', { component: 'AssessmentPathList' });
  protected readonly plan: PathListPlan = {
    title: 'ASSESSMENT_PATHS',
    about: 'ASSESSMENT_PATHS_ABOUT',
    find: (search) => this.pathService.getLearningPathList(search),
    // The blended list makes the same search, so it is this test on the type that tells the two
    // lists apart.
    holds: (type) => type === 'ASSESSMENT',
    editor: '/learningpath/addmodify',
  };
}
