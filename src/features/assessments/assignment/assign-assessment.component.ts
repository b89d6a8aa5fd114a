/*
 * Lists the users found by a search that was handed over in the address, and assigns the
 * assessments chosen earlier to those who are ticked. The assessments come from the common
 * service, the users from the grid through the chosen signal. Submitting sends one row per user,
 * turns the reply into message lines and then clears ticks according to the outcome.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { AudienceUserFilterService } from '#data/audiences/audience-user-filter.service';
import { handedSearch } from '#data/audiences/handed-search';
import type { AssessmentAssignmentRow } from '#protocol/assessments/assignment';
import { everybody, type PersonFound } from '#protocol/audiences/user-search';
import { PeopleFound } from '#ui/audience-user-filter/people-found';
import { Lock } from '#ui/form-row/lock';
import { injectUntick } from '#ui/list-page/kept-ticks';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import { AssignAssessmentService } from './assign-assessment.service';
import { assignmentMessages } from './assignment-messages';
import { ChosenLearning } from '#ui/chosen-learning';

/** The names under which failures are logged. */
const assigning: LogPlace = [
  'Training Assign To User',
  'TMSAssignDeassignComponent',
  'submitExcel',
];

/** The page that assigns the chosen assessments to found users. */
@Component({
  selector: 'app-admin-ams-assessassign',
  template: `
    <app-chosen-learning hasSearched of="assessments" heading="ASSIGN_ASSESSMENTS_TO_USERS">
      <app-message-lines [lines]="lines()" (closed)="lines.set([])" />
      <app-people-found
        [appLock]="page.busy()"
        [page]="page"
        [rows]="people"
        (chosen)="chosen.set($event)"
      >
        @if (chosen().length && page.can('edit')) {
          <button
            class="ant-btn ant-btn-primary defalut_btn"
            type="button"
            [disabled]="page.busy()"
            (click)="submitExcel()"
          >
            {{ 'ASSIGN' | translate }}
          </button>
        }
      </app-people-found>
    </app-chosen-learning>
  `,
  imports: [ChosenLearning, Lock, MessageLines, PeopleFound, TranslatePipe],
})
export class AssignAssessmentComponent extends BaseComponent {
  private readonly service = inject(AssignAssessmentService);
  private readonly userService = inject(AudienceUserFilterService);
  private readonly untickAssessments = injectUntick();

  protected readonly page = openPage({
    module: 'TMSASSIGN',
    section: 'TMSASSIGN',
    action: 'CLASSROOMLISTCLICKED',
    message: 'CLASSROOMLIST',
  });
  /**
   * Read once from the route when the component is created. If no search was handed over,
   * everybody is listed.
   */
  private readonly criteria =
    handedSearch(
      this._base._encryptedStorage,
      inject(ActivatedRoute).snapshot.paramMap.get('params'),
    ) ?? everybody;
  /**
   * Undefined until the grid has been rendered, hence the optional call where it is used.
   */
  private readonly grid = viewChild<PeopleFound<PersonFound>>(PeopleFound);
  protected readonly chosen = signal<readonly PersonFound[]>([]);
  protected readonly lines = signal<readonly MessageLine[]>([]);
  protected readonly people = load(
    ['assignlearningpath', 'AssignLpComponent', 'getuserList'],
    () => {
      const { Flag, FromDate, MasterData, SearchBy, SearchParam, ToDate } = this.criteria;
      const { domainID } = this.page.visitor;
      // Without a search text the field to search by is sent empty too, so it can't narrow the
      // list by itself.
      const by = SearchParam ? SearchBy : '';
      const days = [FromDate, ToDate] as const;
      return this.userService.getuserList(domainID, by, SearchParam, MasterData, ...days, Flag);
    },
    [],
  );

  constructor() {
    super();
    // The function is asked at the time of leaving, so the warning follows the ticks as they are
    // then.
    askBeforeLoss(() => this.chosen().length > 0);
  }

  /** Assigns the assessments to the ticked users. */
  protected submitExcel(): Promise<void> {
    this.lines.set([]);
    return this.page.run(assigning, async () => {
      // Read once, so that the ids unticked later are the same as those sent.
      const ids = this._base._commonService.getAssignAsess();
      // Makes one row per user and not one per pair: three users give three rows, each with the
      // same ids.
      const training = this.chosen().map(({ UserCode }): AssessmentAssignmentRow => ({
        DomainID: this.page.visitor.domainID,
        UserCode,
        ObjectsID: ids,
        ExipryInDays: '',
        ObjectsType: 'ASSESSMENT',
        IsMail: 'No',
        Response: '',
      }));
      const form = new FormData();
      // The rows travel as one JSON text inside a form field, wrapped in an object under
      // 'training'.
      form.append('TrainingsAndUers', JSON.stringify({ training }));
      // If the request fails, this throws and the steps below are skipped, so both the users and
      // the assessments stay ticked.
      const reply = await firstValueFrom(this.service.assignAssessToUser(form));
      const lines = assignmentMessages(reply, this._base._commonService.assessNames);
      this.lines.set(lines);
      // One line that is no refusal is enough to untick the assessments. If all are refused, they
      // stay chosen.
      if (lines.some(({ isRefusal }) => !isRefusal)) this.untickAssessments(ids);
      // The status depends on the first row of the reply alone, and an empty or missing reply is
      // logged as failed.
      this.page.log({
        module: 'TMSASSIGN',
        section: 'TMSASSIGN',
        action: 'TRAININGASSIGNTOUSER',
        message: 'TRAININGASSIGNTOUSER',
        result: 'ASSIGNSUCCESS',
        status: reply?.[0]?.Response === 'TRAININGASSIGNMENT' ? 'SUCCESS' : 'FAILED',
      });
      // Any row in the reply clears the users, even a refusal. An empty reply leaves them ticked.
      if (reply?.length) this.grid()?.untick();
    });
  }
}
