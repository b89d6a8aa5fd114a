import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { injectDayText } from '#core/day-text';
import { Entered } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import { type EndDate, missingEnds } from '#ui/assign-by-excel/end-date';
import { EndDateField } from '#ui/assign-by-excel/end-date-field';
import { Lock } from '#ui/form-row/lock';
import { UserFinder } from '#ui/user-finder/user-finder';
import {
  daysOf,
  type DueExpiry,
  endFault,
  endText,
  lastDay,
  noDueExpiry,
  offeredDays,
} from './due-expiry';

/** The things to assign: for each kind, the ids joined by ",". */
export type ChosenLearning = Partial<
  Pick<
    ObjectsToUser,
    | 'AssessmentIDs'
    | 'CourseIDs'
    | 'DocumentIDs'
    | 'LearningInterventionGroupIDs'
    | 'LearningPathIDs'
  >
>;

/** How many things of a kind are chosen. The title is a text key. */
export interface ChosenCount {
  readonly title: string;
  readonly count: number;
}

const done = '*successfully*';

/**
 * Assigns learning to users. The choice of learning stands inside, that of users and days below it.
 */
@Component({
  selector: 'app-assign-learning',
  templateUrl: './assign-learning.html',
  styles: `
    @layer page {
      .action-bar > p {
        flex-basis: 100%;
      }
      app-end-date-field {
        margin-bottom: var(--s2);
      }
    }
  `,
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
  imports: [EndDateField, Lock, TranslatePipe, UserFinder],
})
export class AssignLearning {
  private readonly alertService = inject(AlertService);
  private readonly injector = inject(Injector);
  private readonly dayText = injectDayText();
  private readonly say = injectSay();
  private readonly service = inject(LearningInterventionGroupService);
  private readonly finder = viewChild.required(UserFinder);
  private readonly endFields = viewChildren(EndDateField);
  private readonly alertDate = viewChild.required<ElementRef<HTMLElement>>('alertDate');

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  readonly about = input.required<string>();
  readonly learning = input.required<ChosenLearning>();
  readonly counts = input.required<readonly ChosenCount[]>();
  /** Takes out what colleagues have deleted since. Resolves with whether there was any. */
  readonly leaveOutGone = input.required<() => Promise<boolean>>();
  /** The text keys for a success. The second is for an assignment to oneself. */
  readonly success = input('ASSIGNSUCCESS');
  readonly ownSuccess = input('ASSIGNSUCCESS');
  /** Whether the list of found users has more columns. */
  readonly inDetail = input(false, { transform: booleanAttribute });
  /** Whether the users stay ticked after the user has assigned something to himself. */
  readonly keepsUsers = input(false, { transform: booleanAttribute });
  /** Called after an assignment, when the choice of learning should be cleared. */
  readonly assigned = output();

  protected readonly users = signal<ReadonlySet<string>>(new Set());
  protected readonly ends = signal(noDueExpiry);
  /** The text key of a fault in the days. */
  protected readonly fault = signal('');
  protected readonly sendsMail = signal(false);
  protected readonly offered = computed(() => offeredDays(this.ends(), new Date()));
  private readonly entered = new Entered(
    () => this.page().can('edit') && [this.learning(), this.users(), this.ends(), this.sendsMail()],
  );
  protected readonly isEmpty = computed(() => !this.counts().some(({ count }) => count));
  protected readonly summary = computed(() => {
    const now = new Date();
    // The last day that results from a number of days. A ticked limit without a day has no effect,
    // which shows here.
    const day = (title: string, end: EndDate) => {
      const last = lastDay(end, now);
      const text = last && this.dayText(last, { day: 'numeric', month: 'long', year: 'numeric' });
      return end.isOn ? [`${this.say(title)}: ${text ?? '–'}`] : [];
    };
    const { due, expiry } = this.ends();
    const counts = [...this.counts(), { title: 'USERS', count: this.users().size }];
    return [
      ...counts.flatMap(({ count, title }) => (count ? [`${this.say(title)}: ${count}`] : [])),
      ...day('DUE_ON', due),
      ...day('EXPIRES_ON', expiry),
    ];
  });

  protected change(part: Partial<DueExpiry>): void {
    this.alertService.clear(); // an earlier message about the days may be wrong now
    const ends = { ...this.ends(), ...part };
    const changed = part.due ?? part.expiry;
    const fault = endFault(ends, new Date(), changed?.by);
    this.ends.set(ends);
    this.fault.set(fault);
    if (fault !== 'DUEEXPDATEVALIDATION') return;
    // An invalid expiry is cleared, while its message stays until the next change. The field must
    // have shown it once, or it wouldn't notice the change.
    const expiry = { ...ends.expiry, date: '' };
    afterNextRender(() => this.ends.set({ ...ends, expiry }), { injector: this.injector });
  }

  /** Scrolls to the message about invalid days after these were typed. */
  protected pointOut({ target }: Event): void {
    const isOfDays = (target as Element).matches('[inputmode=numeric]');
    if (isOfDays && this.fault() === 'DUEEXPDAYSVALIDATION') this.alertDate().nativeElement.focus();
  }

  /** Clears due date and expiry. */
  clearEnds(): void {
    this.ends.set(noDueExpiry);
    this.fault.set('');
  }

  protected assign(toMyself: boolean): Promise<void> {
    return this.page().run('LearningIntervention', async () => {
      const now = new Date();
      this.alertService.clear();
      window.scrollTo({ top: 0 });
      const isReadable = this.endFields().every((field) => field.isReadable());
      if (this.fault() || endFault(this.ends(), now) || !isReadable) {
        this.alertService.error('PLEASEENTERVALIDDATEDAYS');
        return;
      }
      const { due, expiry } = this.ends();
      const [missing] = missingEnds(expiry, due);
      if (missing) {
        this.alertService.error(missing);
        return;
      }
      if (await this.leaveOutGone()()) {
        this.alertService.error('TICKED_GONE');
        return;
      }
      const codes = toMyself ? this.page().visitor.userCode : [...this.users()].join();
      const reply = await firstValueFrom(this.service.assignLiToUsers(this.record(codes, now)));
      const text = toMyself ? this.ownSuccess() : this.success();
      const words = { [done]: { type: 'success', text }, '*': { type: 'error' } } as const;
      if (!this.page().tell(reply, { words, field: 'Response' })) return;
      if (!toMyself || !this.keepsUsers()) this.finder().close();
      this.clearEnds();
      this.sendsMail.set(false);
      this.assigned.emit();
      this.entered.forget();
    });
  }

  private record(UserCode: string, now: Date): ObjectsToUser {
    const { due, expiry } = this.ends();
    return {
      DomainID: this.page().visitor.domainID,
      UserCode,
      CourseIDs: '',
      DocumentIDs: '',
      AssessmentIDs: '',
      LearningPathIDs: '',
      LearningInterventionGroupIDs: '',
      ...this.learning(),
      DueDays: daysOf(due),
      ExipryInDays: daysOf(expiry),
      DueDateTime: endText(due, now),
      ExipryDateTime: endText(expiry, now),
      IsMail: this.sendsMail() ? 'Yes' : 'No',
      Response: '',
    };
  }
}
