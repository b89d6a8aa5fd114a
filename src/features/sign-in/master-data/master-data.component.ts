/*
 * Asks for the mandatory values a user still lacks and lets him go on once they are stored. The
 * questions are loaded first, and the form is derived from them, with one answer at the same index
 * as its question. Submitting posts the answers, copies them into the session and then signs in
 * again to fetch fresh master data, before the page moves to the annual certification. The index
 * is the one link between questions and answers, so neither list may be reordered or filtered
 * alone.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { applyEach, form, FormField, FormRoot, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import {
  masterDataRecord,
  type MissingValue,
  plainName,
  type UserValues,
} from '#protocol/sign-in/mandatory-data';
import { enAppSession, type SessionKey } from '#protocol/session-keys';
import { signFault } from '#ui/fields/only-signs';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { answerOf } from '../answer-of';
import {
  HoldDataModel,
  MandatoryMasterDataService,
  type MasterChoice,
} from '../mandatory-master-data.service';
import { welcome } from '../sign-in-replies';

interface Question extends MissingValue {
  /** The values to choose from, in the order of their tree. Empty for a text field. */
  readonly choices: readonly { readonly name: string; readonly level: number }[];
}

/** The last session key with data of the user. Those after it are about the device. */
const lastUserKey = enAppSession.thirdPartyName;
/** Fields for parts of a person's name, where only some signs are allowed. */
const names = ['salutation', 'firstname', 'middlename', 'lastname'];

/** Asks the user for mandatory data that is missing, before he can go on. */
@Component({
  selector: 'app-masterdata',
  templateUrl: './master-data.component.html',
  imports: [FormField, FormRoot, FormRow, LoadFailed, TranslatePipe],
})
export class MasterDataComponent extends BaseComponent {
  private readonly holder = inject(HoldDataModel);
  private readonly loginService = inject(LoginService);
  private readonly service = inject(MandatoryMasterDataService);

  protected readonly page = openPage('mandatorymasterdata');
  protected readonly questions = this.page.load(
    'getMasterData',
    () => defer(() => this.loadQuestions()),
    [],
  );
  /**
   * Starts from the values already known and is reset to them whenever the questions are loaded
   * anew; until then it holds what the user types.
   */
  private readonly answers = linkedSignal(() => ({
    masterData: this.questions.value().map(({ data }): string => data),
  }));
  protected readonly form = form(
    this.answers,
    (field) => {
      applyEach(field.masterData, (answer) => {
        needed(answer, 'ANSWER_MISSING');
        validate(answer, ({ index, value }) => {
          // A stored name that the user leaves as it is passes, even with signs that are refused
          // in a new one. Otherwise he would be stopped by a value he never typed. Answers chosen
          // from master data are not checked for signs.
          const { data = '', isMaster, label = '' } = this.questions.value()[index()] ?? {};
          const isName = !isMaster && names.includes(plainName(label));
          return isName && value() !== data ? signFault(value(), 'name') : undefined;
        });
      });
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );
  protected readonly isSaved = signal(false);
  protected readonly hasQuestions = computed(() => this.answers().masterData.length > 0);

  private async loadQuestions(): Promise<readonly Question[]> {
    this.holder.DomainID = this.page.visitor.domainID;
    this.holder.UserID = this.page.visitor.id;
    // Must be awaited before labelMasterData is read below, and the holder must have its two IDs
    // before this call.
    await this.service.checkMandatoryLength(this.readUser());
    // The requests run side by side, yet the result keeps the order of labelMasterData. If one of
    // them rejects, the whole load fails.
    return Promise.all(
      this.service.labelMasterData.map(async (missing) => {
        if (!missing.isMaster) return { ...missing, choices: [] };
        const reply = await answerOf(this.service.getMasterData(missing.label));
        // Without a reply, or with an empty one, the question stays but has nothing to choose
        // from.
        return { ...missing, choices: inTree(reply?.[0]?.MasterData ?? []) };
      }),
    );
  }

  /** The user's values from the session, without the secret that signs requests. */
  private readUser(): UserValues {
    const storage = this._base._encryptedStorage;
    const keys = (Object.entries(enAppSession) as [string, SessionKey][]).filter(
      ([, key]) => Number(key) <= lastUserKey && key !== enAppSession.UserPassWord,
    );
    // UserMasters comes after the spread, so that the list replaces a stored value of the same
    // name.
    return {
      ...Object.fromEntries(keys.map(([name, key]) => [name, storage.read(key)])),
      UserMasters: this._base._appSessionObject.list(enAppSession.UserMasters),
    };
  }

  private submit(): Promise<void> {
    return this.page.run('Post', async () => {
      const { _alertService, _appSessionObject, _modalService, _navigation } = this._base;
      const given = this.questions
        .value()
        .map(({ label }, i) => [label, this.answers().masterData[i] ?? ''] as const);
      if (!this.isSaved()) {
        const record = masterDataRecord(given, {
          UserCode: this.page.visitor.userCode,
          EmailID: _appSessionObject.text(enAppSession.Email),
          Ref_Domain_ID: this.page.visitor.domainID,
        });
        const reply = await answerOf(this.service.postMasterData(record));
        // The text is compared exactly, spelling included. After any other reply isSaved stays
        // false, so the next try posts the answers again.
        if (reply?.message !== 'USER DEATILS UPDATE SUCCESSFULLY') {
          _alertService.error('SOMETHING_WENT_WRONG');
          return;
        }
        this.isSaved.set(true); // if the rest fails, a second try only signs in again
        await _modalService.success('Thank You for providing your details');
        this.keepFields(given);
      }
      if (await this.refreshMasters()) await _navigation.navigate(['/annualcertification']);
      else _alertService.error('SOMETHING_WENT_WRONG');
    });
  }

  /**
   * Finds the session key by the label without its white space: "User Code" becomes "UserCode".
   * Labels that match no key are skipped, and so are keys after lastUserKey, so that a label can't
   * overwrite data about the device.
   */
  private keepFields(given: readonly (readonly [string, string])[]): void {
    for (const [label, answer] of given) {
      const name = label.replace(/\s/g, '') as keyof typeof enAppSession;
      const key = enAppSession[name] as SessionKey | undefined;
      if (key !== undefined && Number(key) <= lastUserKey) {
        this._base._encryptedStorage.set(key, answer);
      }
    }
  }

  /**
   * Signs in again, since only the reply to a sign-in contains the user's master data. If that
   * fails, the old data stays.
   */
  private async refreshMasters(): Promise<boolean> {
    const { _appSessionObject, _encryptedStorage } = this._base;
    // An empty user code counts as none, and the e-mail address is used in its place.
    const name = this.page.visitor.userCode || _appSessionObject.text(enAppSession.Email);
    const secret = _appSessionObject.text(enAppSession.UserPassWord);
    const reply = this.loginService.login(name, secret, this.page.visitor.domainID);
    const user = await answerOf(reply);
    if (typeof user !== 'object' || user.Message !== welcome) return false;
    _encryptedStorage.set(enAppSession.UserMasters, JSON.stringify(user.UserMasters));
    return true;
  }
}

/** Sorts the values as a tree: each one is followed by its children. */
function inTree(
  choices: readonly MasterChoice[],
  parent?: MasterChoice,
  level = 0,
): Question['choices'] {
  // Without a parent, the roots are sought: values whose parent is not in the list, or who are
  // their own parent. For Id/PerentID pairs 1/0, 2/1 and 3/3, the roots are 1 and 3, and the
  // result is 1 at level 0, 2 at level 1 and 3 at level 0.
  const ids = new Set(choices.map(({ Id }) => Id));
  const here = choices.filter(({ Id, PerentID }) =>
    parent ? PerentID === parent.Id : !ids.has(PerentID) || PerentID === Id,
  );
  // A value that is its own parent would be found again among its children, and the recursion
  // would never end.
  return here
    .filter((choice) => choice !== parent)
    .flatMap((choice) => [{ name: choice.Name, level }, ...inTree(choices, choice, level + 1)]);
}
