import { Component } from '@angular/core';
import { openPage } from '#core/open-page';
import { UserSearchPage } from '#ui/audience-user-filter/user-search-page';
import { ChosenLearning } from '#ui/chosen-learning';

/** Whom to look for, to assign them to the trainings that were ticked before. */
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
