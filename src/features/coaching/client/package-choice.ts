/*
 * Lists the packages as buttons and hands the clicked one to the parent, which decides what
 * happens next; no choice is remembered here.
 */
import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type CoachingPackage, packageList } from '../packages/coaching-packages';

/** The choice of a package. */
@Component({
  selector: 'app-package-choice',
  template: `
    <ul class="rows">
      @for (one of packages; track one.packagename) {
        <li>
          <button class="link" type="button" (click)="chosen.emit(one)">
            <span>
              <strong>{{ one.packagename | translate }}</strong>
              {{ one.packagedescription | translate }}
            </span>
          </button>
        </li>
      }
    </ul>
  `,
  imports: [TranslatePipe],
})
export class PackageChoice {
  /**
   * Emits the whole package, so that parents can show its details without looking it up.
   */
  readonly chosen = output<CoachingPackage>();

  /**
   * The template tracks rows by packagename, so the names must differ from one another.
   */
  protected readonly packages = packageList;
}
