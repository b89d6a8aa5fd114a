/*
 * Edits a signature whose languages are stored as separate texts, and saves it with one request
 * for each language. The form's values are linked to the languages and keys, and keep what was
 * typed as these load. Before it sends, a save reads the stored rows again where it must:
 * `readLatest` finds an opened signature by its texts' codes, `readStored` what an unclear earlier
 * save has left. Both put what they find into `texts`, from which each request takes its code.
 * `texts`, `unsure` and `others` carry over from one try to the next.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, pattern, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import { NotThere } from '#core/refusal';
import { readReply } from '#core/reply-table';
import type { MasterRow } from '#protocol/communication/records';
import { numberOf } from '#protocol/number-of';
import type { LanguageRow } from '#protocol/tenant-settings/paths';
import { EditForm } from '#ui/edit-form/edit-form';
import type { FormHost } from '#ui/edit-form/form-host';
import { overLatest, textsOverLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LanguageTexts } from '../language-texts/language-texts';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { RichText } from '#ui/rich-text/rich-text';
import { signatureTools } from '#ui/rich-text/text-tools';
import type { OpenMaster } from '../masters/master';
import { savedReplies } from '../masters/master-form';
import { isParent } from '../masters/global-parent';
import { injectTellGaps } from '../tell-gaps';
import { TemplateKeysService } from '../template-keys/template-keys.service';
import { EmptyingBox } from '../texts/emptying-box';
import { KeyList, type TextChange } from '../texts/key-list';
import { languageTabs } from '../texts/text-languages';
import { SignaturesService } from './signatures.service';

/**
 * The text of one language within a row. Its language id may be a number or a string, so ids are
 * compared by `String`.
 */
interface StoredText {
  readonly refLanguageID: number | string;
  readonly signatureContent?: string;
  readonly signatureCode?: string;
}
/**
 * A missing row and a row without details both give an empty list.
 */
function textsOf(row: MasterRow | undefined): readonly StoredText[] {
  return (row?.['languageDetails'] ?? []) as unknown as readonly StoredText[];
}

const codeOf = ({ signatureCode }: StoredText) => signatureCode;

/** The stored texts, one for each language; undefined where there is none. */
const textsIn = (row: MasterRow | undefined, languages: readonly LanguageRow[]) =>
  languages.map(
    ({ Ref_Language_ID: id }) =>
      textsOf(row).find((one) => String(one.refLanguageID) === String(id))?.signatureContent,
  );

/** Whether the signature is for all tenants. It then belongs to none. */
function isForAll(row: MasterRow | undefined): boolean {
  // A new signature has no row and gives false. In a row, null and a missing member both count as
  // no tenant, but 0 doesn't.
  return row !== undefined && (row['refDomainID'] ?? null) === null;
}

/**
 * What the form's values are computed from. The previous source comes back with the previous
 * values, which shows whether the languages or the keys have changed.
 */
interface SignatureSource {
  readonly languages: readonly LanguageRow[];
  readonly offered: readonly { readonly id: string }[];
}
/**
 * Serves both the type and `readStored`, which recognises a signature by these three together.
 */
const nameFields = ['identifier', 'name', 'description'] as const;
type Names = Readonly<Record<(typeof nameFields)[number], string>>;
const namesIn = (row: MasterRow | undefined): Names => ({
  identifier: String(row?.['identifier'] ?? ''),
  name: String(row?.['name'] ?? ''),
  description: String(row?.['description'] ?? ''),
});
interface SignatureValues extends Names {
  /** Codes of the keys in the texts. */
  readonly keys: readonly string[];
  /**
   * One for each loaded language and in the same order, since a save pairs them by index.
   */
  readonly texts: string[];
}

/** The form of a signature, with a text for each language, and the keys in them. */
@Component({
  selector: 'app-signature-form',
  templateUrl: './signature-form.html',
  imports: [
    EditForm,
    EmptyingBox,
    FormField,
    FormRow,
    KeyList,
    LanguageTexts,
    LoadFailed,
    RichText,
    TranslatePipe,
  ],
})
export class SignatureForm {
  private readonly alerts = inject(AlertService);
  private readonly keyService = inject(TemplateKeysService);
  private readonly service = inject(SignaturesService);
  private readonly tellGaps = injectTellGaps();

  readonly list = input.required<FormHost>();
  readonly of = input.required<OpenMaster>();
  /**
   * Undefined for a new signature.
   */
  readonly row = input<MasterRow>();

  protected readonly tools = signatureTools;
  /** The stored texts. After a failed save, some languages may be stored and others not. */
  private readonly texts = linkedSignal(() => textsOf(this.row()));
  /** What a failed save may have stored: all languages that weren't refused. */
  private unsure?: { readonly names: Names; readonly refusals: ReadonlySet<string> } | undefined;
  /** Codes of all other signatures before the first save. */
  private others?: ReadonlySet<string | undefined>;
  protected readonly isGlobal = linkedSignal(() => isForAll(this.row()));
  /** Whether the signature was changed to other languages, so that it has no texts yet. */
  protected readonly isSwitched = signal(false);
  private readonly domains = load('unlogged', () => this.service.GetDomain(), []);
  protected readonly isGlobalVisible = computed(() =>
    isParent(this.domains.value(), this.of().page.visitor.domainID),
  );
  /**
   * A signature for all tenants asks with 0 in place of a tenant's id.
   */
  protected readonly languages = load(
    ['signatures', 'SignaturesComponent', 'GetLanguage'],
    () => this.service.GetLanguage(this.isGlobal() ? 0 : this.of().page.visitor.domainID),
    [],
  );
  protected readonly tabs = computed(() => languageTabs(this.languages.value()));
  protected readonly keys = load(
    ['signatures', 'SignaturesComponent', 'getTemplateKeys'],
    () => this.keyService.GetGridData(this.of().page.visitor.domainID),
    [],
  );
  protected readonly offeredKeys = computed(() =>
    this.keys.value().map((row) => ({
      id: String(row['templateKeyCode'] ?? ''),
      text: String(row['name'] ?? ''),
    })),
  );
  protected readonly isReady = computed(() => this.languages.isReady() && this.keys.isReady());

  protected readonly form = form(
    linkedSignal<SignatureSource, SignatureValues>({
      source: () => ({ languages: this.languages.value(), offered: this.offeredKeys() }),
      // Typed names are kept. Typed keys are kept too, unless no keys were on offer before, when
      // the row's codes couldn't be matched yet. Texts are kept while the languages are the same
      // array, so a reload of the keys doesn't touch them; other languages begin with the stored
      // texts, or with blanks after a switch.
      computation: ({ languages }, before) => {
        const row = this.row();
        const stored = this.isSwitched() ? undefined : row;
        const typed = before?.value;
        return {
          ...(typed ?? namesIn(row)),
          keys: typed && before.source.offered.length ? typed.keys : this.keysIn(row),
          texts:
            typed && before.source.languages === languages
              ? typed.texts
              : textsIn(stored, languages).map((text) => text ?? ''),
        };
      },
    }),
    (path) => {
      for (const field of [path.identifier, path.name, path.description]) needed(field);
      // A schedule's record joins the identifiers of its languages with commas, where one with a
      // comma couldn't be told from two.
      pattern(path.identifier, /^[^,]*$/, { message: 'NO_COMMA' });
      validate(path.keys, ({ value }) =>
        value().length ? undefined : { kind: 'required', message: 'KEYS_MISSING' },
      );
      // One error stands for the whole list, whichever language lacks its text. A text of nothing
      // but spaces counts as missing.
      validate(path.texts, ({ value }) =>
        value().every((text) => text.trim())
          ? undefined
          : { kind: 'required', message: 'TEXTS_MISSING' },
      );
    },
    {
      submission: {
        action: () => this.createNewRecord(),
        onInvalid: () => this.tellGaps(),
      },
    },
  );

  /** Whether a stored signature gets another identifier, by which templates don't know it. */
  protected readonly isRenamed = computed(() => {
    // A new signature has an empty stored identifier and is never renamed. Both sides are trimmed,
    // so 'A ' against 'A' is no change.
    const { identifier } = namesIn(this.row());
    return identifier !== '' && this.form.identifier().value().trim() !== identifier.trim();
  });

  /**
   * Switches between a signature for all tenants and one for this tenant. A choice that differs
   * from the stored one drops the stored texts and their codes, and going back restores them from
   * the row. What an earlier save left unclear is forgotten, as it concerned the other choice.
   */
  protected globalChange(isGlobal: boolean): void {
    const row = this.row();
    const isSwitched = isGlobal !== isForAll(row);
    this.isSwitched.set(isSwitched);
    this.texts.set(isSwitched ? [] : textsOf(row));
    this.unsure = undefined;
    this.isGlobal.set(isGlobal);
    this.form.keys().value.set(this.keysIn(this.row()));
    // The choice isn't a field of the form, which therefore can't notice the change by itself.
    this.form().markAsDirty();
    this.keys.reload();
  }

  /**
   * `change` gets each text with its index, by which it can tell the languages apart.
   */
  protected write(change: TextChange): void {
    this.form.texts().value.update((texts) => texts.map(change));
  }

  /**
   * Saves all languages at once, by a request for each. After a refusal the form stays, and
   * remembers which are stored.
   */
  private async createNewRecord(): Promise<void> {
    const { master, page, rows } = this.of();
    const { domainID: refDomainID, id: refUserID } = page.visitor;
    const replies = savedReplies(master.says);
    // Taken once, before the first request. On a later try the rows may already hold what this
    // form has stored, which would then pass for somebody else's.
    this.others ??= new Set(
      rows.value().flatMap((row) => (row === this.row() ? [] : textsOf(row).map(codeOf))),
    );
    const save = async () => {
      const latest = await this.readLatest();
      // An unclear earlier save matters only where no stored signature could be looked up by its
      // codes. Both reads may set `texts`, so it must be read after them.
      if (!latest) await this.readStored();
      const { keys, names, texts } = this.valuesOver(latest);
      // Later members win: the blank record, the row as it is stored now, the merged names, then
      // what the master prescribes. So members that the form doesn't edit keep their stored values
      // unless the master sets them.
      const record = {
        ...master.blank,
        ...(latest ?? this.row()),
        ...names,
        ...master.lists,
        ...master.always,
        refDomainID,
        refUserID,
        isGlobal: latest ? isForAll(latest) : this.isGlobal(),
        isGlobalOld: isForAll(latest ?? this.row()),
        templateKeyCodes: this.offeredKeys()
          .flatMap(({ id }) => (keys.has(id) ? id : []))
          .join(),
      };
      const stored = this.texts();
      // Also true for a new signature once `readStored` has found texts of it, so that another try
      // continues that one.
      const modifyFlag = this.row() !== undefined || stored.length > 0;
      // A failure is a request without an answer, a refusal an answer of type error. They are kept
      // apart, because a failed request may have been carried out all the same.
      const failures: unknown[] = [];
      const refusals = new Set<string>();
      // The requests go out together. The `catch` turns a failed one into undefined, so that it
      // doesn't reject the whole and hide how the other languages fared.
      const outcomes = await Promise.all(
        this.languages.value().map(async ({ Ref_Language_ID: id }, i) => {
          // A language with a stored text sends its code, another an empty one: if only language 4
          // is stored, the request for 9 has ''.
          const own = stored.find((one) => String(one.refLanguageID) === String(id));
          const request = this.service.CreateUpdate({
            ...record,
            modifyFlag,
            signatureCode: own?.signatureCode ?? '',
            signature: texts[i],
            refLanguageID: numberOf(id),
          });
          const reply = await firstValueFrom(request).catch((error: unknown) => {
            failures.push(error);
            return undefined;
          });
          const { meaning } = readReply(reply, replies);
          // Without a reply nothing was refused, whatever meaning `readReply` gives to undefined.
          if (reply !== undefined && meaning.type === 'error') refusals.add(String(id));
          return meaning;
        }),
      );
      // Unless all languages were refused, something may be stored. If 9 of 4, 9 and 2 is refused,
      // the set holds '9', and the next try looks for the other two under the names sent now.
      if (refusals.size < outcomes.length) this.unsure = { names, refusals };
      if (failures.length === outcomes.length) throw failures[0]; // the page shows what might help
      // At least one request was answered here, so failures are merely reported, and the outcomes
      // decide what is told.
      for (const failure of failures) page.report(failure, master.logs.save);
      // One outcome of type error is enough to be the message and to keep the form open. Without
      // one, the first language's outcome speaks for all.
      const refused = outcomes.find(({ type }) => type === 'error');
      const told = refused ?? outcomes[0];
      if (told?.text) this.alerts[told.type](told.text, true);
      // Needed after a refusal as well, since other languages may have been stored.
      rows.reload();
      if (!refused) this.list().leave();
    };
    // Another try doesn't ask, since it knows what is stored already.
    await page.run(master.logs.save, save);
  }

  /**
   * Gives the row's codes in the order of the offered keys, without those no longer on offer:
   * 'B,X,A' with A, B and C on offer gives A, B. It is empty until the keys have loaded.
   */
  private keysIn(row: MasterRow | undefined): readonly string[] {
    const codes = String(row?.['templateKeyCodes'] ?? '').split(',');
    return this.offeredKeys().flatMap(({ id }) => (codes.includes(id) ? id : []));
  }

  /** What the form holds, over the signature as colleagues have left it. */
  private valuesOver(latest: MasterRow | undefined) {
    const { keys, texts, ...names } = this.form().value();
    if (!latest) return { keys: new Set(keys), names, texts };
    // Each merge gets three versions: the form's, the opened one and the one stored now. The
    // opened one shows what was changed here. Both lists of texts are built from the same
    // languages, so their places agree with the form's.
    const [row, languages] = [this.row(), this.languages.value()];
    const keysOf = (codes: readonly string[]) => ({ keys: new Set(codes) });
    return {
      ...overLatest(keysOf(keys), keysOf(this.keysIn(row)), keysOf(this.keysIn(latest))),
      names: overLatest(names, namesIn(row), namesIn(latest)),
      texts: textsOverLatest(texts, textsIn(row, languages), textsIn(latest, languages)),
    };
  }

  /**
   * The signature as colleagues have left it, who may have renamed it: its texts' codes tell which
   * it is. Undefined for a new one, and for one that begins with new texts.
   */
  private async readLatest(): Promise<MasterRow | undefined> {
    const opened = this.isSwitched() ? [] : textsOf(this.row());
    // Empty codes are dropped, since they would match texts of other signatures that have no code
    // either.
    const codes = new Set(opened.map(codeOf).filter(Boolean));
    if (!codes.size) return undefined;
    const rows = await ask(this.service.GetGridData(this.of().page.visitor.domainID));
    // One common code is enough, as colleagues may have added or removed languages.
    const latest = rows?.find((one) => textsOf(one).some((text) => codes.has(codeOf(text))));
    // Undefined would stand for a new signature here, and the save would go on without the stored
    // one.
    if (!latest) throw new NotThere('There is no such signature');
    // From now on the requests take the codes as they are stored, not as they were at the opening.
    this.texts.set(textsOf(latest));
    return latest;
  }

  /**
   * Finds what an earlier save has stored though no answer came. Signatures that existed before, or
   * texts that were refused, belong to others, whose texts the next save would replace.
   */
  private async readStored(): Promise<void> {
    if (!this.unsure) return;
    const { names, refusals } = this.unsure;
    const isOthers = (text: StoredText) =>
      refusals.has(String(text.refLanguageID)) || this.others?.has(codeOf(text));
    const rows = await ask(this.service.GetGridData(this.of().page.visitor.domainID));
    // Compares with the names as they were sent, since the fields may have been edited between the
    // tries. All three must agree, apart from outer spaces.
    const row = rows?.find((one) =>
      nameFields.every((name) => String(one[name] ?? '').trim() === names[name].trim()),
    );
    // `unsure` stays, so that a later try can look again.
    if (!row) return;
    this.unsure = undefined;
    // If the second try found a text for language 4 but was then refused for it, the third keeps
    // that entry and its code. Entries that aren't others' are replaced by those just read.
    this.texts.update((own) => [
      ...own.filter(isOthers),
      ...textsOf(row).filter((text) => !isOthers(text)),
    ]);
  }
}
