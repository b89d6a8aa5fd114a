/*
 * Shows the rights profiles in a shared list page, sorted by name. The page loads the rows for the
 * visitor's domain and hands them to the list together with the column definitions. One column
 * links each name to its editor, the other translates the stored type into the words of the form.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { AuthorityRow } from '#protocol/users/paths';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { AuthorityManagementService } from '../authority-management.service';

/** The list of rights profiles. */
@Component({
  selector: 'app-authority-list',
  template: `
    <app-list-page
      title="RIGHTS_PROFILES"
      about="RIGHTS_PROFILES_TEXT"
      emptyTitle="NO_PROFILES"
      emptyText="NO_PROFILES_TEXT"
      add="ADDAUTHORITY"
      rowKey="ID"
      exportedBy="AuthorityName"
      [page]="page"
      [rows]="profiles"
      [columns]="columns"
      [sortedBy]="{ field: 'AuthorityName' }"
      [addPage]="['authority', 'add']"
    />
  `,
  imports: [ListPage],
})
export class AuthorityListComponent extends BaseComponent {
  private readonly authorityService = inject(AuthorityManagementService);
  private readonly say = injectSay();

  protected readonly page = openPage('authoritylist');
  /**
   * A reply of null counts as an empty list, not as a failure.
   */
  protected readonly profiles = this.page.load(
    'getAuthirityList',
    () =>
      this.authorityService
        .getAuthirityList(this.page.visitor.domainID)
        .pipe(map((rows) => rows ?? [])),
    [],
  );
  protected readonly columns: readonly GridColumn<AuthorityRow>[] = [
    {
      field: 'AuthorityName',
      title: 'PROFILE_NAME',
      opens: ({ AuthorityID }) => this.editor(AuthorityID),
    },
    {
      field: 'AuthorityType',
      title: 'PROFILE_FOR',
      text: ({ AuthorityType }) => this.holders(AuthorityType),
    },
  ];

  /**
   * The type of users that a profile is for, in the words of its form. Unknown types show as they
   * are.
   */
  private holders(type: string | null): string {
    // A missing type becomes an empty word, which matches neither list below.
    const word = type?.trim().toUpperCase() ?? '';
    // 'Both' stands in the two lists, so it yields both texts: administrators first, then users.
    const holders = [
      ...(['ADMIN', 'BOTH'].includes(word) ? [this.say('PROFILE_ADMIN')] : []),
      ...(['USER', 'BOTH'].includes(word) ? [this.say('PROFILE_USER')] : []),
    ];
    // An unknown type leaves the list empty; the stored text then shows unchanged, or nothing for
    // null.
    return holders.join(', ') || (type ?? '');
  }

  /**
   * The id goes through addressId because the editor reads it back from its address with idIn of
   * the same storage.
   */
  private editor(id: number): readonly string[] {
    return ['authority', 'edit', this._base._encryptedStorage.addressId(id)];
  }
}
