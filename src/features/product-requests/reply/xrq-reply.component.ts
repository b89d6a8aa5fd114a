/*
 * Shows what was replied to one enquiry and how its status changed, for the enquiry named in the
 * query parameters. The number from the address feeds two independent loads, so one can fail while
 * the other still shows its list. Without a number neither sends a request. The template reads the
 * loaded lists, and two signals hold the entry whose dialog is open.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { injectDayText } from '#core/day-text';
import { openPage } from '#core/open-page';
import { yearFirst } from '#protocol/dates';
import type {
  EnquiryRequest,
  FeedbackReply,
  StatusHistoryReply,
} from '#protocol/product-requests/enquiries';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { XrqManageRequestService } from '../role/xrq-manage-request.service';
import { statusText } from '../status-text';
import { WorkflowLinks } from '../workflow-links';

/**
 * The protocol declares these lists as possibly missing, so NonNullable comes first and [number]
 * then picks the type of one entry.
 */
type Feedback = NonNullable<FeedbackReply['objEnquiryFeedbackList']>[number];
type Step = NonNullable<StatusHistoryReply['objEnquiryStatusActionHistoryList']>[number];

/** The feedback on an enquiry, and the history of its statuses. */
@Component({
  selector: 'app-xrq-reply',
  templateUrl: './xrq-reply.component.html',
  styles: '@layer page { h2 { margin-block: var(--s4) var(--s1); } }',
  imports: [DialogFrame, EmptyState, LoadFailed, PageLink, TranslatePipe, Waiting, WorkflowLinks],
})
export class XrqReplyComponent extends BaseComponent {
  private readonly service = inject(XrqManageRequestService);
  private readonly dayText = injectDayText();
  private readonly route = inject(ActivatedRoute);

  protected readonly page = openPage('XrqReplyModule', { component: 'XrqReplyComponent' });
  /**
   * The signal's type includes undefined for the time before a first value, hence the optional
   * chaining wherever it is read.
   */
  private readonly query = toSignal(this.route.queryParamMap);
  protected readonly enquiryNo = computed(() => this.query()?.get('enquiryNo') ?? '');
  /** The enquiry's address, if the user comes from there. */
  protected readonly enquiry = computed(() => {
    // Only a link that passes enquiryStatusID offers a way back. For ENQ2001 with status 1 the
    // words become xrq, newproduct, ENQ2001 and 1, in the order that the route of the form
    // expects. Without a status the result is falsy and there is no address.
    const status = this.query()?.get('enquiryStatusID');
    const words = ['xrq', 'newproduct', this.enquiryNo(), status ?? ''];
    return status && this._base._navigation.addressOf(words);
  });
  /**
   * Returning undefined means that there is nothing to ask for. A reply without a list counts as
   * an empty one, so the template needn't tell the two apart.
   */
  protected readonly feedbacks = this.page.load(
    'GetEnquiryFeedbacks',
    () =>
      this.enquiryNo()
        ? this.service
            .GetEnquiryFeedbacks(this.request())
            .pipe(map((reply) => reply?.objEnquiryFeedbackList ?? []))
        : undefined,
    [],
  );
  protected readonly history = this.page.load(
    'GetEnquiryStatusActionHistory',
    () =>
      this.enquiryNo()
        ? this.service
            .GetEnquiryStatusActionHistory(this.request())
            .pipe(map((reply) => reply?.objEnquiryStatusActionHistoryList ?? []))
        : undefined,
    [],
  );
  /**
   * toReversed() makes a copy; reverse() would change the loaded list in place, inside a computed
   * value.
   */
  protected readonly steps = computed(() => this.history.value().toReversed());
  /**
   * Templates see members of the class but no imports, so the function is handed on here.
   */
  protected readonly statusText = statusText;

  /** The rejection and the feedback that show in dialogs. */
  protected readonly rejection = signal<Step | undefined>(undefined);
  protected readonly discussion = signal<Feedback | undefined>(undefined);

  constructor() {
    super();
    this._base._breadCrumbService.addBelow('REPLIES_TO_ENQUIRIES');
  }

  /**
   * The caller's details are spread first, so the status and the code set here win over fields of
   * the same name. The status is 0 whatever the address says.
   */
  private request(): EnquiryRequest {
    return { ...this.service.caller(), EnquiryStatus_Id: 0, EnquiryCode: this.enquiryNo() };
  }

  /**
   * A text in which yearFirst finds no day is shown as it came, rather than as an empty or wrong
   * date.
   */
  protected day(text: string): string {
    const day = yearFirst(text);
    return day ? this.dayText(day, { dateStyle: 'long' }) : text;
  }
}
