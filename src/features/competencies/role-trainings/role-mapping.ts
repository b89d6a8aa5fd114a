/*
 * Lets the user map one training to one or more roles, and sends the mapping after a confirmation.
 * Roles, trainings and competencies load separately, and choosing a person asks again for the
 * roles alone, since no other loader reads the holder. The ticks are kept apart from the loaded
 * rows and so outlast that change. On submit the choices are checked, put into a question, and
 * saved through the host of the form once the user has agreed.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { load, type LogPlace } from '#core/load';
import type { ReplyMeaning, Replies } from '#core/reply-table';
import { injectSay } from '#core/say';
import { noCompetencies } from '#data/competencies/competencies-by-type';
import { LnaService } from '#data/competencies/lna.service';
import type { RoleHolder, RoleRow, TrainingRow } from '#protocol/competencies/needs-analysis';
import { enAppSession } from '#protocol/session-keys';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { TickList } from '#ui/tick-list/tick-list';

const place: LogPlace = ['lna', 'roletraining', 'Get'];
const assignment = (operation: string): LogPlace => [
  'roletraining',
  'roletraining assigenment',
  operation,
];

/** The messages of this form disappear after a while. */
const brief = { keep: true, stays: 2000 } as const;
const nothingChosen: ReplyMeaning = {
  ...brief,
  type: 'error',
  text: 'Select role and training',
};
const failed: ReplyMeaning = { ...brief, type: 'error', text: 'Something went wrong!!' };
/**
 * The first key is the text of the server's answer, so it has to keep the server's spelling. The
 * entry "*" stands for other answers.
 */
const replies: Replies = {
  'Training Assing successfully!!': {
    ...brief,
    type: 'success',
    text: 'Role and Training mapped Successfully.',
  },
  '*': failed,
};

/** The form that assigns a training to roles: to those of a user, or to any. */
@Component({
  selector: 'app-role-mapping',
  templateUrl: './role-mapping.html',
  styleUrl: './role-mapping.css',
  imports: [
    ChoiceField,
    DialogFrame,
    EditForm,
    FormField,
    FormRow,
    LoadFailed,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class RoleMapping {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly list = inject(FormHost);
  private readonly say = injectSay();
  private readonly service = inject(LnaService);
  private readonly domainID = this.list.page().visitor.domainID;

  protected readonly busy = computed(() => this.list.page().busy());
  /** The user's own role. */
  protected readonly UserRole =
    inject(AppSessionObject)
      .list(enAppSession.UserMasters)
      .find(({ UserMaster_Name }) => UserMaster_Name === 'Designation')?.UserMasterData_Name ?? '';

  /** The search's only entry. It finds people by code as well. */
  protected readonly SearchByData: readonly Choice[] = [{ id: 'Email ID', text: 'Email ID' }];
  protected readonly searchBy = signal('');
  /**
   * The label reads "User Code" until an entry is chosen. The search itself doesn't depend on it:
   * searchUserData sends the same request either way.
   */
  protected readonly searchByLbaleName = computed(() => this.searchBy() || 'User Code');
  protected readonly searchByName = signal('');
  /** The found people; undefined before the first search. */
  protected readonly SearchRoleList = signal<readonly RoleHolder[] | undefined>(undefined);
  /** The person whose roles show; undefined for all roles. */
  protected readonly holder = signal<RoleHolder | undefined>(undefined);
  /** The training whose details show in the dialog. */
  protected readonly explained = signal<TrainingRow | undefined>(undefined);

  protected readonly roles = load(
    place,
    () => this.service.getRole(this.domainID, this.holder()?.userCode ?? ''),
    [],
  );
  protected readonly trainings = load(place, () => this.service.getTrainingList(this.domainID), []);
  protected readonly catalogue = load(
    place,
    () => this.service.getCompetencyProficiencyType(this.domainID),
    noCompetencies,
  );
  /**
   * Holds ids as text, like the entries of RoleList, whereas the rows bring them as roleID.
   * Nothing resets the set when the roles load again.
   */
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  /** The names of all roles that have shown so far, by id. */
  private readonly names = linkedSignal<readonly RoleRow[], ReadonlyMap<string, string>>({
    source: this.roles.value,
    // Adds the new rows to the names gathered before; for a repeated id the newer name wins.
    // Without the earlier map, a role ticked for another person would have no name left to show,
    // because the new rows may lack it.
    computation: (rows, before) =>
      new Map([
        ...(before?.value ?? []),
        ...rows.map(({ roleID, roleName }) => [String(roleID), roleName] as const),
      ]),
  });
  /** The roles on offer. Those that were ticked for another person stay in the list. */
  protected readonly RoleList = computed(() => {
    // Offered ids come first, then the ticked ones that are not among them; the outer set drops
    // doubles. With 502 on offer and 502 and 503 ticked, the list holds 502 under its plain name
    // and 503 with the words for a role ticked before.
    const offered = new Set(this.roles.value().map(({ roleID }) => String(roleID)));
    return [...new Set([...offered, ...this.ticked()])].map((id) => {
      const name = this.names().get(id) ?? id;
      return { id, text: offered.has(id) ? name : this.say('ROLE_TICKED_BEFORE', { name }) };
    });
  });
  protected readonly ListData = computed(() =>
    this.trainings
      .value()
      .map(({ trainingID, trainingName }) => ({ id: String(trainingID), text: trainingName })),
  );

  /**
   * Only one training counts, although this is a set: postRoleTraining takes the first entry of
   * ListData whose id is in it.
   */
  protected readonly training = signal<ReadonlySet<string>>(new Set());
  /**
   * The form covers the search text only. The ticks live in the signals above, and
   * postRoleTraining reads and checks them itself.
   */
  protected readonly form = form(this.searchByName, {
    submission: { action: () => this.postRoleTraining() },
  });
  protected readonly competencies = computed(() => {
    // The catalogue's names by code, for competencies whose own row brings no name.
    const names = new Map(
      this.catalogue
        .value()
        .competency.map(({ competencyCode, competencyName }) => [competencyCode, competencyName]),
    );
    // The row's own name goes first, then the catalogue's, then the bare code, so there is
    // something to show even while the catalogue is loading. With no training explained, the list
    // is empty.
    return (this.explained()?.competency ?? []).map(
      ({ competencyCode, competencyName }) =>
        competencyName ?? names.get(competencyCode) ?? competencyCode,
    );
  });

  protected async searchUserData(): Promise<void> {
    // A blank text sends no request and leaves the earlier results in place.
    const wanted = this.searchByName().trim();
    if (!wanted) return;
    await this.list.page().run(assignment('search'), async () => {
      // A search without a result sets an empty list, not undefined, so that "nobody found" can be
      // told from "not searched yet".
      const found = await ask(this.service.getUserDetails(this.domainID, wanted));
      this.SearchRoleList.set(found ?? []);
    });
  }

  /** Further data of a person, since several may have the same name. */
  protected detailsOf({ designation, emailID, userCode }: RoleHolder): string {
    // Empty parts drop out together with their separator: without an address, the code and the
    // designation stand side by side with a single dot between them.
    return [userCode, emailID, designation].filter(Boolean).join(' · ');
  }

  protected proficiencyModalOpen(id: string): void {
    // An id that matches no loaded training gives undefined, the same as no training explained.
    this.explained.set(this.trainings.value().find(({ trainingID }) => String(trainingID) === id));
  }

  private async postRoleTraining(): Promise<void> {
    // The roles are copied before the question is asked, so the number the user agrees to and the
    // ids sent are the same even if the ticks change meanwhile.
    const roles = [...this.ticked()];
    // The training is looked up among the loaded ones. An id that is no longer in that list counts
    // as no choice.
    const training = this.ListData().find(({ id }) => this.training().has(id));
    if (!roles.length || !training) {
      this.list.page().tell('', { '*': nothingChosen });
      return;
    }
    // A single role is asked about by its name, several by their number, which is why both go
    // along as parameters.
    const isAgreed = await this.dialogs.confirm(
      roles.length === 1 ? 'MAP_ROLE_QUESTION' : 'MAP_ROLES_QUESTION',
      {
        params: {
          training: training.text,
          count: roles.length,
          role: this.names().get(roles[0] ?? ''),
        },
        button: 'MAP',
      },
    );
    if (!isAgreed) return;
    // The ids go out as one text with commas: 503 and 504 become "503,504".
    const request = this.service.postRoleTraining({
      DomainID: this.domainID,
      RolesIDs: roles.join(),
      TrainingIDs: training.id,
    });
    await this.list.save(assignment('submit'), request, replies, failed);
  }
}
