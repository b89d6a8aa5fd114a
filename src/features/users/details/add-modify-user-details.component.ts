/*
 * Joins the search, the list and the editor of users on one page. A search sets userDetails, which
 * the loader of users reads; one answer then gives both the rows and the names of the masters, and
 * the columns are computed from those names. The editor gets the id of the chosen row, or 0 for a
 * new user, along with the variant from the route.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { firstAnswer } from '#core/first-answer';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { masterNames, userRows } from '#data/users/found-rows';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { ListPage } from '#ui/list-page/list-page';
import { foundColumns, tellCount } from '#ui/user-finder/found-users';
import { personWords } from '../opening-words';
import { AddModifyUserService } from '../person/add-modify-user.service';
import { PersonSearch } from '../person/person-search';
import type { DetailsBuild } from './details-build';
import { DetailsEditor } from './details-editor';
import { searchBody } from './details-record';

/**
 * The page that finds users, and edits them in a form with fixed fields. Its route decides on the
 * variant.
 */
@Component({
  selector: 'app-addmodifyusercomponent',
  template: `
    <app-list-page
      formLoads
      title="USER_DETAILS"
      emptyTitle="USERNOTFOUND"
      emptyText="USERNOTFOUND_TEXT"
      add="NEW_USER"
      rowKey="Ref_User_ID"
      [page]="page"
      [rows]="users"
      [columns]="columns()"
    >
      <app-person-search
        moduleCode="LIGROUP"
        reportName="LEARNINGINTERVENTIONGROUP"
        [isBusy]="users.isLoading()"
        (searched)="userDetails.set($event)"
      />
      <ng-template #form let-row>
        <app-details-editor [userID]="row?.Ref_User_ID ?? 0" [build]="build" />
      </ng-template>
    </app-list-page>
  `,
  imports: [DetailsEditor, ListPage, PersonSearch],
})
export class AddModifyUserDetailsComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly userService = inject(AddModifyUserService);

  protected readonly page = openPage('addModifyUserService', {
    component: 'addModifyUserService.component',
  });
  /**
   * The route's data must hold a build, since the cast checks nothing and the editor reads both
   * its flag and its message.
   */
  protected readonly build = inject(ActivatedRoute).snapshot.data['build'] as DetailsBuild;
  protected readonly userDetails = signal<ReportSearchObject | undefined>(undefined);
  private readonly onFirst = firstAnswer();
  private readonly masters = signal<readonly string[]>([]);

  protected readonly users = this.page.load(
    'searchUsers()',
    () => {
      // Undefined until the first search, so the page opens without a request.
      const search = this.userDetails();
      return (
        search &&
        this.userService.usersManagement(searchBody(search)).pipe(
          tap((found) => this.masters.set(masterNames(found))),
          map(userRows),
          this.onFirst(search, {
            // The count or the alert belongs to the first answer for a search object. Loading the
            // same search again, as after a save, stays silent.
            next: ({ length }) => tellCount(this._base._alertService, this.say, length),
            error: () => this._base._alertService.error('SOMETHING_WENT_WRONG'),
          }),
        )
      );
    },
    [],
  );
  /**
   * Starts without columns for masters, and is computed anew when an answer sets their names.
   */
  protected readonly columns = computed(() => foundColumns(this.masters(), this.say));

  constructor() {
    super();
    this.page.log(personWords);
  }
}
