/*
 * Places the shared user search inside the shared frame for the chosen batches. The frame carries
 * the heading, so the search gets an empty one, and the class itself only opens the page with its
 * log entry.
 */
import { Component } from '@angular/core';
import { openPage } from '#core/open-page';
import { UserSearchPage } from '#ui/audience-user-filter/user-search-page';
import { ChosenLearning } from '#ui/chosen-learning';

/** The search for users who are to be assigned to the ticked trainings. */
@Component({
  selector: 'app-admin-tms-searchuser',
  template: `
    <app-chosen-learning of="batches" heading="ASSIGN_TRAININGS">
      <app-user-search-page heading="" />
    </app-chosen-learning>
  `,
  imports: [ChosenLearning, UserSearchPage],
})
export class BatchSearchUserComponent {
  protected readonly page = openPage({
    module: 'CLASSROOMLIST',
    section: 'CLASSROOMLIST',
    action: 'CLASSROOMLISTCLICKED',
    message: 'CLASSROOMLIST',
  });
}
