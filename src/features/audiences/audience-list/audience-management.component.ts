/*
 * Shows the audiences as a list page, from which one opens the editor, deletes an audience or
 * looks at its members. The list loads again when the form is left and when the editor emits
 * renamed. The component provides one AudienceChoices, which the forms opened inside it share. A
 * row command puts a title, a name and a request into shown; the dialog exists as long as that
 * signal holds them, and closing it sets the signal back to undefined.
 */
import { Component, inject, signal } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AudienceManagementService } from '#data/audiences/audience-management.service';
import type { AudienceMaster, MembersRequest } from '#protocol/audiences/audiences';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { AudienceMembers } from '#ui/audience-members/audience-members';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { AudienceChoices } from './audience-choices';
import { AudienceEditor } from './audience-editor';
import { deleteReplies } from './audience-replies';

/** The list of audiences. */
@Component({
  selector: 'app-AudienceManagement',
  template: `
    <app-list-page
      title="AUDIENCELIST"
      about="AUDIENCELIST_TEXT"
      add="SWITCHTOADD"
      emptyTitle="NO_AUDIENCES"
      rowKey="Audience_Code"
      exportedBy="Audience_Name"
      [page]="page"
      [rows]="audiences"
      [columns]="columns"
      [commands]="commands"
      [actions]="actions"
      (left)="audiences.reload()"
    >
      <ng-template #form let-audience>
        <app-audience-editor [audience]="audience" (renamed)="audiences.reload()" />
      </ng-template>
    </app-list-page>
    @if (shown(); as members) {
      <app-audience-members
        [title]="members.title"
        [name]="members.name"
        [request]="members.request"
        (closed)="shown.set(undefined)"
      />
    }
  `,
  imports: [AudienceEditor, AudienceMembers, ListPage],
  providers: [AudienceChoices],
})
export class AudienceManagementComponent extends BaseComponent {
  private readonly audienceService = inject(AudienceManagementService);

  protected readonly page = openPage('AudienceManagement', { component: 'Index' });
  protected readonly audiences = this.page.load(
    'AudienceMasterList',
    () => this.audienceService.AudienceMasterList(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<AudienceMaster>[] = [
    { field: 'Audience_Name', title: 'AUDIENCE_NAME', opens: true },
    { field: 'Audience_Description', title: 'DESCRIPTION' },
  ];
  /**
   * Both commands need only the right to view, and differ in the flag, which decides both the
   * request and the dialog's title.
   */
  protected readonly commands: readonly RowCommand<AudienceMaster>[] = [
    { title: 'MEMBERS_INCLUDED', icon: 'team', right: 'view', act: (row) => this.show(row, 'Inc') },
    { title: 'MEMBERS_EXCLUDED', icon: 'stop', right: 'view', act: (row) => this.show(row, 'Exc') },
  ];
  protected readonly actions: ListActions<AudienceMaster> = {
    name: 'deleteAudienceName',
    offered: [{ flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_AUDIENCE' }],
    // Takes just the first of the rows handed over, so one request deletes one audience. The
    // optional access covers an empty array.
    send: ([audience]) =>
      this.audienceService.deleteAudienceName({
        Ref_Domain_ID: this.page.visitor.domainID,
        Audience_Code: audience?.Audience_Code,
        Updated_By: this.page.visitor.userCode,
      }),
    replies: deleteReplies,
  };
  /** The audience whose people show in the dialog. */
  protected readonly shown = signal<ReturnType<typeof this.membersOf> | undefined>(undefined);

  constructor() {
    super();
    // Providers are created on first use. Injecting the class here runs its field initialisers,
    // which set up both loads; otherwise that would wait until the first form opens.
    inject(AudienceChoices); // loads them while the user still looks at the list
  }

  private show(audience: AudienceMaster, flag: 'Inc' | 'Exc'): void {
    this.shown.set(this.membersOf(audience, flag));
  }

  /**
   * Bundles everything the dialog needs into one object, so that it changes to another audience or
   * side in a single step and never shows a title with the wrong request.
   */
  private membersOf(
    { Audience_Code, Audience_Name: name }: AudienceMaster,
    flag: MembersRequest['flag'],
  ) {
    // Any flag other than Exc gets the title for included members.
    return {
      name,
      title: flag === 'Exc' ? 'MEMBERS_EXCLUDED_OF' : 'MEMBERS_INCLUDED_OF',
      request: this.audienceService.getTargetAudience({
        Ref_Domain_ID: this.page.visitor.domainID,
        AudienceMaster_Code: Audience_Code,
        flag,
      }),
    };
  }
}
