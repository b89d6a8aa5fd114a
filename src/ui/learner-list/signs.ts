import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * What can be seen of a thing to learn beside its status: the classes of the sign and of its entry
 * in the legend, for which tenants' stylesheets have pictures, and its name.
 */
const signs = {
  available: ['Available_class', 'Avai', 'AVAILABLE'],
  locked: ['notAvailable_class', 'postAvai', 'LOCKED'],
  expired: ['Expired_class', 'expired', 'EXPIRED'],
  path: ['lp_class lerning_path', 'legend_lp', 'IN_LEARNING_PATH'],
  preAssessment: ['pre_click', 'preAssess', 'PRE_ASSESSMENT'],
  finalAssessment: ['post_class', 'postAssess', 'FINAL_ASSESSMENT'],
} as const;
export type Sign = keyof typeof signs;

/** The signs of one thing to learn. */
@Component({
  selector: 'app-signs',
  template: `
    @for (sign of of(); track sign) {
      @let name = signs[sign][2] | translate;
      <i role="img" [class]="signs[sign][0]" [attr.aria-label]="name" [title]="name"></i>
    }
  `,
  imports: [TranslatePipe],
  host: { class: 'signs pre_post_assessment' },
})
export class Signs {
  readonly of = input.required<readonly Sign[]>();

  protected readonly signs = signs;
}

/** What the signs in a list mean. */
@Component({
  selector: 'app-legend',
  template: `
    @for (entry of entries(); track entry[1]) {
      <p><i [class]="entry[1]"></i>{{ entry[2] | translate }}</p>
    }
  `,
  imports: [TranslatePipe],
  host: { class: 'courses_legends', id: 'courses_legends' },
})
export class Legend {
  readonly of = input.required<readonly { readonly signs?: readonly Sign[] }[]>();

  protected readonly entries = computed(() => {
    const shown = new Set(this.of().flatMap((item) => item.signs ?? []));
    return (Object.keys(signs) as Sign[])
      .filter((sign) => shown.has(sign))
      .map((sign) => signs[sign]);
  });
}
