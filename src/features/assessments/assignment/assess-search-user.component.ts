import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { UserSearchPage } from '#ui/audience-user-filter/user-search-page';
import { ChosenAssessments } from './chosen-assessments';

/** Whom to look for, to give them the assessments that were ticked before. */
@Component({
  selector: 'app-admin-searchuser',
  template: `
    <app-chosen-assessments heading="ASSIGN_ASSESSMENTS_TO_USERS">
      <app-user-search-page heading="" />
    </app-chosen-assessments>
  `,
  imports: [ChosenAssessments, UserSearchPage],
})
export class AssessSearchUserComponent extends BaseComponent {
  protected readonly page = openPage('assesssearchuser');
}
