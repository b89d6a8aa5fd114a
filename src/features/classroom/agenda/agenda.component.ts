/*
 * Builds the page of one training from two encrypted parameters of the address, the batch and the
 * role. Both are read as signals, so a new address loads the agenda again, and the answers,
 * actions, certificate, feedback form and next step are computed from what arrives. Apart from
 * leaving for the calendar, the user's actions first set `stays`, which withdraws the next step of
 * a learning path, and then open a dialog, a file or another page. When an answer has been given,
 * the agenda is reloaded.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { openExternal, outsideAddress } from '#core/open-external';
import { openPage } from '#core/open-page';
import { lastingReason } from '#core/refusal';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import { answerOf } from '#data/classroom/training-batches';
import { TrainingMasterDataService } from '#data/classroom/training-master-data.service';
import { CourseCertificate, whyNotShown } from '#data/courses/course-certificate';
import { TenantEdition } from '#data/edition';
import { LearningLink } from '#data/learning-link';
import { CoursePaths } from '#data/learning-paths/course-paths';
import type { PathStep } from '#data/learning-paths/path-steps';
import { WayHere } from '#data/way-here';
import type { AgendaAssessment, AgendaDocument } from '#protocol/classroom/agenda';
import type { OwnAnswer, TrainingRole } from '#protocol/classroom/trainings';
import { dayText } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { AgendaView } from '#ui/agenda-view/agenda-view';
import { injectDayName } from '#ui/agenda-view/day-name';
import { readAgenda } from '#ui/agenda-view/read-agenda';
import { CourseStage } from '#ui/course-stage/course-stage';
import { DocumentDialog } from '#ui/document-dialog/document-dialog';
import type { DocumentLook } from '#ui/document-dialog/document-look';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FailedLine } from '#ui/load-failed/failed-line';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { NextStep } from '#ui/next-step/next-step';
import { PageLink } from '#ui/page-link';
import { Mark } from '#ui/progress/progress';
import { type TrainingAction, TrainingActions } from '../training-actions/training-actions';
import { openAnswers, OwnAnswers } from '../own-answer';
import { documentKind } from './document-kind';

const failedLoad = ['agenda', 'agenda.component', 'getTrainingAgendaDetails()'] as const;

/**
 * Pairs of an action and the key of its text, for each role. The type asks for an entry per
 * `TrainingRole`, so a new role doesn't compile until it is listed here.
 */
const roleActions: Readonly<Record<TrainingRole, readonly (readonly [TrainingAction, string])[]>> =
  {
    USER: [],
    MANAGER: [
      ['requests', 'VIEWNOMINATIONREQUEST'],
      ['nominate', 'NOMINATE_STAFF'],
      ['participants', 'LISTOFPARTICIPANTS'],
    ],
    TRAINER: [
      ['attendance', 'MARKATTENDANCE'],
      ['codes', 'SESSIONQRCODE'],
      ['participants', 'LISTOFPARTICIPANTS'],
    ],
  };

/** The page of a training, for learners, managers and trainers, with the actions of each. */
@Component({
  selector: 'app-agenda',
  templateUrl: './agenda.component.html',
  styleUrl: './agenda.component.css',
  imports: [
    AgendaView,
    CourseStage,
    DocumentDialog,
    EmptyState,
    FailedLine,
    LoadFailed,
    Mark,
    NextStep,
    PageLink,
    TrainingActions,
    TranslatePipe,
    Waiting,
  ],
})
export class AgendaComponent extends BaseComponent {
  private readonly _agendaService = inject(TrainingMasterDataService);
  private readonly certificate = inject(CourseCertificate);
  private readonly device = inject(Device);
  private readonly learningLink = inject(LearningLink);
  private readonly say = injectSay();
  private readonly session = this._base._appSessionObject;
  private readonly wayHere = inject(WayHere);
  protected readonly dayName = injectDayName();

  protected readonly page = openPage({
    module: 'GETAGENDA',
    section: 'AGENDA',
    action: 'GETAGENDADETAILS',
    message: 'GETAGENDADETAILS',
  });
  private readonly answers = new OwnAnswers(this.page);

  /** The address's parameters, which change when the next step of a path is another training. */
  private readonly parameters = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  protected readonly trainingBatch_ID = computed(() =>
    this._base._encryptedStorage.idIn(this.parameters().get('trainingBatchID') ?? ''),
  );
  /** The role in the address. It is sent as it is. */
  private readonly tab = computed(() => this.roleIn(this.parameters().get('userType')));
  /**
   * Case doesn't matter: "Trainer" gives TRAINER. Any other word falls back to USER, the role
   * without entries in `roleActions`.
   */
  protected readonly role = computed((): TrainingRole => {
    const role = this.tab().toUpperCase();
    return role === 'MANAGER' || role === 'TRAINER' ? role : 'USER';
  });

  private readonly loaded = load(failedLoad, () => {
    const { domainID } = this.page.visitor;
    const batch = this.trainingBatch_ID();
    // Without a batch there is nothing to ask for, and no request is sent.
    if (!batch) return undefined;
    // Wraps the single reply in a list, or gives an empty list for null, because `lastingRows`
    // works on rows. `agenda` takes the first entry out again.
    return this._agendaService
      .getTrainingAgendaDetails(domainID, batch, this.tab())
      .pipe(map((details) => (details ? [details] : [])));
  }, []);
  /** The last agenda that has arrived, or none. It stays if a reload fails. */
  protected readonly details = lastingRows(this.loaded);
  /**
   * Tells a refusal that will last from a failure that is worth another try. A 404 is of the first
   * kind, a 500 of the second.
   */
  protected readonly isRefused = computed(() => lastingReason(this.details.error()) !== undefined);
  /**
   * Before the first reply there is no entry, so the header is missing. Whatever is computed from
   * the agenda has to cope with that.
   */
  protected readonly agenda = computed(() => readAgenda(this.details.value()[0], this.role()));
  protected readonly answer = computed(() => {
    const { header } = this.agenda();
    if (!header || this.role() === 'MANAGER') return undefined;
    const { ManagerStatus, UserStatus } = header;
    const isTrainer = this.role() === 'TRAINER';
    // A trainer's manager doesn't answer, so his own answer counts for both.
    return answerOf({ UserStatus, ManagerStatus: isTrainer ? UserStatus : ManagerStatus });
  });
  /** The answers that the user can still give. There are none once nothing is left to attend. */
  protected readonly openAnswers = computed(() => {
    // Looks for a session that is neither past nor fully attended. With two sessions to come and
    // the first one done, the second keeps the answers open; once that is done too, none are left.
    const { header, sessions } = this.agenda();
    const isAsked =
      header &&
      this.role() !== 'MANAGER' &&
      sessions.some(({ attendance, isPast }) => !isPast && attendance?.progress !== 'done');
    // `isAsked` includes the check for a header, and TypeScript carries it over to `header` here
    // because both are constants.
    return isAsked ? openAnswers(header, this.role()) : [];
  });
  /** The actions of managers and trainers. Without a session, nobody can attend. */
  protected readonly roleActions = computed(() =>
    roleActions[this.role()].filter(
      ([action]) => action !== 'attendance' || this.agenda().sessions.length,
    ),
  );
  protected readonly sessions = computed(() =>
    this.agenda().sessions.map(({ SessionName = '', TimingID }) => ({
      timingID: TimingID,
      name: SessionName,
    })),
  );

  /**
   * Read once, when the page is built. Spaces and case don't count, so " yes " is a YES.
   */
  private readonly isCertificateBtn =
    this.session.readSettings('rbtCertificate').rbtCertificate.trim().toUpperCase() === 'YES';
  private readonly trainingFeedback = this.session.tickedValues('chkFeedBack').includes('TRAINING');
  /** Whether there is a certificate, which bears the last day: none while sessions are to come. */
  protected readonly hasCertificate = computed(() => {
    // `every` is true for an empty list, so without sessions `isUserPresent` decides. A session
    // counts as soon as it has an attendance entry, whatever that entry says.
    const { isUserPresent, sessions } = this.agenda();
    return this.isCertificateBtn && isUserPresent && sessions.every(({ attendance }) => attendance);
  });
  protected readonly feedbackForm = computed(() => {
    const { header, trainingAttended } = this.agenda();
    const form = numberOf(header?.FF_ID);
    // The address stays empty unless feedback on trainings is ticked in the settings, the training
    // was attended and the form has a number other than 0.
    if (!this.trainingFeedback || !trainingAttended || !form) return '';
    const { _encryptedStorage, _navigation } = this._base;
    // The order matters, as these become the last parts of the address: the batch, the form and a
    // fixed 0.
    const ids = [this.trainingBatch_ID(), form, 0].map((id) => _encryptedStorage.addressId(id));
    return _navigation.addressOf(['feedback', 'feedbackform', ...ids], { on: 'training' });
  });
  protected readonly calendar = this._base._navigation.addressOf(['classroomtraining']);
  /** Whether the page can be printed, which the phone app can't. */
  protected readonly canPrint = !this.device.isPhone;
  /** The address of the editor; "" for users who aren't administrators. */
  protected readonly editor = computed(() => {
    const { _encryptedStorage } = this._base;
    if (!this.session.isAdministrator() || this.device.isPhone) return '';
    const words = [this.trainingBatch_ID(), this.tab()].map((id) =>
      _encryptedStorage.addressId(id),
    );
    // This address is joined by hand, so its parts are encoded. A slash inside one of them would
    // otherwise split it in two.
    return `/admin/classroomtraining/tmsadminview/${words.map(encodeURIComponent).join('/')}`;
  });

  /** The learning path that led here. */
  private readonly launchedFromLP = computed(() => {
    // Read only to depend on it: when the address changes, the path is looked up again, even if
    // the role is still USER.
    this.parameters();
    return this.role() === 'USER' ? this.wayHere.path : '';
  });
  protected readonly paths = new CoursePaths(
    computed(() => {
      // If no path led here, `ids` is empty and there is no next step to offer.
      const from = this.launchedFromLP();
      return { own: this.trainingBatch_ID(), ids: from ? [from] : [], from };
    }),
    this.page.visitor,
    {
      // The batch ID of a step is text, so the page's own 31 is compared as "31". The kind is
      // checked as well, because steps of other kinds have numbers of their own.
      isOwn: ({ batchID, kind }, own) => kind === 'TMS' && batchID === String(own),
      listKey: 'b2clearningpath',
      place: ['agenda', 'agenda.component'],
      isPortal: inject(TenantEdition).isB2c(),
    },
  );
  /**
   * Whether the user has done something here, so that the next step of his path doesn't open by
   * itself.
   */
  private readonly stays = signal(false);
  /**
   * Waits for the header, so that nothing is offered for an agenda that hasn't arrived. Among
   * several paths, the first one with a next step wins.
   */
  protected readonly nextStep = computed(() =>
    this.stays() || !this.agenda().header ? undefined : this.paths.list().find(({ next }) => next),
  );

  protected readonly acting = signal<TrainingAction | undefined>(undefined);
  protected readonly shownDocument = signal<
    { readonly address: string; readonly name: string; readonly look: DocumentLook } | undefined
  >(undefined);

  constructor() {
    super();
    const [title, module] = [this.say('AGENDA'), this.say('CLASSROOMTRAINING')];
    this._base._breadCrumbService.add(
      title,
      '/classroomtraining',
      module,
      'classroomtraining',
      'breadCrumb_classroom',
    );
    // The component stays in place when the next step is another training, so the mark is cleared
    // whenever the batch changes. Otherwise, having done something on the first training would
    // withhold the next step on the second. Reading the batch is what ties the effect to it.
    effect(() => {
      this.trainingBatch_ID();
      untracked(() => this.stays.set(false));
    });
    // His trainer may have marked him meanwhile. Managers and trainers have forms here.
    whenBack(() => {
      if (this.role() !== 'USER') return;
      // If this request fails, `details` keeps the agenda that was there before.
      renewShown(this.loaded);
      // The paths are asked for again only while one of them doesn't count this training as done.
      // After that, a renewal could bring nothing new about it.
      if (this.paths.list().some(({ isHereDone }) => !isHereDone)) void this.paths.renew();
    });
  }

  /**
   * Notes that the user has acted. The note holds until the batch in the address changes.
   */
  protected closeLP_Popup(): void {
    this.stays.set(true);
  }

  protected loadNextLPItem(step: PathStep, pathID: string): void {
    this.closeLP_Popup();
    // `step` may give no link, and then nothing opens.
    void this.learningLink.step(step, pathID)?.open(step.kind === 'TMS');
  }

  protected redirecttoClassroomTraining(): void {
    this.page.log({ module: 'BACK', section: 'AGENDA', action: 'BACK', message: 'BACK' });
    void this._base._navigation.leaveFor(['classroomtraining']);
  }

  protected redirectToAssessment({ AssessmentID, TopicID }: AgendaAssessment): void {
    this.closeLP_Popup();
    const entry = 'REDIRECTTOASSESS';
    this.page.log({ module: entry, section: 'AGENDA', action: entry, message: entry });
    void this.learningLink.assessment(AssessmentID, TopicID).open();
  }

  protected act(action: TrainingAction): void {
    this.closeLP_Popup();
    this.acting.set(action);
  }

  protected async acceptRejectCancelTrainingBatchbyUserManagerTrainer(
    action: OwnAnswer,
  ): Promise<void> {
    this.closeLP_Popup();
    const { TrainingName: name = '' } = this.agenda().header ?? {};
    const batchID = this.trainingBatch_ID();
    // Reloads only if `give` reports success, so that the status and the places taken follow the
    // new answer.
    if (await this.answers.give(action, { batchID, name, role: this.role() }))
      this.details.reload();
  }

  protected async getCertificateUrl(): Promise<void> {
    this.closeLP_Popup();
    const { header, sessions } = this.agenda();
    const name = header?.TrainingName ?? '';
    const last = sessions.at(-1);
    // The certificate bears the end of the last session, or its day if there is no end. Without
    // sessions the date is empty. This relies on the sessions being in order of time.
    const day = last?.until ?? last?.day;
    const date = day ? dayText(day) : '';
    const maker = this._agendaService;
    try {
      await this.certificate.show(name, { kind: 'TMS', name, date, score: '', maker });
    } catch (error) {
      // The failure is told in a dialog and not thrown on, so the click leaves no rejected promise
      // behind.
      await this._base._modalService.error(whyNotShown(error));
    }
  }

  protected openFile({ DocumentName = '', DocumentPath = '' }: AgendaDocument): void {
    this.closeLP_Popup();
    const address = this.documentAddress(DocumentPath);
    // There are three ways out: an alert without a usable address, the dialog on this page for a
    // kind it can show, and otherwise a new window or the phone's own way. A document without a
    // name goes by its address.
    const look = documentKind(address);
    if (!address) this._base._alertService.error('DOCUMENT_NOT_OPENED');
    else if (look) this.shownDocument.set({ address, name: DocumentName || address, look });
    else openExternal(this.device, address);
  }

  protected printDiv(): void {
    this.closeLP_Popup();
    window.print();
  }

  /** The address of a document. Some have no scheme, and only web addresses are opened. */
  private documentAddress(path: string): string {
    // An address is whole if it starts with a slash or a scheme. A colon before a digit marks a
    // port, not a scheme: "files.example:8080/x.mp4" isn't whole and gets the session's prefix,
    // and so does "x.mp4", while "mailto:office" is left as it is. An empty path counts as whole,
    // or else the bare prefix would pass for an address.
    const isWhole = !path || /^([a-z][a-z\d+.-]*:(?!\d)|\/)/i.test(path);
    const address = isWhole ? path : this.session.text(enAppSession.domainProtoCol) + path;
    const found = outsideAddress(address);
    // Being whole isn't enough: an "ftp:" address passes the test above, but ends as an empty text
    // here, which `openFile` answers with an alert.
    return /^https?:/.test(found) ? found : '';
  }

  private roleIn(parameter: string | null): string {
    try {
      // A missing parameter, an empty result and a text that `decrypt` throws on all give USER, so
      // a damaged address still shows the learner's page.
      return (parameter && this._base._encryptedStorage.decrypt(parameter)) || 'USER';
    } catch {
      return 'USER';
    }
  }
}
