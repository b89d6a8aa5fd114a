/*
 * Sets up the shared list for master paths, which has a search of its own and, unlike the lists of
 * assessment and blended paths, asks for filters beside it.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { MasterLearningPathService } from '../master-learning-path.service';
import { LearningPathList, type PathListPlan } from './learning-path-list';

/** The list of paths whose steps start on the path's own page. */
@Component({
  selector: 'app-masterlearningpathlist',
  template: `<app-path-list [page]="page" [plan]="plan" />`,
  imports: [LearningPathList],
})
export class MasterLearningPathListComponent extends BaseComponent {
  private readonly pathService = inject(MasterLearningPathService);

  protected readonly page = openPage('LearningPath', { component: 'MasterLearningPathList' });
  protected readonly plan: PathListPlan = {
    title: 'MASTER_PATHS',
    about: 'MASTER_PATHS_ABOUT',
    find: (search) => this.pathService.getMasterLearningPathList(search),
    // Applies to rows from the filters as well as from the search. Just 'ASSESSMENT' is left out,
    // so 'MASTER' and a missing type both pass.
    holds: (type) => type !== 'ASSESSMENT',
    editor: '/masterlearningpath/addmodify',
    hasFilters: true,
  };
}
