import { afterNextRender, Component, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, NavigationCancel } from '@angular/router';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import { lastingReason, TakenOver } from '#core/refusal';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { TenantEdition } from '#data/edition';
import { pathsAround } from '#data/learning-paths/paths-around';
import { newsOf } from '#data/learning-paths/step-news';
import { keep } from '#protocol/course-run/waiting-progress';
import { replyText } from '#protocol/reply-text';
import { isWelcome } from '#protocol/sign-in/v10-record';
import { AlertComponent } from '#ui/alert/alert.component';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LaunchAssessmentQuizComponent } from '#ui/quiz/launch-assessment-quiz.component';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { assessmentEditions } from './assessments-edition';
import { LaunchCredential } from './launch-credential';

/** The page's state in the browser's history, which a reload keeps. */
interface PageState {
  /** Whether an attempt has begun here. Another one begins only by the learner's click. */
  readonly hasBegun?: boolean;
  /** The tenant for which the address has signed the learner in. */
  readonly domainID?: string;
}

/** An error: the sign-in in the address isn't valid. */
class LinkRefused extends Error {}

/** The page for links of other systems, which sign the learner in and open an assessment. */
@Component({
  selector: 'app-assessment-launch',
  template: `
    <main class="quiz-page">
      <app-alert />
      <app-launch-assessment-quiz
        #quiz
        (onAssessFormSubmit)="markBegun(true)"
        (resultPutAway)="isOver.set(true)"
      />
      @if (!isNamed) {
        <app-empty-state title="NO_ASSESSMENT_NAMED" text="NO_ASSESSMENT_NAMED_TEXT" />
      } @else if (failure() === 'refused') {
        <app-empty-state title="LINK_REFUSED" text="LINK_REFUSED_TEXT" />
      } @else if (failure() || quiz.hasFailed()) {
        <app-load-failed
          [title]="failure() === 'late' ? 'DEVICE_TAKEN_OVER' : 'LOAD_FAILED'"
          (retry)="start()"
        />
      } @else if (isOver()) {
        <app-empty-state
          title="ATTEMPT_OVER"
          text="ATTEMPT_OVER_TEXT"
          button="START_NEW_ATTEMPT"
          (act)="startAnew()"
        />
      }
    </main>
  `,
  styles: `
    .quiz-page {
      width: min(100%, 960px);
      margin-inline: auto;
      padding: var(--s3) var(--page-edge);
    }
  `,
  imports: [AlertComponent, EmptyState, LaunchAssessmentQuizComponent, LoadFailed],
})
export class AssessmentLaunch extends BaseComponent {
  private readonly assessments = inject(AssessmentListStore);
  private readonly edition = inject(TenantEdition).of(assessmentEditions);
  private readonly end = inject(DestroyRef);
  private readonly launchCredential = inject(LaunchCredential);
  private readonly loginService = inject(LoginService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly page = openPage('Assessment', { component: 'launchAssessment' });
  private readonly parameters = inject(ActivatedRoute).snapshot.params as Record<string, string>;
  private readonly quiz = viewChild.required(LaunchAssessmentQuizComponent);

  private readonly assessmentID = this.id(
    this.parameters['assessmentID'] ?? this.parameters['assessID'],
  );
  protected readonly isNamed = this.assessmentID > 0;
  /**
   * Why the sign-in has failed. A refused one isn't tried again, since that may lock the account.
   */
  protected readonly failure = signal<'failed' | 'late' | 'refused' | undefined>(undefined);
  /** Whether the attempt has ended, so that the learner is asked before another one begins. */
  protected readonly isOver = signal(false);
  private readonly credential = this.launchCredential.take();
  private state = history.state as PageState | null;

  constructor() {
    super();
    if (!this.isNamed) return;
    this.outbox.watch(); // the app's frames do this, but the page has none
    // After a cancelled navigation, the address has lost the page's state.
    this._base._navigation.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationCancel) this.remember({});
    });
    afterNextRender(() => void this.start());
  }

  protected async start(): Promise<void> {
    this.failure.set(undefined);
    this.isOver.set(false);
    const quiz = this.quiz();
    quiz.assessmentID = this.assessmentID;
    quiz.courseID = this.id(this.parameters['courseID']);
    // The page opens again after the sign-in, without the credential in its address.
    if (this.parameters['crunch']) return this.signIn();
    const { domainID = '', hasBegun = false } = this.state ?? {};
    quiz.domainID = domainID;
    await quiz.loadAssessmentDataAndInitialize({ isBegun: hasBegun });
    if (this.end.destroyed) return;
    if (quiz.isActive()) {
      this.markBegun(true);
      void this.owePaths();
    } else this.isOver.set(!quiz.hasFailed());
  }

  /**
   * Lets the outbox tell all learning paths around the assessment once the server has its result, so
   * that they count it.
   */
  private async owePaths(): Promise<void> {
    const { assessmentID: id, page } = this;
    // Without an answer, a path counts it when it opens.
    const record = await this.assessments.find(String(id), '').catch(() => undefined);
    const paths = pathsAround(record);
    const { pathNewsBody: body } = this.edition;
    const moduleName = 'Assessment';
    for (const pathID of paths) {
      const recounts = [{ pathID: Number(pathID), moduleName, moduleID: id, body }] as const;
      keep(newsOf({ kind: 'ASSESSMENT', id, recounts }, page.visitor));
    }
    if (paths.length) void this.outbox.sendLatest(); // the attempt may have ended by now
  }

  protected startAnew(): Promise<void> {
    this.markBegun(false);
    return this.start();
  }

  /**
   * Remembers that an attempt has begun, so that a reload or the way back doesn't start another.
   */
  protected markBegun(hasBegun: boolean): void {
    this.remember({ hasBegun });
  }

  private remember(change: PageState): void {
    this.state = { ...this.state, ...(history.state as object | null), ...change };
    history.replaceState(this.state, '');
  }

  /** Signs in by the address. After a failure nobody else who is signed in here may go on. */
  private signIn(): Promise<void> {
    const operation = 'decryptSessionAndAssignToStorage()';
    const run = () =>
      this.useCredential().catch((error: unknown) => {
        const isRefused = error instanceof LinkRefused || lastingReason(error);
        const isLate = error instanceof TakenOver;
        this.failure.set(isRefused ? 'refused' : isLate ? 'late' : 'failed');
        this.page.report(error, operation);
      });
    return this.page.run(operation, run);
  }

  /**
   * Signs in by the credential, which is valid once. Until that succeeds, a mark stays in the
   * address, so that a reload doesn't open the assessment for another signed-in user.
   */
  private async useCredential(): Promise<void> {
    if (!this.credential) throw new LinkRefused('It has been used');
    const credential = this._base._encryptedStorage.decrypt(this.credential);
    const [userCode = '', password = '', domainID = ''] = credential.split(':');
    const user = await firstValueFrom(this.loginService.login(userCode, password, domainID));
    if (!isWelcome(replyText(user, 'Message'))) throw new LinkRefused('The server has refused it');
    if (this.page.isOvertaken(user)) return;
    await this.loginService.setUserSession(user, password, false, userCode);
    const { router } = this._base._navigation;
    const state: PageState = { domainID };
    const address = this.launchCredential.withoutIt(router.url);
    await router.navigateByUrl(address, { replaceUrl: true, state });
  }

  private id(parameter: string | undefined): number {
    return this._base._encryptedStorage.idIn(parameter);
  }
}
