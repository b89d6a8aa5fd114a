/*
 * Shows facts about the client, its tenant and the device as an accordion of three sections, the
 * first of them open. The component only reads: services and browser globals feed one computed
 * list, and the template draws each group as a section and each pair as a term with its value.
 * Group titles and the first half of a pair go through the translation, while the second half
 * appears as it is.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';

/** What support asks people for, on a page that nothing links to. */
@Component({
  selector: 'app-selector1',
  template: `
    <main class="support-facts" id="only-one" data-accordion-group>
      <h1>{{ 'SUPPORT' | translate }}</h1>
      @for (group of groups(); track group.title) {
        <section data-accordion class="accordian_arrow_icon" [class.open]="$first">
          <h2 class="accordian-header" data-control>{{ group.title | translate }}</h2>
          <div data-content>
            <dl class="accordian-body">
              @for (fact of group.facts; track fact[0]) {
                <dt>{{ fact[0] | translate }}</dt>
                <dd>{{ fact[1] }}</dd>
              }
            </dl>
          </div>
        </section>
      }
    </main>
  `,
  styleUrl: './selector.component.css',
  imports: [TranslatePipe],
})
export class SelectorComponent {
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly session = inject(AppSessionObject);

  protected readonly page = openPage('selector');
  /**
   * The template tracks groups by title and facts by their first entry, so titles must differ in
   * the list, and labels within a group. Browser and screen are plain reads, not signals: a change
   * in them alone brings no new computation.
   */
  protected readonly groups = computed(() => [
    {
      title: 'APPLICATION',
      facts: [
        ['VERSION', this.commonService.getVersion()],
        ['LANGUAGE', this.session.text(enAppSession.defaultLanguage)],
      ],
    },
    {
      title: 'TENANT',
      facts: [
        ['NAME', this.session.readSettings('txtProjectTitle').txtProjectTitle],
        ['NUMBER', this.session.text(enAppSession.domainID)],
        ['KIND', this.multiTenancy.currentDomainModel],
      ],
    },
    {
      title: 'DEVICE',
      facts: [
        ['DEVICE', this.device.platform],
        ['BROWSER', navigator.userAgent],
        ['SCREEN', `${screen.width} × ${screen.height}`],
      ],
    },
  ]);
}
