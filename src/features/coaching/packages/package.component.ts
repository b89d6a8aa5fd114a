/*
 * Shows the fixed packages in a list page and supplies the editor as the template for its form.
 * The list page hands a row to that template, and the editor fills itself from it or, without one,
 * starts a new package.
 */
import { Component } from '@angular/core';
import { of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { type CoachingPackage, packageList } from './coaching-packages';
import { PackageEditor } from './package-editor';

/** The list of packages. */
@Component({
  selector: 'app-package',
  template: `
    <app-list-page
      title="COACHING_PACKAGES"
      about="PACKAGES_NOT_KEPT"
      add="NEW_PACKAGE"
      exportedBy="packagename"
      [page]="page"
      [rows]="packages"
      [columns]="columns"
    >
      <ng-template #form let-row>
        <app-package-editor [row]="row" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, PackageEditor],
})
export class PackageComponent extends BaseComponent {
  /**
   * Must stay above packages, whose initializer already uses it.
   */
  protected readonly page = openPage('PackageComponent');
  /**
   * The list is constant, but goes through load as a request would, with an empty list to start
   * from.
   */
  protected readonly packages = this.page.load('packageList', () => of(packageList), []);
  /**
   * A click on the name opens the package.
   */
  protected readonly columns: readonly GridColumn<CoachingPackage>[] = [
    { field: 'packagename', title: 'NAME', opens: true },
    { field: 'packagedescription', title: 'DEFINITION_ABOUT' },
    { field: 'cost', title: 'PACKAGE_COST' },
    { field: 'discountedcost', title: 'DISCOUNTED_COST' },
  ];
}
