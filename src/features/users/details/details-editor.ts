/*
 * Loads a user together with the lists that the form offers, and saves what was changed as a merge
 * of three states. The loaded parts hold the stored record, from which the form, the ticks of
 * masters and the ticks of profiles derive. Saving looks for faults, lets the profiles be
 * confirmed, fetches the record anew and lays the changes from the form over it. So a change that
 * a colleague made while the form was open is kept.
 */
import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { email, form, FormField, pattern, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import type { FileRule } from '#core/file-rule';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { dateFormats } from '#protocol/home/profile';
import { queryText } from '#protocol/query-text';
import type { UserDetailsRecord } from '#protocol/users/user-details';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { SecretRow } from '#ui/form-row/secret-row';
import { GlobalMasterComponent } from '#ui/global-master/global-master.component';
import { Waiting } from '#ui/load-failed/waiting';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { TickList } from '#ui/tick-list/tick-list';
import { AddModifyUserService } from '../person/add-modify-user.service';
import { loadMasters, masterTicks, type OfferedMasters } from '../person/master-ticks';
import {
  noProfiles,
  offeredProfiles,
  type OfferedProfiles,
  profileTicks,
} from '../person/offered-profiles';
import { personReplies } from '../person/person-replies';
import { askedRows, idsOf, masterDataIDs } from '../person/person-rows';
import type { DetailsBuild } from './details-build';
import { readDetails, writeDetails } from './details-record';

/**
 * All that must be there before the form can open; stored is empty for a new user.
 */
interface Parts extends OfferedMasters {
  readonly profiles: OfferedProfiles;
  readonly stored: Partial<UserDetailsRecord>;
}

/**
 * Stands in until the parts have loaded. Its empty record makes readDetails fall back on the
 * values of newUser.
 */
const nothing: Parts = { masters: [], required: [], profiles: noProfiles, stored: {} };
const missing = { message: 'FIELD_MISSING' };
/** Each request of a user is signed with his code, in a header that takes no other letters. */
const signingLetters = /^[ -ÿ]*$/;

/**
 * The address of an upload carries the domain and the user, so it is a function of both. The limit
 * counts decimal bytes, 3,000,000 and not 3 × 1024 × 1024.
 */
const pictures: FileRule = {
  moduleName: 'User',
  path: ({ domainID, userID }) =>
    queryText(classroomTrainingModuleKeys.saveFile, {
      DomainID: domainID,
      ModuleName: 'User',
      Ref_User_Id: userID,
    }),
  logPlace: ['addModifyUserService', 'addModifyUserService.component', 'uploadUserImportExcel()'],
  types: ['image/jpeg', 'image/png', 'image/jpg'],
  otherType: 'SELECTVALIDFILTETYPE',
  bytes: { most: 3_000_000, message: 'VALIDATEFILESIZE' },
};

/** The form of a user with a fixed set of fields. It opens when all its lists have loaded. */
@Component({
  selector: 'app-details-editor',
  templateUrl: './details-editor.html',
  styles: `
    @layer page {
      .fields + * {
        display: block;
        margin-top: var(--s3);
      }
    }
  `,
  imports: [
    ChoiceField,
    DayField,
    EditForm,
    FileField,
    FormField,
    FormRow,
    GlobalMasterComponent,
    MasterPicker,
    SecretRow,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class DetailsEditor {
  private readonly alertService = inject(AlertService);
  private readonly host = inject(FormHost);
  private readonly say = injectSay();
  private readonly userService = inject(AddModifyUserService);
  private readonly page = this.host.page();
  private readonly domainID = this.page.visitor.domainID;

  /** The user's id; 0 for a new one. */
  readonly userID = input.required<number>();
  /**
   * Decides in loadParts which requests are made, and in recordOver where the chosen masters come
   * from.
   */
  readonly build = input.required<DetailsBuild>();

  protected readonly parts = this.page.load('modifyUser()', () => this.loadParts(), nothing);
  /**
   * Loaded apart from the other parts. Ids become texts because the form holds its choices as
   * texts, and a zone without a name shows its id.
   */
  protected readonly timeZones = this.page.load(
    'getTimeZones()',
    () =>
      this.userService.getTimeZones().pipe(
        map((rows) =>
          (rows ?? []).map(({ Ref_TimeZone_ID: id, TimeZone_Name }) => ({
            id: String(id),
            text: TimeZone_Name ?? String(id),
          })),
        ),
      ),
    [],
  );
  /**
   * Ids count from 1, so the first format is "1". A stored 0 reads as an empty text, which is no
   * choice.
   */
  protected readonly dateFormats = dateFormats.map((text, i) => ({ id: String(i + 1), text }));
  /** Administrators have one of two types, and keep theirs. */
  protected readonly userTypes = computed(() => [
    {
      id: this.stored().UserType === 'Administrator' ? 'Administrator' : 'Admin',
      text: this.say('ADMIN'),
    },
    { id: 'User', text: this.say('USER') },
  ]);
  protected readonly pictures = pictures;

  private readonly stored = computed(() => this.parts.value().stored);
  /**
   * The model can be written to, but starts again from the stored record whenever that changes,
   * which drops what was typed.
   */
  protected readonly form = form(
    linkedSignal(() => readDetails(this.stored())),
    (user) => {
      needed(user.UserCode);
      // A code that was stored with other letters stays valid while it is unchanged; the pattern
      // applies as soon as it differs.
      const isStored = (code: string | undefined) => code === this.stored().UserCode;
      pattern(user.UserCode, ({ value }) => (isStored(value()) ? undefined : signingLetters), {
        message: 'CODE_LETTERS',
      });
      needed(user.FirstName);
      required(user.EmailID, missing);
      email(user.EmailID, { message: 'FIELD_WRONG' });
      // Needed for a new user only. Stored passwords are never shown, and writeDetails keeps the
      // stored one when this field is empty.
      required(user.Password, { ...missing, when: () => !this.userID() });
    },
    { submission: { action: () => this.save() } },
  );
  protected readonly placing = masterTicks(
    this.parts.value,
    computed(() => this.stored().UserMasterDataIDs),
    { opensAll: false, sparesGone: true },
  );
  /**
   * The chosen values in the filter for all user masters, which the variant without lists shows.
   */
  protected readonly checkedKeys = linkedSignal(() => this.stored().UserMasterDataIDs ?? '');
  private readonly allMasters = viewChild(GlobalMasterComponent);

  protected readonly profiles = computed(() => this.parts.value().profiles);
  protected readonly rights = profileTicks(
    this.profiles,
    computed(() => {
      // The access level goes along because the ids may be missing from the answer; a profile with
      // the name of that level is then ticked instead.
      const { AuthorityIDs: ids, UserAccessLevel: accessLevel } = this.stored();
      return this.userID() ? { ids, accessLevel } : undefined;
    }),
  );

  private loadParts() {
    const id = this.userID();
    const fetch = (name: string) => this.userService.getSelectedMasters(this.domainID, name);
    const lists = this.userService.getUserFields(this.domainID, 'AddUser').pipe(
      switchMap((rows) => {
        const { masters } = askedRows(rows);
        // Object.groupBy leaves out a group without members, hence the empty defaults.
        const { listed = [], unlisted = [] } = Object.groupBy(masters, ({ ControlName }) =>
          /^listview$/i.test(ControlName) ? 'listed' : 'unlisted',
        );
        // Only stored values may belong to masters without a list here.
        return forkJoin([loadMasters(listed, fetch), loadMasters(id ? unlisted : [], fetch)]);
      }),
      map(([offered, { masters: unlisted }]) => ({ ...offered, unlisted })),
    );
    // forkJoin answers once all three are complete, and one failure fails the whole load. The
    // alert is for a stored user only; for a new one the error passes on without it.
    return forkJoin({
      offered: this.build().hasMasterLists ? lists : of({ masters: [], required: [] }),
      profiles: offeredProfiles(this.userService.getAuthorityList(this.domainID)),
      stored: id ? this.loadUser() : of({}),
    }).pipe(
      map(({ offered, ...others }): Parts => ({ ...offered, ...others })),
      tap({ error: () => id && this.alertService.error('SOMETHING_WENT_WRONG') }),
    );
  }

  private loadUser() {
    const id = this.userID();
    return this.userService.getUserDetails(this.domainID, id).pipe(
      map((found) => {
        const [record] = found ?? [];
        // An empty answer must fail here. Otherwise save would go on with an empty record, which
        // has no id of a stored user.
        if (!record) throw new NotThere(`No user ${id}`);
        return record;
      }),
    );
  }

  /** Shows the message for a form with faults. Returns whether there are any. */
  protected tellFault(): boolean {
    // Runs even if the form has faults, but the message of the form comes first. With a valid
    // form, two missing masters give for example "Region Department must be chosen".
    const names = this.placing.check();
    const isValid = this.form().valid();
    if (!isValid) this.alertService.error(this.build().invalid, !this.build().hasMasterLists);
    else if (names.length) {
      this.alertService.error(` ${names.join(' ')} ${this.say('FIELDREQUIRED')}`);
    }
    return !isValid || names.length > 0;
  }

  /**
   * The order matters: the question about profiles comes only when there are no faults, and
   * nothing is sent if it is declined.
   */
  private async save(): Promise<void> {
    if (this.tellFault() || !(await this.rights.maySave())) return;
    // Deferred, so that the record is fetched when the request starts, right before it is written.
    // A new user has no record to fetch and starts from an empty one.
    const request = defer(async () => {
      const stored = this.userID() ? await ask(this.loadUser()) : undefined;
      return firstValueFrom(this.userService.addModifyUserDetails(this.recordOver(stored ?? {})));
    });
    await this.host.save('addModifyUser()', request, personReplies);
  }

  /**
   * Compares what was entered with what the form opened with, and applies the difference to the
   * latest record. Opened with North and Gate, now stored as North, Gate and First aid, and
   * entered as North, Gate and Quay, the masters become North, Gate, First aid and Quay.
   */
  private recordOver(stored: Partial<UserDetailsRecord>): UserDetailsRecord {
    const read = (record: Partial<UserDetailsRecord>) => ({
      form: readDetails(record),
      ticks: {
        masters: idsOf(record.UserMasterDataIDs),
        profiles: idsOf(record.AuthorityIDs),
      },
    });
    // Both records go through the same reading, so that a difference between them is a real change
    // and not one of notation.
    const [opened, latest] = [read(this.stored()), read(stored)];
    const entered = {
      masters: this.build().hasMasterLists ? this.placing.ticked() : idsOf(this.checkedKeys()),
      profiles: this.rights.ticked(),
    };
    const { masters, profiles } = overLatest(entered, opened.ticks, latest.ticks);
    // The filter is there only in the variant without lists; otherwise the masters come from the
    // loaded parts.
    const offered = this.allMasters()?.masters.value() ?? this.parts.value().masters;
    // The latest record goes in as well, as it has what the form lacks: the id, the active flag
    // and the password if none was typed.
    return writeDetails(overLatest(this.form().value(), opened.form, latest.form), stored, {
      Ref_Domain_ID: this.domainID,
      AuthorityIDs: [...profiles].join(),
      UserMasterDataIDs: masterDataIDs(offered, masters, entered.masters),
    });
  }
}
