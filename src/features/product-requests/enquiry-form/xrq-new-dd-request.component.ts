/*
 * Loads or creates an enquiry, saves its answers one by one and finally submits or withdraws it.
 * The code and status signals steer this: without a code the load creates an enquiry, and each new
 * status goes into the signal and the address together. Answers pass from FormAnswers through a
 * check for validity and news into OrderedSaves, keyed by question. Before submission and before
 * leaving, the remaining answers are sent, and what is still invalid or unsaved holds the user
 * back.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, map, type Observable, switchMap, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { isUnanswered } from '#core/refusal';
import { injectShownAddress } from '#core/shown-address';
import { whenDone } from '#core/when-done';
import {
  type EnquiryFormReply,
  type EnquiryRequest,
  XrqEnquiryStatus,
} from '#protocol/product-requests/enquiries';
import { isRefused } from '#protocol/says-no';
import { EmptyState } from '#ui/empty-state/empty-state';
import { injectUploadWait } from '#ui/file-field/upload-wait';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { FormAnswers, type FormQuestion, storedIn } from '../request-field/form-answers';
import { FormSlide } from '../request-field/form-slide';
import { enterRequestTrail } from '../request-trail';
import { XrqManageRequestService } from '../role/xrq-manage-request.service';
import { OrderedSaves } from '../saving/ordered-saves';
import { SaveMark } from '../saving/save-mark';
import { stayUntilSaved } from '../saving/stay-until-saved';
import { statusText } from '../status-text';
import { type ButtonID, buttons, isOpen, isWithdrawn } from './enquiry-status';
import { TenLevels } from './ten-levels';

/** The form of an enquiry for a new product, which people fill in over several days. */
@Component({
  selector: 'app-xrq-newddrequest',
  templateUrl: './xrq-new-dd-request.component.html',
  imports: [EmptyState, FormSlide, PageLink, SaveMark, TenLevels, TranslatePipe, Waiting],
})
export class XRQNewDDRequestComponent extends BaseComponent {
  private readonly _manageRequest = inject(XrqManageRequestService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly mustWait = injectUploadWait();
  private readonly params = inject(ActivatedRoute).snapshot.params;
  private readonly showAddress = injectShownAddress();
  private readonly slide = viewChild(FormSlide);

  protected readonly page = openPage('XRQNewDDRequestModule', {
    component: 'XRQNewDDRequestComponent',
  });
  /** The code of the enquiry in the address, or of the one that was created. */
  protected readonly enquiryCode = signal(String(this.params['enquiryNo'] ?? ''));
  /**
   * A missing or unreadable status becomes 0, since NaN || 0 is 0.
   */
  protected readonly enquiryStatusID = signal(Number(this.params['enquiryStatusID'] ?? 0) || 0);

  /**
   * Fetches the form if there is a code, and creates an enquiry if not. The code is read
   * untracked, so that setting it after the creation doesn't count as a reason to load again.
   */
  protected readonly form = this.page.load<EnquiryFormReply | null>(
    'createForm',
    () =>
      untracked(this.enquiryCode)
        ? this.getProductEnquiryFormFields()
        : this.SaveNewProductEnquiry(),
    null,
  );
  /**
   * There are no questions until a reply is there, nor after a refused creation, whose reply
   * becomes null.
   */
  protected readonly answers = new FormAnswers(
    computed(
      () => this.form.value()?.objEnquiryFormInfo?.objFormInfo?.objFormSectionInfoList ?? [],
    ),
  );
  protected readonly saves = new OrderedSaves<string>((error) =>
    this.page.report(error, 'SaveEnquiryFormFieldValue'),
  );
  /** The error that left open whether the enquiry was created. */
  private lost?: Error;
  /** The last answer that was sent for each question. */
  private readonly sent = new Map<string, string>();

  protected readonly isOpen = computed(() => isOpen(this.enquiryStatusID()));
  protected readonly isLocked = computed(() => isWithdrawn(this.enquiryStatusID()));
  protected readonly statusText = computed(() => statusText(this.enquiryStatusID()));
  protected readonly list = this._base._navigation.addressOf(['xrq', 'managerequest']);
  protected readonly history = computed(() =>
    this._base._navigation.addressOf(['xrq', 'xrqreply'], {
      enquiryNo: this.enquiryCode(),
      enquiryStatusID: this.enquiryStatusID(),
    }),
  );

  /**
   * Whoever leaves gets his remaining answers sent first; saveRest also tells whether something is
   * left that can't be sent.
   */
  constructor() {
    super();
    enterRequestTrail('New Request');
    stayUntilSaved(this.saves, () => this.saveRest());
  }

  /**
   * Without a code both fields are null, as in the request that creates an enquiry. It reads
   * signals, so the loaders call it untracked.
   */
  private request(): EnquiryRequest {
    return {
      ...this._manageRequest.caller(),
      EnquiryStatus_Id: this.enquiryCode() ? this.enquiryStatusID() : null,
      EnquiryCode: this.enquiryCode() || null,
    };
  }

  private getProductEnquiryFormFields(): Observable<EnquiryFormReply | null> {
    return this._manageRequest.GetProductEnquiryFormFields(untracked(() => this.request()));
  }

  /**
   * Creates an enquiry. If an earlier one may exist though no answer came, the user is asked first.
   */
  private SaveNewProductEnquiry(): Observable<EnquiryFormReply | null> {
    // Kept in a constant so that the question and the error thrown after it belong to the same
    // attempt. The dialog opens only on subscription.
    const { lost } = this;
    if (!lost) return this.createEnquiry();
    return defer(() => this.dialogs.confirm('DO_ONCE_MORE', { button: 'TRYAGAIN' })).pipe(
      switchMap((isSure) => {
        // Declining fails with the earlier error again, instead of passing for an empty form.
        if (!isSure) throw lost;
        return this.createEnquiry();
      }),
    );
  }

  private createEnquiry(): Observable<EnquiryFormReply | null> {
    const request = untracked(() => this.request());
    // Read before sending: a request made offline can't have created anything, so only an
    // unanswered one that began online calls for the question next time.
    const wasOnline = navigator.onLine;
    return this._manageRequest.SaveNewProductEnquiry(request).pipe(
      tap({
        error: (error: Error) => {
          if (wasOnline && isUnanswered(error)) this.lost = error;
        },
      }),
      map((reply) => (reply && isRefused(reply) ? null : reply)),
      tap((reply) => {
        const code = reply?.objEnquiryFormInfo?.EnquiryCode;
        if (!code) return;
        const { CM_Draft, PGM_Draft } = XrqEnquiryStatus;
        // The code must be set before the status is entered, because enterStatus builds the
        // address from it.
        this.enquiryCode.set(code);
        this.enterStatus(this._manageRequest.getUserType() === 'CM' ? CM_Draft : PGM_Draft);
      }),
    );
  }

  /** Writes the new status into the address, so that a reload opens the enquiry as it is. */
  private enterStatus(status: number): void {
    this.enquiryStatusID.set(status);
    const words = ['xrq', 'newproduct', this.enquiryCode(), String(status)];
    this.showAddress(this._base._navigation.addressOf(words));
  }

  /** Saves an answer, if it has changed and is valid. */
  protected SaveEnquiryFormFieldValue(one: FormQuestion): void {
    const { code } = one.question;
    // Without a slide there are no faults to consider, and the check of the answer alone decides.
    const isRight = this.answers.isRight(one) && !this.slide()?.faults().includes(code);
    if (!isRight || !this.hasNews(one)) return;
    const EnquiryFieldValue = this.answers.answerOf(code);
    // Noted before the reply, so that the same value isn't sent twice. A failed save therefore no
    // longer counts as news, and isComplete looks for it in saves.unsaved().
    this.sent.set(code, EnquiryFieldValue);
    const own = {
      EnquiryFieldDataCode: '',
      FormCreatorFieldCode: code,
      EnquiryFieldValue: '',
      EnquiryFieldValue2: '',
      EnquiryJsonData: '',
      ...one.record,
    };
    // The order decides: empty defaults, then the stored record, then the code and the new answer.
    // A record with the value "a" and an answer "b" is sent with "b".
    const value = { ...own, FormCreatorFieldCode: code, EnquiryFieldValue };
    // The request is built inside the callback, so it carries the code and status of the moment
    // when the save runs.
    void this.saves.save(code, () =>
      this._manageRequest.SaveEnquiryFormFieldValue({
        objEnquiryFormFieldValueInfo: value,
        ...this.request(),
      }),
    );
  }

  private hasNews({ question: { code }, record }: FormQuestion): boolean {
    // The last value sent counts before the stored one. If "a" is stored, "b" was sent and the
    // user returns to "a", that is news, though it equals the record.
    return this.answers.answerOf(code) !== (this.sent.get(code) ?? storedIn(record));
  }

  /** Saves all answers. Returns whether there is one that can't be saved. */
  private saveRest(): boolean {
    for (const one of this.answers.questions()) this.SaveEnquiryFormFieldValue(one);
    // Valid news has just been marked as sent, so what still differs here was held back as
    // invalid.
    return (
      this.answers.questions().some((one) => this.hasNews(one)) || this.slide()?.hasHalf() === true
    );
  }

  protected move(isForward: boolean): void {
    this.answers[isForward ? 'next' : 'previous']();
    window.scrollTo({ top: 0 });
  }

  /** Withdraws the enquiry, or submits it once all answers are given and saved. */
  protected async SaveProductEnquiryStatus(btnId: ButtonID): Promise<void> {
    // A withdrawal needs a confirmation but no complete answers; a submission is the other way
    // round.
    const isWithdrawal = btnId === 'withDraw';
    const isSure =
      !isWithdrawal ||
      (await this.dialogs.confirm('WITHDRAW_ENQUIRY_SURE', { button: 'WITHDRAW_ENQUIRY' }));
    if (!isSure) return;
    await this.page.run('SaveProductEnquiryStatus', async () => {
      if (!isWithdrawal && !(await this.isComplete())) return;
      const EnquiryStatus_Id = buttons.find((one) => one.btnId === btnId)?.status ?? 0;
      // The new status replaces the current one that request() puts in.
      const request = { ...this.request(), EnquiryStatus_Id };
      await whenDone(this._manageRequest.SaveProductEnquiryStatus(request));
      // Comes after the reply, so that a failed request leaves the status and the address as they
      // were.
      this.enterStatus(EnquiryStatus_Id);
      this._base._alertService.success(isWithdrawal ? 'ENQUIRY_WITHDRAWN' : 'ENQUIRY_SUBMITTED');
    });
  }

  /** Waits until all answers are saved. Shows the first that is missing, wrong or not saved. */
  private async isComplete(): Promise<boolean> {
    if (this.mustWait()) return false;
    this.saveRest();
    // The rest must be sent before this wait, and the unsaved ones read after it, or late failures
    // would be missed.
    await this.saves.settled();
    const unsaved = this.saves.unsaved();
    const unreadable = this.slide()?.faults() ?? [];
    const fault = this.answers.findOnWay(
      (one) =>
        !this.answers.isRight(one) ||
        unsaved.includes(one.question.code) ||
        unreadable.includes(one.question.code),
    );
    if (!fault) return true;
    this._base._alertService.error('ENQUIRY_INCOMPLETE');
    this.answers.goTo(fault);
    // The faulty question may be on another slide, which exists only after the next rendering. The
    // injector is passed because this runs outside an injection context.
    const show = () => this.slide()?.showFault(fault.question.code);
    afterNextRender(show, { injector: this.injector });
    return false;
  }
}
