/*
 * Places the shared user search inside the frame for the chosen assessments and leaves all the
 * searching to it. The inner heading is empty because the frame already shows one.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { UserSearchPage } from '#ui/audience-user-filter/user-search-page';
import { ChosenLearning } from '#ui/chosen-learning';

/** The search for users to whom the ticked assessments are to be assigned. */
@Component({
  selector: 'app-admin-searchuser',
  template: `
    <app-chosen-learning of="assessments" heading="ASSIGN_ASSESSMENTS_TO_USERS">
      <app-user-search-page heading="" />
    </app-chosen-learning>
  `,
  imports: [ChosenLearning, UserSearchPage],
})
export class AssessSearchUserComponent extends BaseComponent {
  /**
   * Runs as a field initialiser, so the page is opened as soon as the component is created.
   */
  protected readonly page = openPage('assesssearchuser');
}
