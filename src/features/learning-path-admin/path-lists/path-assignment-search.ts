/*
 * Gives the shared path list a plan with its texts, its search and a single action, then waits for
 * that action to call back with the chosen paths. The callback leaves their IDs in the common
 * service and only then navigates to the assignment by spreadsheet, which is why the order of the
 * two steps counts.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import type { AdminPathRow } from '#protocol/learning-path-admin/learning-paths';
import { LearningPathList, type PathListPlan } from './learning-path-list';

/** The choice of paths for an assignment by spreadsheet. */
@Component({
  selector: 'app-path-assignment-search',
  template: `<app-path-list [page]="page" [plan]="plan" />`,
  imports: [LearningPathList],
})
export class PathAssignmentSearch extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);

  protected readonly page = openPage('LearningPath', { component: 'PathAssignmentSearch' });
  protected readonly plan: PathListPlan = {
    title: 'ASSIGN_PATHS',
    about: 'ASSIGN_PATHS_ABOUT',
    find: (search) => this.pathService.getLearningPathList(search),
    // Rules out no row, so paths of every kind can be chosen here.
    holds: () => true,
    actions: {
      offered: [{ flag: 'ASSIGN_BY_SHEET', act: (paths) => this.redirectToExcelImport(paths) }],
      whenNone: 'PLEASESELECTLPFORASSIGN',
    },
  };

  private redirectToExcelImport(paths: readonly AdminPathRow[]): Promise<unknown> {
    return this.page.run('redirectToExcelImport', () => {
      this._base._alertService.clear(); // an earlier message may still ask for a tick
      // The IDs go as one text joined by commas: two paths 502 and 503 become "502,503".
      this._base._commonService.setLpIds(paths.map(({ ID }) => ID).join());
      return this._base._navigation.navigate(['assignlpbyexcel']);
    });
  }
}
