/*
 * Lists the people found by a search that an earlier page handed over in the address, and assigns
 * the chosen ones to the chosen batches. The grid's choice and the ticks for acceptance without
 * invitation are kept apart: `chosen` says who is assigned, `accepted` holds user codes and only
 * matters for those chosen. Submitting first has the server check the users and goes on to the
 * assignment only if none is refused. Either way the outcome ends up in `lines`.
 */
import { Component, computed, inject, signal, TemplateRef, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { handedSearch } from '#data/audiences/handed-search';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import { checkList, userFaults } from '#data/classroom/user-check';
import { UserSearchService } from '#data/users/user-search.service';
import type { PersonFound } from '#protocol/audiences/user-search';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { PeopleFound } from '#ui/audience-user-filter/people-found';
import { Lock } from '#ui/form-row/lock';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import { ChosenLearning } from '#ui/chosen-learning';
import { assignmentForm, assignmentLines } from './assignment-results';

const assigning = {
  module: 'TMSASSIGN',
  section: 'TMSASSIGN',
  action: 'TRAININGASSIGNTOUSER',
  message: 'TRAININGASSIGNTOUSER',
};
const place = (operation: string) =>
  ['Training Assign To User', 'TMSAssignDeassignComponent', operation] as const;

/** The page that assigns found users to the chosen trainings. */
@Component({
  selector: 'app-admin-tms-assigndeassign',
  templateUrl: './tms-assign-deassign.component.html',
  styleUrl: './tms-assign-deassign.component.css',
  imports: [ChosenLearning, Lock, MessageLines, PeopleFound, TranslatePipe],
})
export class TMSAssignDeassignComponent extends BaseComponent {
  private readonly assignService = inject(BatchAssignmentService);
  private readonly say = injectSay();
  private readonly searchService = inject(UserSearchService);

  protected readonly page = openPage(assigning, { component: 'TMSAssignDeassignComponent' });
  /**
   * Taken from the route's snapshot, so it is read once, while the component is created.
   */
  private readonly criteria = handedSearch(
    this._base._encryptedStorage,
    inject(ActivatedRoute).snapshot.paramMap.get('params'),
  );
  /**
   * Undefined as long as the grid isn't rendered, hence the `?.` where it is used.
   */
  private readonly grid = viewChild<PeopleFound<PersonFound>>(PeopleFound);
  protected readonly chosen = signal<readonly PersonFound[]>([]);
  protected readonly lines = signal<readonly MessageLine[]>([]);
  protected readonly people = load(
    place('getuserList'),
    () => {
      // Without a handed-over search there is nothing to ask the server for.
      if (!this.criteria) return undefined;
      const { Flag, FromDate, MasterData, SearchBy, SearchParam, ToDate } = this.criteria;
      const { domainID } = this.page.visitor;
      // With no text to search for, the field to search by is left empty too.
      const by = SearchParam ? SearchBy : '';
      // `as const` makes this a tuple; TypeScript wouldn't accept a plain array spread into single
      // parameters.
      const days = [FromDate, ToDate] as const;
      return this.searchService.getuserList(domainID, by, SearchParam, MasterData, ...days, Flag);
    },
    [],
  );

  /** The codes of users who are accepted without an invitation. */
  protected readonly accepted = signal<ReadonlySet<string>>(new Set());
  private readonly acceptance = viewChild('acceptance', { read: TemplateRef });
  /**
   * `acceptance` is passed as a signal and not called, because the template it finds doesn't exist
   * yet while the fields are set up.
   */
  protected readonly columns: readonly GridColumn<PersonFound>[] = [
    { field: 'Ref_User_ID', title: 'ACCEPT_FOR_USER', template: this.acceptance },
  ];
  /**
   * The length is tested since `every` is true for an empty list, which would show the box as
   * ticked with nobody there.
   */
  protected readonly selectAllAutoAccept = computed(() => {
    const people = this.people.value();
    return people.length > 0 && people.every(({ UserCode }) => this.accepted().has(UserCode));
  });

  constructor() {
    super();
    // Leaving is questioned as long as at least one user is chosen; ticks for acceptance alone
    // don't count.
    askBeforeLoss(() => this.chosen().length > 0);
  }

  /** Ticks or unticks all users, on all pages of the list. */
  protected selectAllChange(isOn: boolean): void {
    const codes = this.people.value().map(({ UserCode }) => UserCode);
    // Replaces the whole set, so unticking also removes codes that are no longer in the list.
    this.accepted.set(new Set(isOn ? codes : []));
  }

  protected selectAutoAccept(code: string, isOn: boolean): void {
    // Changes a copy, because a signal that is set to the same Set object tells nobody of the
    // change.
    const accepted = new Set(this.accepted());
    accepted[isOn ? 'add' : 'delete'](code);
    this.accepted.set(accepted);
  }

  /** Assigns the ticked users. If the server refuses one of them, none is assigned. */
  protected submitExcel(): Promise<void> {
    // Clears the outcome of the last attempt before a new one starts.
    this.lines.set([]);
    return this.page.run(place('submitExcel'), async () => {
      const { batchNames, getAssignBatchIds } = this._base._commonService;
      const batches = getAssignBatchIds();
      const { domainID } = this.page.visitor;
      // Gives the chosen users the shape of rows in a sheet, numbered from 1 in the order of
      // choice, so that the check and the form can treat both alike.
      const users = this.chosen().map(({ UserCode: code }, i) => ({
        code,
        row: i + 1,
        isAccepted: this.accepted().has(code),
      }));
      const check = new FormData();
      check.append('UserCode', checkList(users));
      const refused = await firstValueFrom(
        this.assignService.validateUsers(domainID, batches, check),
      );
      // The check answers with the refused users, so an empty answer lets the assignment go ahead.
      if (refused?.length) {
        // With two faults there are two lines: the first holds the general message, a line break
        // and the first fault, the second holds the other fault.
        const [first, ...others] = userFaults(refused, 'selection', batchNames);
        // Both in one line, since the lines are counted.
        const texts = [[this.say('TMSNOTASSIGNED'), first].filter(Boolean).join('\n'), ...others];
        this.lines.set(texts.map((text) => ({ text, isRefusal: true })));
        return;
      }
      const form = assignmentForm(users, domainID, batches);
      const results = await firstValueFrom(this.assignService.assignBatchToUser(form));
      if (!results?.length) {
        this.lines.set([{ text: 'TMSNOTASSIGNED', isRefusal: true }]);
        return;
      }
      this.lines.set(assignmentLines(results, batchNames));
      // The first result decides the status in the log.
      const status = results[0]?.Response === 'TRAININGASSIGNMENT' ? 'SUCCESS' : 'FAILED';
      this.page.log({ ...assigning, result: 'ASSIGNSUCCESS', status });
      // Reached only after an answered assignment. The returns above skip it, so a refused choice
      // stays ticked and can be corrected.
      this.grid()?.untick();
    });
  }
}
