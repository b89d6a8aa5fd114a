/*
 * Lays out two accordion sections, the first marked as open: one holds the mood meter, the other a
 * link to the achievements. The class has no accordion logic; the template only carries the data
 * attributes and CSS classes for it. The embedded mood meter sees from the page address that it
 * isn't on its own page, so it leaves out its heading and begins no breadcrumb trail.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import { MoodMeterComponent } from './mood-meter.component';

/** The page with the mood meter, and a link to the learner's achievements. */
@Component({
  selector: 'app-employeeengagement-index',
  template: `
    <div class="page-head">
      <h1>{{ 'EMPLOYEE_ENGAGEMENT' | translate }}</h1>
    </div>
    <div id="only-one" data-accordion-group>
      <section data-accordion class="accordian_arrow_icon open">
        <h2 class="accordian-header" data-control>{{ 'Moodo Meter' | translate }}</h2>
        <div data-content><app-moodometer-index class="accordian-body" /></div>
      </section>
      <section data-accordion class="accordian_arrow_icon">
        <h2 class="accordian-header" data-control>{{ 'ACHIEVEMENTS' | translate }}</h2>
        <div data-content>
          <p class="accordian-body">
            <a [appLink]="badges">{{ 'SHOW_ACHIEVEMENTS' | translate }}</a>
          </p>
        </div>
      </section>
    </div>
  `,
  styles: `
    app-moodometer-index {
      display: block;
    }
  `,
  imports: [MoodMeterComponent, PageLink, TranslatePipe],
})
export class EmployeeEngagementComponent extends BaseComponent {
  protected readonly page = openPage('employeeengagement');
  /**
   * Worked out once, when the component is created, and handed to appLink.
   */
  protected readonly badges = this._base._navigation.addressOf(['accomplishments']);
}
