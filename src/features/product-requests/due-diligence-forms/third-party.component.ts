/*
 * Lets a third party fill in, correct and submit the questionnaire of the first request addressed
 * to it. The signals start from answers given earlier or, without them, from the request's own
 * data; put() and the file handler then change them. The computed answers bundle the four signals,
 * and feed the list of open points, the check on leaving and the submission. Field order matters,
 * because initialisers run from top to bottom and later ones read request, before and page.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import type { PersonRow, Questionnaire, ShareholderRow } from '../due-diligence/questionnaire';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FormRow } from '#ui/form-row/form-row';
import { LevelForm } from '../level-form/level-form';
import { LevelSteps } from '../level-form/level-steps';
import { answered } from '../level-form/levels';
import { EntryRows } from './entry-rows';
import { Filed } from './filed';
import { OpenPointList } from './open-point-list';
import { openPoints, openRows } from './open-points';
import { questionnaireLevels, questionnaireStages } from './questionnaire-levels';

/** The questionnaire that a third party fills in for due diligence. */
@Component({
  selector: 'app-disclaimer-thirdparty',
  templateUrl: './third-party.component.html',
  styles: `
    @layer page {
      .certificate {
        margin-top: var(--s3);
      }
      .closing {
        display: flex;
        gap: var(--s1);
        align-items: baseline;
        margin-top: var(--s3);
      }
    }
  `,
  imports: [EmptyState, EntryRows, Filed, FormRow, LevelForm, OpenPointList, TranslatePipe],
})
export class ThirdPartyComponent extends BaseComponent {
  private readonly requests = inject(DueDiligenceRequests);

  protected readonly page = openPage('ThirdPartyModule', { component: 'ThirdPartyComponent' });
  /**
   * Looked up once, when the component is created. Without a request to this user it stays
   * undefined: the form starts with blank request data and submitting does nothing.
   */
  protected readonly request = this.requests.rows().find(({ isToUser }) => isToUser);
  /**
   * Earlier answers to the same request, or undefined if there is no request. The signals below
   * take their starting values from here.
   */
  private readonly before = this.request && this.requests.answersTo(this.request);

  protected readonly levels = questionnaireLevels;
  protected readonly stages = questionnaireStages;
  /**
   * The number of steps follows the list of levels, twelve at present. Earlier answers make
   * wasSubmitted true from the start.
   */
  protected readonly steps = new LevelSteps({
    totalLevel: questionnaireLevels.length,
    stopsAtProgress: true,
    startsSubmitted: true,
    wasSubmitted: Boolean(this.before),
  });

  protected readonly blankPerson: PersonRow = { name: '', panNumber: '', addr: '' };
  protected readonly blankShareholder: ShareholderRow = { shareHoldname: '', perOwnerShip: '' };
  protected readonly personFields = [
    { name: 'name', label: 'NAME' },
    { name: 'panNumber', label: 'PERSON_PAN' },
    { name: 'addr', label: 'PERSON_ADDRESS' },
  ] as const;
  protected readonly shareholderFields = [
    { name: 'shareHoldname', label: 'SHAREHOLDER' },
    { name: 'perOwnerShip', label: 'SHARE_PERCENT' },
  ] as const;
  /**
   * Built like the other value keys, from level number and name. Level 12 is the last one, so a
   * level added before or after it calls for a new number here.
   */
  protected readonly closingTick = 'level12.isCheckbox';

  /**
   * asReceived() runs only if there are no earlier answers, so corrections made by the third party
   * are not overwritten with the request's data.
   */
  protected readonly values = signal(this.before?.values ?? this.asReceived());
  /** The chosen files. Only their names are kept, since nothing is uploaded. */
  private readonly certificateOfIncorporation = signal(this.before?.certificates ?? []);
  /**
   * Undefined until a file is chosen; of several files, the first one's name is given.
   */
  protected readonly certificateOfIncorporationName = computed(
    () => this.certificateOfIncorporation()[0],
  );
  /**
   * A first visit starts with one blank row. An earlier answer with an empty list stays empty,
   * since the fallback applies to null and undefined only.
   */
  protected readonly persons = signal(this.before?.persons ?? [this.blankPerson]);
  protected readonly shareholders = signal(this.before?.shareholders ?? [this.blankShareholder]);
  private readonly answers = computed((): Questionnaire => ({
    values: this.values(),
    certificates: this.certificateOfIncorporation(),
    persons: this.persons(),
    shareholders: this.shareholders(),
  }));
  /**
   * Gaps in the keyed values come first, then those in the rows, which openPoints does not get to
   * see. Both are worked out again after a change to the answers.
   */
  protected readonly points = computed(() => [
    ...openPoints(questionnaireLevels, this.values()),
    ...openRows(this.answers()),
  ]);
  /**
   * Turns true once the answers are stored, which blocks a second submission and ends the check on
   * leaving. It starts false even with earlier answers, so these can be submitted again on a new
   * visit.
   */
  protected readonly showMessage = signal(false);
  private readonly form = viewChild(LevelForm);
  /**
   * Gives false after submission, and before it a snapshot of the answers together with the form's
   * isHalf(). The form is a view query and may still be undefined, hence the optional call.
   */
  protected readonly entered = new Entered(
    () =>
      !this.showMessage() && [
        { ...this.answers(), values: answered(this.values()) },
        this.form()?.isHalf(),
      ],
  );

  constructor() {
    super();
    const { _breadCrumbService: trail } = this._base;
    const icon = 'breadCrumb_thirdparty';
    const address = '/manageduediligence/thirdparty';
    trail.add('THIRDPARTY', address, 'Third Party', 'thirdparty', icon, true, true);
  }

  /** The request's data on the third party, which it may correct. */
  private asReceived(): Questionnaire['values'] {
    // The empty object lets the destructuring work without a request, and the defaults then turn
    // the missing fields into empty text.
    const {
      DeligenceNo = '',
      mulItem = '',
      thirdPartyName = '',
      country = '',
    } = this.request ?? {};
    // The keys must match the names in the first level of questionnaireLevels. The request's
    // country fills the address field, and the closing question of that level starts out answered
    // with yes.
    return {
      'level1.dueDiligenceId': DeligenceNo,
      'level1.thirdPartyEngagementType': mulItem,
      'level1.legalName': thirdPartyName,
      'level1.fullAddress': country,
      'level1.yourContactat3rdParty': this.page.visitor.fullName,
      'level1.workEmailId': this._base._appSessionObject.text(enAppSession.Email),
      'level1.allDetailsAbove': 'yes',
    };
  }

  /**
   * Copies the record instead of changing it, because a signal compares by identity and the
   * computed values would miss a change in place.
   */
  protected put(key: string, value: string): void {
    this.values.update((values) => ({ ...values, [key]: value }));
  }

  protected fileChangeCertificateOfIncorporation(files: FileList | null): void {
    // A null or empty list leaves the earlier choice as it is. A new choice replaces the former
    // names rather than adding to them.
    if (files?.length) this.certificateOfIncorporation.set(Array.from(files, ({ name }) => name));
  }

  protected submitFormData(): Promise<void> {
    return this.page.run('submitFormData', async () => {
      // Without a request there is nothing to answer, and after a submission the message is
      // already showing.
      if (!this.request || this.showMessage()) return;
      // Awaited before the steps and the message change: if storing fails, neither runs, and the
      // form still counts as not submitted.
      await this.requests.answer(this.request, this.answers());
      this.steps.submitFormData();
      this.showMessage.set(true);
    });
  }
}
