import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import { NavigationService } from '#core/navigation.service';
import { injectSay } from '#core/say';
import { LoadFailed } from '../load-failed/load-failed';
import { PageLink } from '../page-link';

/** A box of the home page: its title stands at once, its content when it has arrived. */
@Component({
  selector: 'app-home-box',
  template: `
    <header>
      <h2>{{ title() | translate }}</h2>
      @if (link(); as link) {
        <a [appLink]="address()">{{ link | translate }}</a>
      }
    </header>
    <ng-content select="[above]" />
    @if (of().error()) {
      <app-load-failed text="" [of]="of()" />
    } @else if (!of().isReady()) {
      <div class="bones" aria-busy="true" [style.min-height.px]="height()">
        @for (bone of bones(); track bone) {
          <span class="bone"></span>
        }
      </div>
    } @else if (isEmpty()) {
      <div class="instead norecord">
        <p>{{ empty() | translate }}</p>
      </div>
    } @else {
      <ng-content />
    }
  `,
  imports: [LoadFailed, PageLink, TranslatePipe],
  host: {
    role: 'group', // its links are called as those of others
    '[attr.aria-label]': 'say(title())',
    '[attr.title]': 'null', // no tooltip
  },
})
export class HomeBox {
  private readonly navigation = inject(NavigationService);
  protected readonly say = injectSay();

  readonly title = input.required<string>();
  /** What the box waits for. */
  readonly of = input.required<Loaded<unknown>>();
  readonly isEmpty = input(false);
  /** The text key for an empty box, which says what will appear here. */
  readonly empty = input('NORECORDFOUND');
  readonly link = input('');
  /** Where the link leads, as `navigate` takes it. */
  readonly page = input('');
  /** Pixels that the content will take, so that nothing jumps. */
  readonly height = input(200);
  protected readonly bones = computed(() => [...Array(Math.ceil(this.height() / 48)).keys()]);
  protected readonly address = computed(() => this.navigation.addressOf([this.page()]));
}
