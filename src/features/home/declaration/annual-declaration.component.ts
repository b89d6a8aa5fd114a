/*
 * Shows the form of the annual declaration, filled in from the session, and sends it once it is
 * signed. On opening, it asks how often the user has signed already. A count above 0 brings a
 * message and leads on at once; otherwise the form waits for a submission that succeeds. Both ways
 * end in `leadOn`, which takes the waiting address from `localStorage`.
 */
import { Component, computed, effect, inject, signal, viewChild } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { EditForm } from '#ui/edit-form/edit-form';
import { EmptyState } from '#ui/empty-state/empty-state';
import { onlySigns } from '#ui/fields/only-signs';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { Waiting } from '#ui/load-failed/waiting';
import { AnnualDeclarationService } from './annual-declaration.service';
import { readDeclaration } from './declaration-record';
import { Signature } from './signature';

/**
 * The key of the waiting address, which is stored as a JSON array of words.
 */
const waitingPage = 'returnUrl_';
/**
 * The key of an optional ID that goes along with the record and is removed once that is accepted.
 */
const uniqueID = 'uniqueID_';

const replies: ReplyTable = {
  'Data has been inserted successfully.': {
    type: 'success',
    text: 'Thank You for signing the Annual Certification.',
    keep: true,
  },
  '*': { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true },
};

/** The page of the annual declaration. Once it is signed, the page opens that the user came for. */
@Component({
  selector: 'app-annualdeclaration',
  templateUrl: './annual-declaration.component.html',
  imports: [EditForm, EmptyState, FormField, FormRow, Signature, TranslatePipe, Waiting],
})
export class AnnualDeclarationComponent extends BaseComponent {
  private readonly service = inject(AnnualDeclarationService);
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('AnnualDeclaration');
  /**
   * Read once: it gives the form its first values and the requests their IDs.
   */
  private readonly known = readDeclaration(this._base._appSessionObject);
  private readonly UniqueID = localStorage.getItem(uniqueID);
  private readonly count = load(
    ['AnnualDeclaration', 'getAnnualDeclarationSubmittedUserCount', 'Get'],
    () =>
      this.service.getAnnualDeclarationSubmittedUserCount(this.known.DomainID, this.known.UserID),
    {},
  );
  /**
   * Any status but "loading" will do, so the page doesn't depend on a good reply to go on.
   */
  protected readonly isKnown = computed(() => this.count.status() !== 'loading');
  /**
   * A count of "2" means signed. If the table or its row is missing, `Number(undefined)` is NaN,
   * which isn't above 0, so the user counts as not having signed.
   */
  private readonly wasSigned = computed(() => Number(this.count.value().Table?.[0]?.Count) > 0);
  private readonly isSigned = signal(false);
  /**
   * True as long as the declaration is still to be signed: neither the server's count nor a
   * submission on this page says otherwise.
   */
  protected readonly FormSubmitedData = computed(() => !this.wasSigned() && !this.isSigned());

  private readonly fields = signal({
    PersonName: this.known.PersonName,
    VendorName: this.known.VendorName,
    Name: this.known.name,
    Title: this.known.title,
    Email: this.known.Email,
    Signature: '',
  });
  private readonly editForm = viewChild(EditForm);
  protected readonly form = form(
    this.fields,
    (field) => {
      for (const [name, kind, message] of [
        ['PersonName', 'name', 'NAME_MISSING'],
        ['VendorName', 'title', 'VENDOR_MISSING'],
        ['Name', 'name', 'NAME_MISSING'],
        ['Title', 'title', 'TITLE_MISSING'],
      ] as const) {
        needed(field[name], message);
        // Read outside the arrow function, so it is the value from when the rules are set up, not
        // what the user types later.
        const stored = this.fields()[name];
        onlySigns(field[name], kind, () => stored);
      }
      required(field.Email, { message: 'DECLARATION_EMAIL_MISSING' });
      required(field.Signature, { message: 'SIGNATURE_MISSING' });
    },
    { submission: { action: () => this.submit() } },
  );

  constructor() {
    super();
    this.getAnnualDeclarationAssignment();
    // Runs again when `wasSigned` changes. While the count loads it is false, and nothing happens.
    effect(() => {
      if (!this.wasSigned()) return;
      const text = 'Thank You for your action. You have already signed the Annual Certification.';
      this._base._alertService.success(text, true);
      void this.leadOn();
    });
  }

  protected clear(): void {
    this.fields.update((fields) => ({ ...fields, Signature: '' }));
  }

  protected async clearAll(): Promise<void> {
    // Without a form, or without consent, everything stays.
    if (await this.editForm()?.mayClear()) this.cancelForm();
  }

  private cancelForm(): void {
    // The address is kept, since it is required and comes from the session; the other fields are
    // emptied.
    const { Email } = this.fields();
    this.form().reset({
      PersonName: '',
      VendorName: '',
      Name: '',
      Title: '',
      Signature: '',
      Email,
    });
  }

  protected async goHome(): Promise<void> {
    await this._base._navigation.navigate(await this.userSession.homePath());
  }

  /** Asks whether the user has to sign. The reply is ignored, since everybody may. */
  private getAnnualDeclarationAssignment(): void {
    load(
      ['AnnualDeclaration', 'getAnnualDeclarationAssignment', 'Get'],
      () => this.service.getAnnualDeclarationAssignment(this.known.DomainID, this.known.UserID),
      null,
    );
  }

  private async submit(): Promise<void> {
    // `Name` and `Title` are taken out because the record has them in lower case, as `name` and
    // `title`.
    const { Name, Title, ...fields } = this.fields();
    const { UniqueID } = this;
    const named = { name: Name, title: Title, VendorEntityName: fields.VendorName };
    // Midnight may have passed since the page opened.
    const { date } = readDeclaration(this._base._appSessionObject);
    // Later parts win: what the user typed replaces the values from the session, and the fresh
    // date replaces the old one. Spreading null or "" adds nothing, so the record has a `UniqueID`
    // only if one was stored.
    const record = { ...this.known, ...fields, ...named, date, ...(UniqueID && { UniqueID }) };
    const place = ['AnnualDeclaration', 'PostAnnualDeclarationFormDetail', 'Submit'] as const;
    const isDone = await this.page.run(place, async () => {
      const reply = await firstValueFrom(this.service.postAnnualDeclarationFormDetail(record));
      return this.page.tell(reply, replies);
    });
    // After a failure the input, the ID and the waiting address all stay, so the user can submit
    // again.
    if (!isDone) return;
    localStorage.removeItem(uniqueID);
    // From here on `FormSubmitedData` is false, before the fields are emptied.
    this.isSigned.set(true);
    this.cancelForm();
    await this.leadOn();
  }

  /** Opens the page that the user came for, if there is one. */
  private async leadOn(): Promise<void> {
    const words = readWords(localStorage.getItem(waitingPage));
    // Removed before the page opens, so that the address serves only once. Without words, the user
    // stays here.
    localStorage.removeItem(waitingPage);
    if (words.length) await this._base._navigation.navigate(words);
  }
}

/** The words of a stored address; none if it is damaged. */
function readWords(text: string | null): readonly string[] {
  try {
    // Nothing stored counts as an empty list. `["a",5]` gives "a" and "5"; valid JSON that isn't
    // an array gives no words.
    const words = JSON.parse(text ?? '[]') as unknown;
    return Array.isArray(words) ? words.map(String) : [];
  } catch {
    // Damaged JSON must not stop `leadOn`, which runs after the declaration has been accepted.
    return [];
  }
}
