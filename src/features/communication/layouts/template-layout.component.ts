/*
 * Shows the mail template layouts for the visitor's domain and the user's account in a list page,
 * with a form for the row that is opened and an action that deletes. `page` supplies the domain
 * and carries out the load. The list page's `left` event loads the rows again, so that changes
 * made in the form show up. Deleting uses the same service method as saving, told apart by the
 * flag.
 */
import { Component, inject } from '@angular/core';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import { readUserAccount } from '../texts/user-account';
import type { MasterRow } from '#protocol/communication/records';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { MailTemplateService } from '../mail-template.service';
import { blankLayout, templateReplies } from '../texts/template-record';
import { LayoutForm } from './layout-form';

/** The list of layouts, with which mails can begin. */
@Component({
  selector: 'app-template-layout',
  template: `
    <app-list-page
      rowKey="templateLayoutCode"
      exportedBy="identifier"
      add="NEW_LAYOUT"
      emptyTitle="NO_LAYOUTS"
      title="TEMPLATE_LAYOUTS"
      about="TEMPLATE_LAYOUTS_TEXT"
      [actions]="actions"
      [columns]="columns"
      [hasTicks]="false"
      [page]="page"
      [rows]="rows"
      [sortedBy]="{ field: 'identifier' }"
      (left)="rows.reload()"
    >
      <ng-template #form let-row>
        <app-layout-form [row]="row" />
      </ng-template>
    </app-list-page>
  `,
  imports: [LayoutForm, ListPage],
})
export class TemplateLayoutComponent {
  private readonly say = injectSay();
  private readonly service = inject(MailTemplateService);
  private readonly accountID = readUserAccount();

  protected readonly page = openPage('templatelayout', { component: 'TemplateLayoutComponent' });
  /**
   * Class fields are set from top to bottom, so this one has to stay below `page`.
   */
  private readonly domainID = this.page.visitor.domainID;

  protected readonly rows = this.page.load(
    'GetGridData',
    () => this.service.GetTemplateLayoutList(this.domainID, this.accountID),
    [],
  );
  protected readonly columns: readonly GridColumn<MasterRow>[] = [
    { field: 'identifier', title: 'IDENTIFIER', opens: true },
    {
      field: 'isGlobal',
      title: 'OF_ALL_TENANTS',
      text: (row) => (isOn(row['isGlobal']) ? this.say('YES') : '–'),
    },
  ];
  protected readonly actions: ListActions<MasterRow> = {
    name: 'DeleteTemplateLeyout',
    offered: [
      {
        flag: 'DELETE',
        icon: 'delete',
        right: 'delete',
        question: this.say('DELETECONTENTCONFIRMATION', {
          contentType: this.say('TEMPLATELAYOUT'),
        }),
      },
    ],
    send: ([row]) => {
      // The code goes out in upper case: a row with `ab12` asks for `AB12`. Further rows, if there
      // were some, would be ignored.
      const code = String(row?.['templateLayoutCode']).toUpperCase();
      // The blank layout has to come first, so that the row's own values and the flag replace its
      // defaults. Spread at the end, it could overwrite them.
      return this.service.ManageTemplateLayout({
        ...blankLayout(this.page.visitor),
        TemplateIdentifier: '',
        identifier: String(row?.['identifier']),
        templateLayoutCode: code,
        isGlobal: isOn(row?.['isGlobal']),
        flag: 'DELETE',
      });
    },
    replies: templateReplies(this.say, 'TEMPLATELAYOUT'),
  };
}
