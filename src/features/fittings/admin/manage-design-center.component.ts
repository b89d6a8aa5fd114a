/*
 * Lists the design centres of the visitor's domain, lets administrators activate or deactivate the
 * ticked ones, and opens a form for a single one. The generic list page does the display and gets
 * its columns, actions and rows from here. The loaded centres are the shared state: they are
 * reloaded both when the form reports a save and when the list page emits "left".
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { DesignCenterAction, DesignCenterRecord } from '#protocol/fittings/admin';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { pagesFrom } from '../reports/page-sizes';
import { BomAdminService } from './bom-admin.service';
import { DesignCenterForm } from './design-center-form';
import { centerReplies, isActive } from './design-centers';

/** The list of design centres, to which users send questions about articles. */
@Component({
  selector: 'app-managedesigncenter',
  template: `
    <app-list-page
      title="DESIGN_CENTERS"
      about="DESIGN_CENTERS_ABOUT"
      rowKey="Ref_DesignCenter_ID"
      [actions]="actions"
      [columns]="columns"
      [page]="page"
      [rows]="centers"
      [sizes]="sizes"
      (left)="centers.reload()"
    >
      <ng-template #form let-center>
        <app-design-center-form [center]="center" (saved)="centers.reload()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [DesignCenterForm, ListPage],
})
export class ManageDesignCenterComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(BomAdminService);

  protected readonly page = openPage('managedesigncenter', {
    component: 'managedesigncenter.component',
  });
  /**
   * The false asks for inactive centres as well, since administrators must see them to activate
   * them again.
   */
  protected readonly centers = this.page.load(
    'GetDesignCenterList()',
    () => this.service.GetDesignCenterList(this.page.visitor.domainID, false),
    [],
  );
  protected readonly sizes = pagesFrom(50);
  protected readonly columns: readonly GridColumn<DesignCenterRecord>[] = [
    { field: 'DesignCenterName', title: 'NAME', opens: true },
    { field: 'Address', title: 'CENTER_ADDRESS' },
    {
      field: 'Active',
      title: 'STATUS',
      // Goes by the same test as the tick in the form, so the two can't disagree about a record.
      text: (center) => this.say(isActive(center) ? 'ACTIVE' : 'INACTIVE'),
    },
  ];
  /**
   * Both actions share one request, which differs only in the flag. The flag goes to the server as
   * it stands.
   */
  protected readonly actions: ListActions<DesignCenterRecord, DesignCenterAction['Action']> = {
    name: 'manageDesignCenter()',
    offered: [{ flag: 'ACTIVATE' }, { flag: 'DEACTIVATE' }],
    inTickOrder: true,
    // One request covers all ticked centres. Their ids are joined by commas in the order of
    // ticking: first 5, then 4 gives '5,4'.
    send: (centers, Action) =>
      this.service.managedesigncenter({
        Ref_Domain_ID: this.page.visitor.domainID,
        Ref_DesignCenter_ID: centers.map((one) => one.Ref_DesignCenter_ID).join(),
        Action,
      }),
    replies: centerReplies,
  };
}
