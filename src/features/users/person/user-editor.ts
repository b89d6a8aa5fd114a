/*
 * Loads all that the form of one user needs as a single value, lets it be edited, and saves it as
 * one record. loadParts fills `parts`, from which the fields, stored values, ticks and rights
 * derive as signals, so new parts also reset the linked selections to what is stored. The access
 * level stands apart: it starts empty and must be set before a save. On submit, save lets
 * tellFault check everything, then joins the selections into texts and passes the request to the
 * host.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map, of, switchMap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { RegistrationFormUtil } from '#protocol/sign-in/registration-fields';
import type { AuthorityRow } from '#protocol/users/paths';
import type { UserFieldDetails } from '#protocol/users/user-record';
import { configuredFields } from '#ui/configured-form/configured-fields';
import { ConfiguredForm } from '#ui/configured-form/configured-form';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { TickList } from '#ui/tick-list/tick-list';
import { AddModifyUserService, type UserFieldRow } from './add-modify-user.service';
import { askedRows, fieldMapping, isPassword, masterDataIDs } from './person-rows';

/**
 * Messages by the code that the server answers with. Two codes for a taken e-mail address share
 * one text.
 */
const replies: ReplyTable = {
  USERCODEEXISTS: { type: 'error', text: 'USER_CODE_TAKEN' },
  EMAILEXISTS: { type: 'error', text: 'EMAIL_TAKEN' },
  EMAILIDEXISTS: { type: 'error', text: 'EMAIL_TAKEN' },
  USERADDED: { type: 'success', text: 'USERADDED', keep: true },
  USERMODIFIED: { type: 'success', text: 'USERMODIFIED', keep: true },
};

interface Parts {
  readonly fields: readonly UserFieldRow[];
  readonly required: readonly UserFieldRow[];
  readonly masters: readonly MasterFilterGroup[];
  readonly authorities: readonly AuthorityRow[];
  readonly details: UserFieldDetails | undefined;
}

/**
 * Has every list, though empty, so that the signals reading `parts` need no check for a missing
 * one.
 */
const nothing: Parts = {
  fields: [],
  required: [],
  masters: [],
  authorities: [],
  details: undefined,
};
/** Servers write ids as numbers or as texts. */
const isSameID = (one: string | number, other: string | number) => String(one) === String(other);
/**
 * Splitting an empty text gives one empty piece, which the filter drops: "3,,7" becomes the set of
 * "3" and "7", and null an empty set. The ids stay texts, so look them up with String(id).
 */
const idsOf = (text: string | null | undefined) => new Set((text ?? '').split(',').filter(Boolean));

/** The form of one user. It opens once all its parts are there: a save loses what is missing. */
@Component({
  selector: 'app-user-editor',
  templateUrl: './user-editor.html',
  imports: [ConfiguredForm, EditForm, LoadFailed, MasterPicker, TickList, TranslatePipe],
})
export class UserEditor {
  private readonly alertService = inject(AlertService);
  private readonly host = inject(FormHost);
  private readonly say = injectSay();
  private readonly userService = inject(AddModifyUserService);

  readonly userID = input.required<number>();

  private readonly domainID = computed(() => this.host.page().visitor.domainID);
  protected readonly parts = this.host.page().load('modifyUser', () => this.loadParts(), nothing);
  protected readonly fields = computed(
    () =>
      RegistrationFormUtil.mapUserFieldConfig(this.parts.value().fields)?.map((field) => {
        // A text box with "email" in its name gets a simple pattern unless its configuration
        // brings one: "a@b" passes, while "a@" and "a b@c" do not.
        const isEmail = /email/i.test(field.fieldName) && /^textbox$/i.test(field.type);
        return isEmail && !field.regex ? { ...field, regex: '^\\S+@\\S+$' } : field;
      }) ?? [],
  );
  protected readonly form = configuredFields(this.fields, {
    isAsked: () => true,
    isLocked: () => false,
    // For a new user, whose id is 0, a compulsory password stays compulsory. Any other id makes it
    // optional.
    isRequired: ({ fieldName, isRequired }) =>
      isRequired && !(this.userID() && isPassword(fieldName)), // an empty one stays as it was
    stored: () =>
      (this.parts.value().details?.userFieldMapping ?? []).map((row) => ({
        id: row.userFieldCode,
        start: row.userFieldStartValue ?? '',
        end: row.userFieldEndValue ?? '',
      })),
    submit: () => this.save(),
  });
  protected readonly accessLevel = signal('');
  protected readonly openMasters = linkedSignal<ReadonlySet<string>>(
    () => new Set(this.parts.value().masters.map(({ KeyID }) => String(KeyID))),
  );
  /**
   * Writable, unlike a computed: ticks can change by hand until new parts arrive, which set them
   * back to the stored ids.
   */
  protected readonly ticked = linkedSignal<ReadonlySet<string>>(() =>
    idsOf(this.parts.value().details?.userMasterDataIDs),
  );
  protected readonly authSelection = linkedSignal<ReadonlySet<string>>(() =>
    idsOf(this.parts.value().details?.authorityIDs),
  );
  protected readonly authorities = computed(() =>
    this.parts.value().authorities.map(({ AuthorityID, AuthorityName }) => ({
      id: String(AuthorityID),
      text: AuthorityName,
    })),
  );

  /**
   * Three branches run side by side: configuration with masters, rights profiles, and the stored
   * user. forkJoin emits once, after all of them have completed, and fails as soon as one fails,
   * so the form never sees half of the parts. Both ids are read once at the start, so all requests
   * concern the same domain and user.
   */
  private loadParts() {
    const domainID = this.domainID();
    const userID = this.userID();
    const config = this.userService.getUserFields(domainID, 'AddUser').pipe(
      map(askedRows),
      switchMap(({ fields, masters }) => {
        // Sends one request per master, by its name in capitals, and keeps the first group of each
        // reply. A master without values gives an empty array, which flat() removes below, so it
        // can be in `required` and yet be absent from `masters`.
        const lists = masters.map(({ UserMasterAndFieldName: name }) =>
          this.userService.masterManagement(domainID, name.toUpperCase()).pipe(
            map((found) => (found ?? []).slice(0, 1)), // none for a master without values
          ),
        );
        const required = masters.filter(({ IsCompulsory }) => IsCompulsory);
        // forkJoin of an empty array completes without a value, and the outer forkJoin would then
        // emit nothing either. The of([]) lets a configuration without masters load.
        return (lists.length ? forkJoin(lists) : of([])).pipe(
          map((found) => ({ fields, required, masters: found.flat() })),
        );
      }),
    );
    const details = this.userService.getUserDetailsDynamic(domainID, userID).pipe(
      map((found) => {
        const [record] = found ?? [];
        // Fails the whole load. Passing undefined on would open an existing user as an empty form.
        if (!record) throw new Error(`No user ${userID}`);
        return record;
      }),
    );
    return forkJoin({
      config,
      authorities: this.userService.getAuthorityList(domainID),
      details: userID ? details : of(undefined),
    }).pipe(
      map(({ config, authorities, details }): Parts => ({
        ...config,
        authorities: authorities ?? [],
        details,
      })),
    );
  }

  /** Says what keeps the form from being saved. */
  protected tellFault(): boolean {
    const { masters, required } = this.parts.value();
    // A compulsory master is missing while none of its own values is ticked; ticks in other
    // masters do not count. One that has no list counts as missing too, because `list?.` gives
    // undefined there. With masters 4 and 9 compulsory and only a value of 9 ticked, the name of 4
    // is reported.
    const missing = required.filter(({ Ref_UserMaster_Or_Field_ID: id }) => {
      const list = masters.find(({ KeyID }) => isSameID(KeyID, id));
      return !list?.FilterCol.some(({ MasterDataID }) => this.ticked().has(String(MasterDataID)));
    });
    const names = missing.map(({ UserMasterAndFieldName }) => ` ${UserMasterAndFieldName}`);
    // Use this only for its truth: the chain yields its first falsy part or, at the end, the
    // number of mapped fields. At least one rights profile and one mapped field are needed.
    const isWhole =
      this.form.tree().valid() &&
      this.accessLevel() &&
      this.authSelection().size &&
      this.mapping()?.length;
    // Missing masters come first, since their names tell more than the general message. Each name
    // brings its own leading space, so several can be joined without a separator.
    if (names.length) this.alertService.error(`${names.join('')} ${this.say('FIELDREQUIRED')}`);
    else if (!isWhole) this.alertService.error('USER_FORM_INVALID');
    return names.length > 0 || !isWhole;
  }

  /**
   * Both tellFault and save call this, with no await between, so the rows that were checked are
   * the rows that are sent. The result may be undefined, which tellFault treats like an empty
   * list.
   */
  private mapping() {
    const encrypted = this.parts.value().fields.filter(({ IsEncrypted }) => IsEncrypted);
    const ids = new Set(encrypted.map((row) => row.Ref_UserMaster_Or_Field_ID));
    return fieldMapping(this.fields(), this.form.entries(), ids);
  }

  /**
   * Stops before any request when tellFault has reported something. The sets go out as texts
   * joined by commas, "3" and "7" as "3,7", which is the form that idsOf reads back.
   */
  private async save(): Promise<void> {
    if (this.tellFault()) return;
    const request = this.userService.addModifyUser({
      ref_Domain_ID: this.domainID(),
      ref_User_ID: this.userID(),
      isRegistrationDone: true,
      userActive: true,
      userAccessLevel: this.accessLevel(),
      authorityIDs: [...this.authSelection()].join(),
      userMasterDataIDs: masterDataIDs(this.parts.value().masters, this.ticked()),
      userFieldMapping: this.mapping() ?? [],
    });
    await this.host.save('addModifyUser', request, replies);
  }
}
