/*
 * Shows managers the open feedback on their staff and the course requests they can approve or
 * reject. Both lists load separately, and effects react to them: they share the arrived feedback
 * with other pages, report feedback that turns out to be given, and leave the page when nothing is
 * left. Remarks are kept by request key outside the loaded rows, so a reload doesn't lose them. An
 * answer to a request sends its remark, then clears it and loads the requests again.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';
import type { CatalogueEnrolmentRequest, PendingFeedbackItem } from '#protocol/surveys/feedback';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { FeedbackItems } from '#ui/pending-feedback/feedback-items';
import { feedbackKey, feedbackKind } from '#ui/pending-feedback/feedback-kinds';
import { ManagerFeedbackService } from './manager-feedback.service';
import { staffFeedback } from './staff-feedback';

const replies: ReplyTable = {
  ENROLLAPPROVED: { type: 'success', text: 'ENROLLAPPROVED' },
  ENROLLREJECTED: { type: 'success', text: 'ENROLLREJECTED' },
};

/** The page on which managers give feedback on their team, and answer its requests for courses. */
@Component({
  selector: 'app-managerfeedback-index',
  templateUrl: './manager-feedback.component.html',
  styleUrl: './manager-feedback.component.css',
  imports: [EmptyState, FeedbackItems, TranslatePipe, Waiting],
})
export class ManagerFeedbackComponent extends BaseComponent {
  private readonly feedbackService = inject(RemainingFeedbackService);
  private readonly service = inject(ManagerFeedbackService);

  protected readonly page = openPage('managerfeedback');
  private readonly common = this._base._commonService;
  /**
   * Only these two modules matter here; if neither is ticked, no feedback is requested.
   */
  private readonly modules = this._base._appSessionObject
    .tickedValues('chkFeedBack')
    .filter((module) => ['ELEARN', 'TRAINING'].includes(module));
  /** Whether the user comes from the list of open feedback, which has just loaded the same. */
  private readonly isFromList =
    this._base._navigation.previousUrl.includes('feedback/feedbacklist');
  /**
   * Either false or the rows that the previous page left in the shared service.
   */
  private atHand = this.isFromList && (this.common.getFeedbackData() as PendingFeedbackItem[]);

  protected readonly feedback = load(
    ['theme', 'theme.component', 'loadPendingFeedBack'],
    () => {
      if (!this.modules.length) return of([]);
      // The rows at hand serve one load only. Were they not cleared, each reload would return the
      // same old rows instead of asking the service.
      const { atHand } = this;
      this.atHand = false;
      if (atHand) return of(atHand);
      return this.feedbackService.getFeedbackData(this.page.visitor.domainID, 'ALL', 'REMAINING');
    },
    [],
  );
  /** The last feedback that has arrived. It stays if a reload fails, and so do typed answers. */
  protected readonly known = lastingRows(this.feedback);
  protected readonly staff = computed(() => staffFeedback(this.known.value(), this.modules));
  /** Feedback that may have arrived though its request failed, or was given in another tab. */
  private readonly unsure = signal<PendingFeedbackItem | undefined>(undefined);
  protected readonly requests = this.page.load(
    'getcatuser',
    () => this.service.getcatalogueusers(this.page.visitor.domainID),
    [],
  );
  protected readonly kindOf = feedbackKind;
  /** The manager's remarks on requests. They stay when the list loads again. */
  protected readonly remarks = signal<ReadonlyMap<string, string>>(new Map());

  constructor() {
    super();
    const say = injectSay();
    // Cleared remarks stay in the map as "", which doesn't count as a loss.
    askBeforeLoss(() => [...this.remarks().values()].some(Boolean));
    const [title, name] = [say('MANAGERDASHBOARD'), 'managerfeedback'];
    const icon = 'breadCrumb_managerfeedback';
    this._base._breadCrumbService.add(title, `/${name}`, title, name, icon, true, true);
    // Runs again when the staff feedback or the arrived rows change. The calls are untracked, so
    // signals they read don't trigger it, and the shared service gets a copy of all rows, not only
    // those of the staff.
    effect(() => {
      if (!this.staff().length) return;
      const rows = this.known.value();
      untracked(() => {
        this.common.setFeedbackData([...rows]);
        this.page.log({
          module: 'FEEDBACKLIST',
          section: 'FEEDBACK',
          action: 'FEEDBACKLISTGETPENDING',
          message: 'FEEDBACKLISTGET',
        });
      });
    });
    // Waits until the reload has ended, since the old rows would still contain the item. The item
    // is cleared before the comparison, so each is reported at most once. If it is still in the
    // list, the feedback wasn't given and no message appears.
    effect(() => {
      const item = this.unsure();
      if (!item || !this.feedback.isReady() || this.feedback.isLoading()) return;
      this.unsure.set(undefined);
      if (this.staff().some((one) => feedbackKey(one) === feedbackKey(item))) return;
      const name = item.reporteeName || item.reporteeUserCode;
      untracked(() =>
        this._base._alertService.success(say('STAFF_FEEDBACK_THERE', { name }), true),
      );
    });
    // Both lists must be ready, as one that is still loading looks empty too.
    effect(() => {
      const isIdle = this.feedback.isReady() && this.requests.isReady();
      const isEmpty = !this.staff().length && !this.requests.value().length;
      // Nothing is left to do, so the list would be empty.
      if (this.isFromList && isIdle && isEmpty) void this._base._navigation.navigate(['index']);
    });
  }

  /**
   * Remembers the item for the effect in the constructor, which looks for it once the reload is
   * done.
   */
  protected lookAgain(item: PendingFeedbackItem): void {
    this.unsure.set(item);
    this.feedback.reload();
  }

  /**
   * User 7 with module 12 of type ELEARN gives "7 ELEARN 12", so each request of a user keeps its
   * own remark.
   */
  protected keyOf({ module_ID, moduleType, userID }: CatalogueEnrolmentRequest): string {
    return `${userID} ${moduleType} ${module_ID}`;
  }

  protected note(request: CatalogueEnrolmentRequest, text: string): void {
    // A new map is needed because a signal compares by identity and wouldn't notice a change
    // within the old one.
    this.remarks.update((remarks) => new Map(remarks).set(this.keyOf(request), text));
  }

  protected async catalogueApproval(
    request: CatalogueEnrolmentRequest,
    approve: 0 | 1,
  ): Promise<void> {
    const { module_ID, moduleType, userID } = request;
    const isDone = await this.page.run('catalogueApproval', async () => {
      const reply = await firstValueFrom(
        this.service.catlogueapprove({
          domainID: this.page.visitor.domainID,
          userID,
          module_ID,
          moduleType,
          approve,
          managerRemark: this.remarks().get(this.keyOf(request)) ?? '',
        }),
      );
      // Wrapped in an object, so that even an empty reply is truthy and differs from a run that
      // failed.
      return { reply };
    });
    if (!isDone) this.requests.reload(); // the request may be answered though no answer came
    // Unless the reply is told as a success, the remark stays for another try.
    if (!isDone || !(await this.page.tellInDialog(isDone.reply, replies))) return;
    // Clears the remark once it has been sent, so that leaving the page doesn't ask about it.
    this.note(request, '');
    this.requests.reload();
  }
}
