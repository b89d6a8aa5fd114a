import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  input,
  linkedSignal,
  output,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Status } from '#data/courses/status';
import { PageLink } from '../page-link';
import { Mark } from '../progress/progress';
import { type Sign, Signs } from './signs';

/** One thing to learn, as lists show it. */
export interface LearnerItem {
  readonly key: string | number;
  readonly name: string;
  /** Type and length, or what a topic is about. */
  readonly about?: string;
  readonly picture?: string;
  readonly status?: Status;
  readonly date?: string;
  readonly isLate?: boolean;
  readonly signs?: readonly Sign[];
  /** Classes by which tenants' stylesheets know it. */
  readonly classes?: string;
  readonly address: string;
  /** What can be done without opening it, such as to enrol. */
  readonly action?: string;
  /** Whether that looks like a link, since few will want it. */
  readonly isAside?: boolean;
}

/**
 * The address behind each row, made when its card is drawn: there may be thousands. It stays the
 * same, though encrypted ids are written differently each time.
 */
export function addressesOnView<Row extends object>(
  make: (row: Row) => string,
): (row: Row) => string {
  const known = new WeakMap<Row, string>();
  return (row) => {
    const address = known.get(row) ?? make(row);
    known.set(row, address);
    return address;
  };
}

/** How many cards are drawn at first, and added whenever the user comes near the last one. */
const step = 48;

/** Cards that lead to something to learn; rows on phones. */
@Component({
  selector: 'app-learner-list',
  template: `
    @if (loading()) {
      <div class="cards" aria-busy="true">
        @for (bone of [1, 2, 3, 4, 5, 6]; track bone) {
          <span class="card">
            <span class="bone picture"></span>
            <span class="bone"></span>
          </span>
        }
      </div>
    } @else {
      <ul class="cards learner-list">
        @for (item of drawn(); track item.key) {
          <li class="responsive_box">
            <a
              class="card course_boxes"
              [class]="item.classes"
              [appLink]="item.address"
              (followed)="opened.emit(item)"
            >
              @if (item.picture) {
                <img class="picture m-widget19__pic" loading="lazy" alt="" [src]="item.picture" />
              }
              <span>
                <strong class="m-widget24__title"
                  ><bdi>{{ item.name }}</bdi></strong
                >
                <span class="m-widget19__body"
                  ><bdi>{{ item.about }}</bdi></span
                >
                @if (item.status?.text; as text) {
                  <em class="state">
                    @if (item.status?.progress; as progress) {
                      <app-mark [of]="progress" />
                    }
                    {{ text | translate }}
                    @if (item.date) {
                      @let isSigned = item.signs?.includes('expired');
                      <em [attr.aria-hidden]="isSigned || null" [class.late]="item.isLate">{{
                        item.date
                      }}</em>
                    }
                  </em>
                }
              </span>
              @if (item.signs; as signs) {
                <app-signs [of]="signs" />
              }
            </a>
            @if (item.action; as action) {
              <button
                type="button"
                [class]="item.isAside ? 'link' : 'ant-btn'"
                attr.aria-label="{{ action | translate }}: {{ item.name }}"
                (click)="acted.emit(item)"
              >
                <span class="view_course_text">{{ action | translate }}</span>
              </button>
            }
          </li>
        }
      </ul>
      @if (drawn().length < items().length) {
        <div #rest></div>
      }
    }
  `,
  styleUrl: './learner-list.css',
  encapsulation: ViewEncapsulation.None,
  imports: [Mark, PageLink, Signs, TranslatePipe],
})
export class LearnerList {
  readonly items = input.required<readonly LearnerItem[]>();
  readonly loading = input(false);
  /**
   * The filters and the order of the items. When they change, the list shows from its beginning.
   */
  readonly choice = input<unknown>();
  readonly opened = output<LearnerItem>();
  readonly acted = output<LearnerItem>();

  private readonly rest = viewChild<ElementRef<HTMLElement>>('rest');
  private readonly count = linkedSignal({ source: this.choice, computation: () => step });
  protected readonly drawn = computed(() => this.items().slice(0, this.count()));

  constructor() {
    afterRenderEffect((onCleanup) => {
      const rest = this.rest()?.nativeElement;
      this.count(); // cards that leave the rest in sight are followed by more
      if (!rest) return;
      const near = new IntersectionObserver(
        ([place]) => {
          if (place?.isIntersecting) this.count.update((count) => count + step);
        },
        { rootMargin: '100%' },
      );
      near.observe(rest);
      onCleanup(() => near.disconnect());
    });
  }
}
