/*
 * Lets a user view and edit his own profile, working from the values kept in the session. The
 * record is read from the session and reduced to the fields of the form; submitting merges the
 * entries into a freshly read record and sends that. After a successful reply, the saved values go
 * back into the session and a counter is raised, which makes the record, the facts and the form
 * compute anew. Whether the edition is the customer's decides on name checks, wording, navigation
 * and the form in which the first name is sent.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { FormField, form, maxLength } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { MultiLingualService } from '#core/multi-lingual.service';
import { openPage } from '#core/open-page';
import { readReply, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { UserSession } from '#core/user-session';
import { TenantEdition } from '#data/edition';
import { MenuLists } from '#data/menus/menu-lists';
import { OwnLook } from '#data/users/own-look';
import { dateFormats, type UserProfileRecord } from '#protocol/home/profile';
import { listOf } from '#protocol/list-of';
import { enAppSession } from '#protocol/session-keys';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { onlySigns } from '#ui/fields/only-signs';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { PageLink } from '#ui/page-link';
import { ContactChange } from './contact-change';
import { ProfileDevice } from './profile-device';
import { profileDifferences } from './profile-edition';
import { ProfilePhoto } from './profile-photo';
import { knownProfile, readProfile, savedSession } from './profile-record';
import { ProfileService } from './profile.service';

/** What the form shows of a profile. */
function fieldsOf(record: UserProfileRecord) {
  const { DateFormateID, FirstName, Language, LastName, MiddleName } = record;
  const { MobileNumber, PhoneNumber, TimeZoneID } = record;
  // For customers, submit puts a space after the first name; trimming keeps it out of the field.
  const names = { FirstName: FirstName.trim(), MiddleName, LastName };
  // The choices have text as their ids, so the number becomes text here and submit turns it back.
  const choices = { DateFormateID: String(DateFormateID), Language, TimeZoneID };
  return { ...names, ...choices, MobileNumber, PhoneNumber };
}

/** The user's profile: his data, his photo, and a link to change the password. */
@Component({
  selector: 'app-user-profile',
  templateUrl: './user-profile.component.html',
  styles: `
    @layer page {
      .further {
        display: flex;
        flex-wrap: wrap;
        gap: var(--s1);
        align-items: start;
      }
    }
  `,
  imports: [
    ChoiceField,
    ContactChange,
    EditForm,
    FormField,
    FormRow,
    PageLink,
    ProfileDevice,
    ProfilePhoto,
    TranslatePipe,
  ],
})
export class UserProfileComponent extends BaseComponent {
  private readonly languages = inject(MultiLingualService);
  private readonly menus = inject(MenuLists);
  private readonly ownLook = inject(OwnLook);
  private readonly profileService = inject(ProfileService);
  private readonly userSession = inject(UserSession);

  protected readonly edition = inject(TenantEdition).of(profileDifferences);
  protected readonly isPhone = inject(Device).isPhone;
  protected readonly page = openPage({
    module: this.edition.module,
    section: 'MYPROFILE',
    action: 'EDTIPPROFILECLICK',
    message: 'EDTIPPROFILECLICK',
  });

  /** The address of the administration, to which phones have no other link. */
  protected readonly administration =
    !this.edition.isCustomer && this._base._appSessionObject.isAdministrator()
      ? this._base._navigation.addressOf(['admin'])
      : '';
  protected readonly mails = this._base._navigation.addressOf(['unsubscribe']);

  /**
   * Raised after a successful save. Its value has no meaning; reading it in record is what makes
   * the session be read again.
   */
  private readonly saves = signal(0);
  protected readonly record = computed(() => {
    this.saves(); // the session then has the saved values
    return this.readRecord();
  });
  /**
   * Pairs of a text key and a value, in this order. Empty values drop out, so a user without a
   * department gets no such row. The function runs only when it is read, so it may use the form,
   * which is declared further down.
   */
  protected readonly facts = computed(() => {
    const { arn, arnName, department, designation, EmailID, euin, UserCode } = this.record();
    const all = {
      EMAIL: EmailID,
      MOBILE_NUMBER: this.edition.isCustomer ? this.form.MobileNumber().value() : '',
      USER_CODE: UserCode,
      DESIGNATION: designation,
      DEPARTMENT: department,
      ARN: arn,
      ARN_HOLDER: arnName,
      EUIN: euin,
    };
    return Object.entries(all).filter(([, value]) => value);
  });

  /**
   * The fields write into this model, but it starts afresh from the record whenever that changes,
   * as after a save. Entries not yet submitted are lost then.
   */
  protected readonly form = form(
    linkedSignal(() => fieldsOf(this.record())),
    (field) => {
      needed(field.FirstName, 'NAME_MISSING');
      for (const name of ['FirstName', 'MiddleName', 'LastName'] as const) {
        maxLength(field[name], 100);
        if (this.edition.isCustomer)
          onlySigns(field[name], 'name', () => this.record()[name].trim());
      }
    },
    {
      submission: {
        action: () => this.submit(),
        onInvalid: () => this._base._alertService.error('NOTUPDATED', true),
      },
    },
  );

  /**
   * A time zone without a name shows its ID: 7 with a null name becomes the id '7' with the text
   * '7'.
   */
  protected readonly timeZones = this.page.load(
    'getTimeZoneMaster',
    () =>
      this.profileService.getTimeZoneMaster().pipe(
        map((rows) =>
          listOf(rows).map(({ Ref_TimeZone_ID, TimeZone_Name }) => ({
            id: String(Ref_TimeZone_ID),
            text: TimeZone_Name ?? String(Ref_TimeZone_ID),
          })),
        ),
      ),
    [],
  );
  protected readonly languageMaster = this._base._appSessionObject
    .list(enAppSession.languageMaster)
    .map(({ Language_Code, Language_Name }) => ({ id: Language_Code, text: Language_Name }));
  /**
   * The id is the place in dateFormats, counted from 1, and is what gets saved as DateFormateID.
   * Putting a format in between would give the saved IDs after it another meaning.
   */
  protected readonly dateFormats = dateFormats.map((format, i) => ({
    id: String(i + 1),
    text: this.edition.isCustomer ? format : format.toLowerCase(),
  }));

  /**
   * The type matters beyond the message: submit takes the values into the session only when it is
   * 'success'.
   */
  private readonly replies: ReplyTable = {
    'User Deatils Update Successfully': {
      type: 'success',
      text: this.edition.saved,
      keep: true,
      log: {
        module: 'MYPROFILE',
        section: 'MYPROFILE',
        action: 'UPDATEPROFILE',
        message: 'UPDATEPROFILE',
        result: 'UPDATESUCCESS',
      },
    },
    '*': { type: 'error', text: 'NOTUPDATED', keep: true },
  };

  constructor() {
    super();
    const say = injectSay();
    const trail = this._base._breadCrumbService;
    const [address, icon] = ['/user/profile', 'breadCrumb_profile'];
    trail.add(say(this.edition.module), address, say('MYPROFILE'), address, icon, true, true);
    if (this.edition.isCustomer) this.keepSignInNumber();
  }

  protected async cancel(): Promise<void> {
    const home = this.edition.isCustomer ? ['index'] : await this.userSession.homePath();
    // Registered before navigating, as the page is left during the navigation awaited below.
    this._base._navigation.onceLeft(() => this._base._breadCrumbService.clearAll());
    await this._base._navigation.navigate(home);
  }

  /**
   * Expects an address in administration, which is empty for customers and for users who aren't
   * administrators.
   */
  protected async openAdministration(): Promise<void> {
    this._base._breadCrumbService.clearAll();
    await this._base._navigation.follow(this.administration);
  }

  /**
   * Opens the page for a new password. In the newest edition, that depends on the tenant's fields.
   */
  protected changePassword(): void {
    if (this.edition.isCustomer) {
      void this._base._navigation.navigate(['b2c/passwordmanagement']);
      return;
    }
    const { rbtAppRedirectVersion: version } =
      this._base._appSessionObject.readSettings('rbtAppRedirectVersion');
    // Upper and lower case are alike here: 'v9' leads to passwordmanagement, and a value other
    // than these two leads to managepassword.
    const isOlder = ['V8', 'V9'].includes(version.toUpperCase());
    const page = isOlder ? 'passwordmanagement' : 'managepassword';
    void this._base._navigation.navigate([page, 'changepassword']);
  }

  private async submit(): Promise<void> {
    // The user may have saved others of these since, in another tab, and the photo here.
    const latest = this.readRecord();
    // Takes the entered values, those the form started from and those the session has now. Without
    // the second, a field the user has changed couldn't be told from one that is merely out of
    // date.
    const entered = overLatest(this.form().value(), fieldsOf(this.record()), fieldsOf(latest));
    // These two are taken out because they are sent in another form than the one they have in the
    // fields.
    const { DateFormateID, FirstName, ...fields } = entered;
    // Trimming first leaves exactly one space at the end: 'Ana' and 'Ana  ' both become 'Ana '.
    const name = this.edition.isCustomer ? `${FirstName.trimEnd()} ` : FirstName;
    const numbers = { DateFormateID: Number(DateFormateID) };
    const asked = this._base._appSessionObject.text('askedMobileNumber');
    const mobile = asked && { MobileNumber: asked }; // else the old one would replace it
    // Later parts win. The latest record supplies what the form doesn't show, the fields replace
    // their old values, and an asked mobile number replaces the one from the form. If none was
    // asked for, the empty text adds nothing.
    const record = { ...latest, ...fields, FirstName: name, ...numbers, ...mobile };
    const known = knownProfile(this._base._appSessionObject, record, latest);
    await this.page.run(['User Profile', 'Edit Profile', 'submit'], async () => {
      // If the request fails, the error goes to page.run, and neither the session nor the form is
      // touched.
      const reply = await firstValueFrom(this.profileService.editProfile(known));
      const isSaved = readReply(reply, this.replies).meaning.type === 'success';
      if (isSaved) await this.takeUp(record);
      this.page.tell(reply, this.replies); // shown once, in the new language
      if (!this.edition.isCustomer) window.scrollTo({ top: 0 });
    });
  }

  /** Puts the saved values into the session, and changes the language. */
  private async takeUp(record: UserProfileRecord): Promise<void> {
    for (const [key, value] of savedSession(record, this.edition.isCustomer)) {
      this._base._encryptedStorage.set(key, value);
    }
    // Has to follow the loop, since it copies the address or the number from the session, which
    // must be the new one by then.
    if (this.edition.isCustomer) this.keepSignInNumber();
    void this.menus.renewModules(); // the server may first hear now what was chosen at the sign-in
    // If its texts can't be loaded, the old language stays until the next start.
    await this.languages
      .changeLanguage(record.Language)
      .catch((error: unknown) => this.page.report(error, 'changeLanguage'));
    this.ownLook.read();
    // Comes last because it makes the form start again from the session, which must be complete by
    // then.
    this.saves.update((count) => count + 1);
  }

  /**
   * Reads the session at each call, whereas record keeps its result until the next save. That is
   * how submit notices values saved in the meantime.
   */
  private readRecord() {
    return readProfile(this._base._appSessionObject, this.edition.isCustomer);
  }

  /** Keeps a distributor's address or mobile number, if he signs in by that. */
  private keepSignInNumber(): void {
    const session = this._base._appSessionObject;
    const kind = Number.parseInt(session.text(enAppSession.dmkaEUINtype));
    // '1' picks the address and '2' the mobile number. With '0', a number beyond the list or a
    // text that isn't a number, there is no key, and the stored value stays as it is.
    const key = ([undefined, enAppSession.Email, enAppSession.MobileNumber] as const)[kind];
    if (key) this._base._encryptedStorage.set(enAppSession.euin, session.text(key));
  }
}
