/*
 * Shows one page about recommended badges, chosen by the input `of`, from a fixed table of texts
 * and links. `frame` looks up the entry, `links` turns the names in its `next` into titles and
 * addresses, and the template renders both, with a comment box where the entry asks for one. A new
 * page needs a name in `FrameName`, an entry in the table and a route with the same address. The
 * constructor adds one breadcrumb that is the same for each page.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { FormRow } from '#ui/form-row/form-row';
import { PageLink } from '#ui/page-link';

interface Frame {
  /**
   * The path without a slash at the start. It has to equal the path in `learnerRoutes`, or links
   * to this page find no route.
   */
  readonly address: string;
  readonly title: string;
  /** The text key that says that the page is still empty. */
  readonly text: string;
  /** The pages to which it has links. */
  readonly next: readonly FrameName[];
  /**
   * Left out, rather than false, where the page has no comment box.
   */
  readonly takesComment?: true;
}

type FrameName =
  | 'index'
  | 'team'
  | 'individual'
  | 'myIndividual'
  | 'myLibrary'
  | 'library'
  | 'details'
  | 'feedback';

/**
 * The `Record` type makes the compiler ask for an entry for each `FrameName`, so the lookups by
 * name below can't come back empty.
 */
const frames: Readonly<Record<FrameName, Frame>> = {
  index: {
    address: 'recommendation',
    title: 'RECOMMENDATIONS',
    text: 'NO_RECOMMENDATIONS',
    next: ['team', 'myIndividual'],
  },
  team: {
    address: 'recommendation/teambadges',
    title: 'TEAM_BADGES',
    text: 'NO_TEAM_BADGES',
    next: ['individual', 'library'],
    takesComment: true,
  },
  individual: {
    address: 'recommendation/teambadges/individual',
    title: 'INDIVIDUAL_BADGES',
    text: 'NO_INDIVIDUAL_BADGES',
    next: [],
  },
  myIndividual: {
    address: 'recommendation/teambadges/myindividual',
    title: 'MY_BADGES',
    text: 'NO_BADGES_OF_MINE',
    next: ['myLibrary', 'index'],
  },
  myLibrary: {
    address: 'recommendation/teambadges/mybadgeslibrary',
    title: 'MY_BADGE_LIBRARY',
    text: 'NO_BADGES_IN_LIBRARY',
    next: ['details'],
    takesComment: true,
  },
  library: {
    address: 'recommendation/teambadges/badgeslibrary',
    title: 'BADGE_LIBRARY',
    text: 'NO_BADGES_IN_LIBRARY',
    next: ['details'],
    takesComment: true,
  },
  details: {
    address: 'recommendation/teambadges/badgeslibrary/badgesdetails',
    title: 'BADGE_DETAILS',
    text: 'NO_BADGE_DETAILS',
    next: ['feedback', 'team'],
    takesComment: true,
  },
  feedback: {
    address: 'recommendation/teambadges/badgeslibrary/badgesdetails/badgesfeedback',
    title: 'BADGE_FEEDBACK',
    text: 'NO_BADGE_FEEDBACK',
    next: ['index'],
    takesComment: true,
  },
};

/** A page on badges that colleagues recommend. There are no data for it yet. */
@Component({
  selector: 'app-badge-frame',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ frame().title | translate }}</h1>
        <p>{{ frame().text | translate }}</p>
      </div>
    </div>
    <ul class="rows">
      @for (link of links(); track link.address) {
        <li>
          <a [appLink]="link.address">
            <strong>{{ link.title | translate }}</strong>
          </a>
        </li>
      }
    </ul>
    @if (frame().takesComment) {
      <div class="ant-form-vertical">
        <app-form-row label="BADGE_COMMENT" for="comment">
          <textarea
            class="ant-input"
            id="comment"
            rows="5"
            #words
            [value]="comment()"
            (input)="comment.set(words.value)"
          ></textarea>
          <p>{{ 'BADGE_COMMENT_TEXT' | translate }}</p>
        </app-form-row>
      </div>
    }
  `,
  styleUrl: './badge-frame.css',
  imports: [FormRow, PageLink, TranslatePipe],
})
export class BadgeFrame {
  private readonly base = inject(BaseHelper);
  protected readonly page = openPage('recommendation');

  readonly of = input.required<FrameName>();
  protected readonly frame = computed(() => frames[this.of()]);
  protected readonly links = computed(() =>
    this.frame().next.map((name) => ({
      title: frames[name].title,
      address: this.base._navigation.addressOf(frames[name].address.split('/')),
    })),
  );
  /** The typed comment, which isn't sent anywhere. */
  protected readonly comment = signal('');

  constructor() {
    const say = injectSay();
    const [text, title] = [say('RECOMMENDATION'), say('RECOMMENDATIONS')];
    const [module, icon] = ['Recommendation', 'breadCrumb_Recommendation'];
    // The crumb doesn't depend on `of`, so people get back to the first page from anywhere in the
    // chain. The spec expects exactly one link there on the pages it visits.
    this.base._breadCrumbService.add(text, `/${module}`, title, module, icon, true, true);
  }
}
