import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { ReportSearchObject } from '#protocol/reports/paths';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { UserReportComponent } from '#ui/user-report/user-report.component';
import { AddModifyUserService } from './add-modify-user.service';
import { askedRows, isPassword, type PersonRow, personRows } from './person-rows';
import { UserEditor } from './user-editor';

/** Finds users, and adds or changes them in a form of the tenant's own fields. */
@Component({
  selector: 'app-addmodifyusercomponent',
  template: `
    <app-list-page
      title="USER_EDITOR"
      emptyTitle="USERNOTFOUND"
      emptyText="USERNOTFOUND_TEXT"
      add="NEW_USER"
      rowKey="Ref_User_ID"
      [page]="page"
      [rows]="users"
      [columns]="columns()"
      [commands]="commands"
    >
      <div class="search-fields">
        <app-user-report
          ModuleCode="UserManagement"
          ReportName="UserManagement"
          (onSubmit)="userDetails.set($event.UserDeatils)"
        />
        <button
          nz-button
          type="button"
          [disabled]="!userDetails() || users.isLoading()"
          (click)="searchUserList()"
        >
          {{ 'SEARCH' | translate }}
        </button>
      </div>
      <ng-template #form let-row>
        <app-user-editor [userID]="row?.Ref_User_ID ?? 0" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, NzButtonModule, TranslatePipe, UserEditor, UserReportComponent],
})
export class AddModifyUserComponent extends BaseComponent {
  private readonly userService = inject(AddModifyUserService);

  protected readonly page = openPage('addmodifyuser');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly userDetails = signal<ReportSearchObject | undefined>(undefined);
  private readonly asked = signal<{ readonly MasterDataIDs: string } | undefined>(undefined);

  private readonly fields = this.page.load(
    'getUsersFields',
    () =>
      this.userService
        .getUserFields(this.domainID, 'AddUser')
        .pipe(map((rows) => askedRows(rows).fields)),
    [],
  );
  protected readonly users = this.page.load(
    'searchUserList',
    () => {
      const search = this.asked();
      const domain = { DomainID: this.domainID, SearchBy: '', SearchValue: '' };
      return (
        search &&
        this.userService.getUsersSearchList({ ...domain, ...search }).pipe(map(personRows))
      );
    },
    [],
  );
  protected readonly columns = computed((): readonly GridColumn<PersonRow>[] =>
    this.fields
      .value()
      .map(({ UserMasterAndFieldName }) => UserMasterAndFieldName)
      .filter((name) => !isPassword(name))
      .map((name, i) => ({ field: name, name, opens: i === 0, isSpare: i > 5 })),
  );

  private readonly list = viewChild.required<ListPage<PersonRow>>(ListPage);
  /** Somebody may have nothing in the first column. */
  protected readonly commands: readonly RowCommand<PersonRow>[] = [
    { title: 'EDIT', icon: 'edit', act: (row) => this.list().open(row) },
  ];

  protected searchUserList(): void {
    this.asked.set({ MasterDataIDs: this.userDetails()?.MasterDataIDs ?? '' });
  }
}
