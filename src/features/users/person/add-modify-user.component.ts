/*
 * Finds users and opens them in the shared person editor. A search sets userDetails, which makes
 * users load; a chosen row opens the form with its personID, and a new user gets 0. The table's
 * columns and the form both take their fields from the AddUser configuration, which is the same
 * for all users. The subject object holds the requests that the editor calls to read its fields,
 * load a record and save it.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import type { ReportSearchObject } from '#protocol/reports/paths';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { ListPage } from '#ui/list-page/list-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { personWords } from '../opening-words';
import { AddModifyUserService } from './add-modify-user.service';
import { PersonEditor } from './person-editor';
import { personReplies } from './person-replies';
import { askedRows, personColumns, type PersonRow, personRows } from './person-rows';
import { PersonSearch } from './person-search';
import type { PersonSubject } from './person-subject';

/** The page that finds users, and edits them in a form with the tenant's configured fields. */
@Component({
  selector: 'app-addmodifyusercomponent',
  template: `
    <app-list-page
      formLoads
      title="USER_EDITOR"
      emptyTitle="USERNOTFOUND"
      emptyText="USERNOTFOUND_TEXT"
      add="NEW_USER"
      rowKey="personID"
      [page]="page"
      [rows]="users"
      [columns]="columns()"
      [commands]="commands"
    >
      <app-person-search
        moduleCode="UserManagement"
        reportName="UserManagement"
        [isBusy]="users.isLoading()"
        (searched)="userDetails.set($event)"
      />
      @if (fields.error()) {
        <app-load-failed [of]="fields" />
      }
      <ng-template #form let-row>
        <app-person-editor [id]="row?.personID ?? 0" [subject]="subject" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, LoadFailed, PersonEditor, PersonSearch],
})
export class AddModifyUserComponent extends BaseComponent {
  private readonly userService = inject(AddModifyUserService);

  protected readonly page = openPage('addModifyUserService', {
    component: 'addModifyUserService.component',
  });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly userDetails = signal<ReportSearchObject | undefined>(undefined);

  /**
   * Needs no choice by the visitor, unlike the companies' fields, so the columns are known before
   * the first search.
   */
  protected readonly fields = this.page.load(
    'getUsersFields()',
    () =>
      this.userService
        .getUserFields(this.domainID, 'AddUser')
        .pipe(map((rows) => askedRows(rows).fields)),
    [],
  );
  protected readonly users = this.page.load(
    'searchUserList()',
    () => {
      const search = this.userDetails();
      // Without a search there is no request, and the table keeps its empty list.
      if (!search) return undefined;
      const { MasterDataIDs } = search;
      const body = { DomainID: this.domainID, SearchBy: '', SearchValue: '', MasterDataIDs };
      // The reply is turned into rows right here, because nothing else on the page needs it in its
      // raw form.
      return this.userService.getUsersSearchList(body).pipe(map(personRows));
    },
    [],
  );
  /**
   * The headings come from the configuration alone, so a search result can't add columns.
   */
  protected readonly columns = computed(() =>
    personColumns(this.fields.value().map(({ UserMasterAndFieldName: name }) => name)),
  );

  /**
   * Required view children can be read once the view exists, so the command reads this when it is
   * pressed and not while the commands are set up.
   */
  private readonly list = viewChild.required<ListPage<PersonRow>>(ListPage);
  /** The first column may be empty, so the row also has a button that opens it. */
  protected readonly commands: readonly RowCommand<PersonRow>[] = [
    { title: 'EDIT', icon: 'edit', act: (row) => this.list().open(row) },
  ];

  /**
   * Gives no list of types, as users have a single set of fields, but does give authorities, which
   * the company page leaves out.
   */
  protected readonly subject: PersonSubject = {
    titles: { add: 'NEW_USER', change: 'CHANGE_USER', who: 'USER_WHO', place: 'USER_PLACE' },
    replies: personReplies,
    // Takes no type from the editor; the answer is the same for whichever user is opened.
    config: () => this.userService.getUserFields(this.domainID, 'AddUser'),
    master: (name) => this.userService.masterManagement(this.domainID, name),
    authorities: () => this.userService.getAuthorityList(this.domainID),
    // The first record of the list counts, and an empty or null reply is reported as NotThere. The
    // id is made a number from ref_User_ID, and save sends it back under that name.
    details: (id) =>
      this.userService.getUserDetailsDynamic(this.domainID, id).pipe(
        map((found) => {
          const [record] = found ?? [];
          if (!record) throw new NotThere(`No user ${id}`);
          return { ...record, id: Number(record.ref_User_ID) };
        }),
      ),
    // The editor's id may be a number or a text, so it is converted; 0 stays 0 for a new user. The
    // fields need no renaming, since the editor already uses the names of users. Each save sends
    // the user as active and registered.
    save: ({ id, accessLevel, authorityIDs, masterDataIDs, fields }) =>
      this.userService.addModifyUser({
        ref_Domain_ID: this.domainID,
        ref_User_ID: Number(id),
        isRegistrationDone: true,
        userActive: true,
        userAccessLevel: accessLevel,
        authorityIDs,
        userMasterDataIDs: masterDataIDs,
        userFieldMapping: fields,
      }),
  };

  constructor() {
    // The page field is set up when super returns, so the log entry has to come after it.
    super();
    this.page.log(personWords);
  }
}
