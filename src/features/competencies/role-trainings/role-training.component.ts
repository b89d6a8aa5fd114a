/*
 * Shows which trainings are mapped to which roles, and offers the form that adds a mapping. The
 * opened page loads the rows for the visitor's domain, and the template passes page, rows and
 * columns on to the list page. The mapping form is handed over as a template inside that list
 * page; RoleMapping injects a FormHost, which this component does not provide itself.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LnaService } from '#data/competencies/lna.service';
import type { RoleTrainingRow } from '#protocol/competencies/needs-analysis';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { PageLink } from '#ui/page-link';
import { RoleMapping } from './role-mapping';

/** The list of trainings that each role needs. */
@Component({
  selector: 'app-roletraining',
  template: `
    <app-list-page
      title="ROLE_TRAININGS"
      about="ROLE_TRAININGS_ABOUT"
      emptyTitle="NO_ROLE_TRAININGS"
      add="MAP_TRAINING"
      exportedBy="roleName"
      [page]="page"
      [rows]="mappings"
      [columns]="columns"
      [sortedBy]="{ field: 'roleName' }"
    >
      <p>
        <a [appLink]="sheetPage">{{ 'POSITION_SHEET_PAGE' | translate }}</a>
      </p>
      <ng-template #form><app-role-mapping /></ng-template>
    </app-list-page>
  `,
  styles: '@layer page { p { margin-bottom: var(--s2); } }',
  imports: [ListPage, PageLink, RoleMapping, TranslatePipe],
})
export class RoleTrainingComponent extends BaseComponent {
  private readonly service = inject(LnaService);

  /**
   * Has to stand above mappings, which calls it while the fields are being set in their order.
   */
  protected readonly page = openPage('lna', { component: 'roletraining' });
  protected readonly sheetPage = this._base._navigation.addressOf(['lna', 'uploadmapping']);
  protected readonly mappings = this.page.load(
    'Get',
    () => this.service.getAssignedTrainingList(this.page.visitor.domainID),
    [],
  );
  /**
   * The template sorts and exports by the text "roleName", so renaming that field means changing
   * it there too.
   */
  protected readonly columns: readonly GridColumn<RoleTrainingRow>[] = [
    { field: 'roleName', title: 'ROLE_NAME' },
    { field: 'trainingName', title: 'TRAINING' },
  ];
}
