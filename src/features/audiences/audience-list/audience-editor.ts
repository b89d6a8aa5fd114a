/*
 * Edits the name and description of an audience and keeps the code that decides whether a save
 * adds or renames. The code is empty for a new audience until the reply to add supplies it, and
 * from then on the same form renames. The signal saved holds the texts last known to be stored;
 * the form starts from them, and after a success both move on together. The output renamed makes
 * the list load again.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { AudienceManagementService } from '#data/audiences/audience-management.service';
import type { AudienceMaster } from '#protocol/audiences/audiences';
import { replyText } from '#protocol/reply-text';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { FirstStep } from '../first-step';
import { AudienceDefinition } from './audience-definition';
import { addReplies, renameReplies } from './audience-replies';

/**
 * Picks out the two editable texts, with "" for one that is undefined or when there is no audience
 * at all.
 */
const textsOf = ({
  Audience_Name = '',
  Audience_Description = '',
}: Partial<AudienceMaster> = {}) => ({
  Audience_Name,
  Audience_Description,
});

type Texts = ReturnType<typeof textsOf>;

/** The form of an audience. Its name is saved first, then its people can be set. */
@Component({
  selector: 'app-audience-editor',
  templateUrl: './audience-editor.html',
  imports: [AudienceDefinition, FirstStep, FormField, FormRow, TranslatePipe],
})
export class AudienceEditor {
  private readonly audienceService = inject(AudienceManagementService);
  private readonly list = inject(FormHost);

  /** The audience; undefined for a new one. */
  readonly audience = input<AudienceMaster>();
  /** Called when the list should load again. */
  readonly renamed = output();

  private readonly page = computed(() => this.list.page());
  /**
   * Depends on the input alone, so setting the code in add doesn't change it.
   */
  protected readonly isNew = computed(() => !this.audience());
  /**
   * Writable, because add puts in the code from the reply. Another audience in the input replaces
   * it.
   */
  protected readonly code = linkedSignal(() => this.audience()?.Audience_Code ?? '');
  protected readonly saved = linkedSignal(() => textsOf(this.audience()));
  protected readonly form = form(
    linkedSignal(() => this.saved()),
    (field) => needed(field.Audience_Name, 'Please Enter Audience Name'),
  );

  protected readonly save = (latest: Texts): Promise<boolean> =>
    this.code() ? this.rename(latest) : this.add();

  private async add(): Promise<boolean> {
    const { domainID, userCode } = this.page().visitor;
    const typed = this.form().value();
    const named = {
      Audience_Name: typed.Audience_Name.trim(),
      Audience_Description: typed.Audience_Description.trim(),
    };
    const body = { Ref_Domain_ID: domainID, ...named, Created_By: userCode };
    const reply = await firstValueFrom(this.audienceService.addAudienceMaster(body));
    // The reply is a word and the new code with a comma between: "SUCCESS,A12" would give SUCCESS
    // and A12. Without a comma, the code is "".
    const [word = '', code = ''] = replyText(reply).split(',');
    const isAdded = this.page().tell(word.trim(), addReplies);
    window.scrollTo({ top: 0 });
    if (!isAdded) return false;
    this.code.set(code.trim());
    this.saved.set(named);
    // Resetting with the trimmed texts shows " Riggers " as "Riggers" and clears the touched and
    // dirty marks.
    this.form().reset(named);
    this.renamed.emit();
    return true;
  }

  private async rename(latest: Texts): Promise<boolean> {
    const { domainID, userCode } = this.page().visitor;
    // Merges with the latest texts, so that changing only the name doesn't bring back a
    // description that a colleague has replaced.
    const typed = overLatest(this.form().value(), this.saved(), latest);
    const body = {
      Ref_Domain_ID: domainID,
      ...typed,
      Updated_By: userCode,
      Audience_Code: this.code(),
    };
    const reply = await firstValueFrom(this.audienceService.updateAudienceMaster(body));
    const isSaved = this.page().tell(reply, renameReplies);
    window.scrollTo({ top: 0 });
    this.renamed.emit(); // the name may be in use by a new audience, which the list lacks
    if (!isSaved) return false;
    // Moves on only after a success. After a refusal the typed name stays in the form, and saved
    // still has the old one to return to.
    this.saved.set(typed);
    this.form().reset(typed);
    return true;
  }

  protected readonly latest = async (): Promise<Texts | undefined> => {
    const { domainID } = this.page().visitor;
    const rows = await ask(this.audienceService.AudienceMasterList(domainID));
    const row = rows?.find((one) => one.Audience_Code === this.code());
    // An audience just added may have no row yet, so its saved texts serve instead. For an
    // existing audience, undefined tells the caller that its current texts weren't found.
    return row ? textsOf(row) : this.isNew() ? this.saved() : undefined;
  };
}
