import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { PageLink } from '#ui/page-link';

/** What the pages are called; `_TEXT` says what one finds there. */
const titles = {
  brenholtcmsdashboard: 'COMPLIANCE',
  implementationcontrol: 'IMPLEMENTATION_CONTROL',
  effectcontrol: 'EFFECT_CONTROL',
  worldmap: 'REQUESTS_BY_COUNTRY',
} as const;

/** Links to pages of compliance, each with a line on what is there. */
@Component({
  selector: 'app-compliance-links',
  template: `
    <ul class="rows">
      @for (page of pages(); track page) {
        <li>
          <a [appLink]="navigation.addressOf([page])">
            <span>
              <strong>{{ titles[page] | translate }}</strong>
              {{ titles[page] + '_TEXT' | translate }}
            </span>
          </a>
        </li>
      }
    </ul>
  `,
  styles: '@layer page { ul { max-width: 640px; } }',
  imports: [PageLink, TranslatePipe],
})
export class ComplianceLinks {
  protected readonly navigation = inject(NavigationService);

  readonly pages = input.required<readonly (keyof typeof titles)[]>();

  protected readonly titles = titles;
}
