/*
 * Turns a list of page names into a list of links, each with a translated title and a line of
 * text. A page's name is both the key into the texts and the segment from which the navigation
 * service builds the address.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { PageLink } from '#ui/page-link';

/** The titles of the pages, and a line on each. */
const links = {
  brenholtcmsdashboard: { title: 'COMPLIANCE', text: 'COMPLIANCE_TEXT' },
  implementationcontrol: { title: 'IMPLEMENTATION_CONTROL', text: 'IMPLEMENTATION_CONTROL_TEXT' },
  effectcontrol: { title: 'EFFECT_CONTROL', text: 'EFFECT_CONTROL_TEXT' },
  worldmap: { title: 'REQUESTS_BY_COUNTRY', text: 'REQUESTS_BY_COUNTRY_TEXT' },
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
              <strong>{{ links[page].title | translate }}</strong>
              {{ links[page].text | translate }}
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

  /**
   * Names are limited to the keys of `links`, so a page without texts doesn't compile. Links show
   * in the order given.
   */
  readonly pages = input.required<readonly (keyof typeof links)[]>();

  /**
   * A template reads only members of its class, so the constant is exposed here.
   */
  protected readonly links = links;
}
