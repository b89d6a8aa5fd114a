/*
 * Sets up the shared list for blended paths, with its own texts, editor address and test on the
 * type; LearningPathList searches and shows the rows.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import { LearningPathList, type PathListPlan } from './learning-path-list';

/** The list of paths whose steps open on pages of their own. */
@Component({
  selector: 'app-learningpath-list',
  template: `<app-path-list [page]="page" [plan]="plan" />`,
  imports: [LearningPathList],
})
export class BlendedLearningPathListComponent extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);

  protected readonly page = openPage('LearningPath', { component: 'BlendedLearningPath' });
  protected readonly plan: PathListPlan = {
    title: 'LEARNING_PATHS',
    about: 'BLENDED_PATHS_ABOUT',
    find: (search) => this.pathService.getLearningPathList(search),
    // Excludes the other types rather than asking for 'BLENDED', so a path without a type, which
    // comes as '', is listed here too.
    holds: (type) => type !== 'ASSESSMENT' && type !== 'MASTER',
    editor: '/blendedlearningpath/addmodify',
  };
}
