/*
 * Assigns one path of assessments to users found by an earlier search. The criteria of that search
 * are found through the address; without them the page leads back to the search. Choosing a path
 * creates one empty period per step, and the bars, the checks and the request are all derived from
 * these. Assigning checks the form first, then sends, clears path and template, and shows the
 * server's answers in the same lines that otherwise hold the faults.
 */
import { Component, computed, effect, inject, signal, viewChildren } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss, Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { handedSearch } from '#data/audiences/handed-search';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import type { PersonFound } from '#protocol/audiences/user-search';
import { pathSearch } from '#protocol/learning-path-admin/learning-paths';
import { numberOf } from '#protocol/number-of';
import { isRefused } from '#protocol/says-no';
import { PeopleFound } from '#ui/audience-user-filter/people-found';
import { ChoiceField, type ChoiceID } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import { PageLink } from '#ui/page-link';
import {
  assignmentSteps,
  noWindow,
  spreadDays,
  type StepWindow,
  windowBars,
  windowFaults,
} from './step-windows';

/** The templates for mails that are sent before a step begins. */
const templates = [1, 2, 3, 4, 5].map((number) => ({
  id: `AssignLearingPathTemplate-${number}`,
  text: `Template ${number}`,
}));
/**
 * Serves both as a text key for the running action and as the name under which it is logged.
 */
const assigning = 'ASSIGNASSESSMENTDRIVENLP';

/** The page that assigns a path of assessments to found users, with a period for each step. */
@Component({
  selector: 'app-admin-assign-lp',
  templateUrl: './assign-lp.component.html',
  styleUrl: './assign-lp.component.css',
  imports: [
    ChoiceField,
    DayField,
    FormRow,
    Lock,
    MessageLines,
    NumbersDirective,
    PageLink,
    PeopleFound,
    TranslatePipe,
  ],
})
export class AssignLpComponent extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);
  private readonly say = injectSay();
  /**
   * The route's parameters are there on subscription, so `requireSync` spares an undefined first
   * value.
   */
  private readonly address = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });

  protected readonly page = openPage('assignlearningpath', { component: 'AssignLpComponent' });
  protected readonly back = ['learningpath/searchuser'];
  protected readonly backAddress = this._base._navigation.addressOf(this.back);
  private readonly criteria = computed(() =>
    handedSearch(this._base._encryptedStorage, this.address().get('param')),
  );
  protected readonly people = this.page.load(
    'getuserList',
    () => {
      // Without criteria nothing is requested, while the effect in the constructor leads away.
      const criteria = this.criteria();
      if (!criteria) return undefined;
      const { Flag, FromDate, MasterData, SearchBy, SearchParam, ToDate } = criteria;
      // The field to search by is sent only along with a text to search for.
      const by = SearchParam ? SearchBy : '';
      const { domainID } = this.page.visitor;
      const days = [FromDate, ToDate] as const;
      return this.pathService
        .getuserList(domainID, by, SearchParam, MasterData, ...days, Flag)
        .pipe(map((people) => people ?? []));
    },
    [],
  );
  protected readonly chosen = signal<readonly PersonFound[]>([]);

  /** Only paths of assessments, since others have no periods. */
  protected readonly paths = this.page.load(
    'getLearningPathList',
    () =>
      this.pathService.getLearningPathList(pathSearch(this.page.visitor.domainID)).pipe(
        map((rows) =>
          (rows ?? [])
            .filter(({ LearningPathType }) => LearningPathType === 'ASSESSMENT')
            .map(({ ID, Name, NoOfSteps = 0 }) => ({
              id: ID,
              text: Name,
              steps: numberOf(NoOfSteps),
            })),
        ),
      ),
    [],
  );
  /**
   * 0 means that no path is chosen, which `faults` relies on.
   */
  protected readonly pathID = signal<ChoiceID>(0);
  protected readonly templates = templates;
  protected readonly template = signal('');
  protected readonly hours = signal('');
  protected readonly mailSwitch = signal(false);
  /**
   * One period per step, in the order of the steps; empty while no path is chosen.
   */
  protected readonly steps = signal<readonly StepWindow[]>([]);
  protected readonly bars = computed(() => windowBars(this.steps()));
  protected readonly lines = signal<readonly MessageLine[]>([]);
  /** Whether the lines are the server's results, not faults in the form. */
  protected readonly responseMsg = signal(false);
  private readonly days = viewChildren(DayField);
  /**
   * Asks the fields themselves, since a day that can't be read yet need not show in `steps`.
   */
  private readonly isHalf = () => this.days().some((day) => !day.isReadable());
  private readonly entered = new Entered(() => [
    this.isHalf(),
    this.pathID(),
    this.template(),
    this.hours(),
    this.mailSwitch(),
    this.steps(),
    this.chosen().map(({ Ref_User_ID }) => Ref_User_ID),
  ]);
  /** Asks before another path is chosen, since its steps need new periods. */
  protected readonly mayLeavePath = askBeforeLoss(
    () => this.isHalf() || this.steps().some((step) => Object.values(step).some(Boolean)),
  );

  constructor() {
    super();
    // Without a search there are no users, so the page leads back to that.
    effect(() => {
      if (!this.criteria()) void this._base._navigation.navigate(this.back);
    });
  }

  /**
   * An id that is not in the list, such as 0, clears the path and its steps. `assignLearningPath`
   * uses this to empty the form.
   */
  protected onLpChange(id: ChoiceID): void {
    // Compared as text, so that 5 and "5" are the same path.
    const path = this.paths.value().find((one) => String(one.id) === String(id));
    this.lines.set([]);
    this.pathID.set(path?.id ?? 0);
    // A path of three steps gets three entries, all the same `noWindow` object. Periods must
    // therefore be replaced by copies, as `change` does, and never altered in place.
    this.steps.set(Array.from({ length: path?.steps ?? 0 }, () => noWindow));
  }

  /** Changes a step's period. The first step's start sets the periods of all others. */
  protected change(at: number, part: Partial<StepWindow>): void {
    const steps = this.steps().map((step, i) => (i === at ? { ...step, ...part } : step));
    // Looks only at what has changed, so clearing the first start or changing its end affects that
    // step alone. A start time of 09:00 in the first step becomes start and end time of all steps,
    // while their dates stay. If date and time come together, the date decides.
    const { startDate, startTime } = part;
    if (at === 0 && startDate) this.steps.set(spreadDays(steps, startDate));
    else if (at === 0 && startTime)
      this.steps.set(steps.map((step) => ({ ...step, startTime, endTime: startTime })));
    else this.steps.set(steps);
  }

  /**
   * Collects all faults at once, in the order in which they are shown. Hours matter only with a
   * template, and then an empty text, "0" and letters all count as missing. Faults of periods are
   * put into words here because the number of the step has to follow the text.
   */
  private faults(): string[] {
    return [
      ...(this.chosen().length ? [] : ['SELECTATLEASTONEUSER']),
      ...(this.pathID() ? [] : ['PLEASESELECTLEARNINGPATH']),
      ...(this.template() && !Number(this.hours()) ? ['ENTERSENDBEFORASSHRS'] : []),
      ...windowFaults(this.steps()).map(({ key, step }) => `${this.say(key)}${step}.`),
    ];
  }

  protected assignLearningPath(): Promise<void> | undefined {
    const faults = this.faults();
    // Reset before the lines are filled, so that faults don't appear as results of an earlier
    // assignment.
    this.responseMsg.set(false);
    this.lines.set(faults.map((text) => ({ text, isRefusal: true })));
    if (faults.length) {
      window.scrollTo({ top: 0 });
      return undefined;
    }
    return this.page.run(
      [this.say(assigning), 'AssignLpComponent', 'assignLearningPath'],
      async () => {
        try {
          // The ids of the users are joined by commas, so 7 and 9 are sent as "7,9". Template and
          // hours are worked into the steps.
          const reply = await firstValueFrom(
            this.pathService.assignLearningPath({
              learningPathID: this.pathID(),
              DomainID: this.page.visitor.domainID,
              isDeepLink: this.mailSwitch(),
              userIDs: this.chosen()
                .map(({ Ref_User_ID }) => Ref_User_ID)
                .join(),
              steps: assignmentSteps(this.steps(), this.template(), this.hours()),
            }),
          );
          // Has to come before the results are set, because it empties `lines` too. The chosen
          // users and the mail switch stay.
          this.onLpChange(0);
          this.template.set('');
          this.hours.set('');
          // What still stands in the form has been sent, so it no longer counts as an unsaved
          // entry.
          this.entered.forget();
          this.responseMsg.set(true);
          // One line for each entry of the reply. A user can be refused although the request
          // itself succeeded, so each response is judged on its own. A null reply gives no lines.
          this.lines.set(
            (reply ?? []).map(({ response, userCode }) => ({
              text: `${response} to ${userCode}`,
              isRefusal: isRefused(response),
            })),
          );
          window.scrollTo({ top: 0 });
          this.log('ASSIGNSUCCESS', 'ASSIGNSUCCESS', 'SUCCESS');
        } catch (error) {
          // Anything can be thrown, so what is not an `Error` is turned into text.
          const message = error instanceof Error ? error.message : String(error);
          this.log(message, 'Assign not successfully', 'NOTSUCCESS');
          // Thrown on, or `run` would take the failure for a success. When the request fails the
          // form keeps its entries, because the clearing comes after the await.
          throw error;
        }
      },
    );
  }

  /**
   * Module, section and action share one code, so log entries differ only in message, result and
   * status.
   */
  private log(message: string, result: string, status: string): void {
    const entry = { module: assigning, section: assigning, action: assigning };
    this.page.log({ ...entry, message, result, status });
  }
}
