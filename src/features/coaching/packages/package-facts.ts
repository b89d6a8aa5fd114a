/*
 * Lists the numbers of a package as titled facts, leaving out those that are 0, so that a buyer
 * sees only what the package holds.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CoachingPackage } from './coaching-packages';

/**
 * The order here is the order on the page. Titles must differ, since the template tracks the facts
 * by them.
 */
const facts = [
  ['chatvalidity', 'CHAT_VALIDITY'],
  ['audiovalidity', 'AUDIO_VALIDITY'],
  ['audiocalls', 'AUDIO_CALLS'],
  ['videovalidity', 'VIDEO_VALIDITY'],
  ['videocalls', 'VIDEO_CALLS'],
  ['cost', 'PACKAGE_COST'],
  ['discountedcost', 'DISCOUNTED_COST'],
] as const;

/** The content and price of a package. */
@Component({
  selector: 'app-package-facts',
  template: `
    <p>{{ package().packagedescription | translate }}</p>
    <dl class="facts">
      @for (fact of facts(); track fact.title) {
        <div>
          <dt>{{ fact.title | translate }}</dt>
          <dd>{{ fact.value }}</dd>
        </div>
      }
    </dl>
  `,
  imports: [TranslatePipe],
})
export class PackageFacts {
  readonly package = input.required<CoachingPackage>();

  /**
   * For "ONLY CHAT" three facts remain: validity 1, cost 1000 and reduced price 500.
   */
  protected readonly facts = computed(() =>
    facts
      .map(([member, title]) => ({ title, value: this.package()[member] }))
      .filter(({ value }) => value > 0),
  );
}
