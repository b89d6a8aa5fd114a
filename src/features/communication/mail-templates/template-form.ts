/*
 * Edits one template of either kind and saves it over the newest stored state. The chosen mode
 * yields the parts of a text, and these steer validation, hidden fields and what is written. The
 * languages depend on whether the template is global, and the texts in the form keep the order of
 * these languages, so an index stands for the same language throughout. On save, the template is
 * fetched again and merged with the values as opened and as entered. Changes that would discard
 * recipients or texts first go through a question.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import {
  applyWhen,
  form,
  FormField,
  hidden,
  required,
  type SchemaPathTree,
  validate,
  type ValidationError,
} from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { injectSay } from '#core/say';
import type { MailTemplateRecord } from '#protocol/communication/templates';
import { isOn } from '#protocol/is-on';
import { ChoiceField, type ChoiceID } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { needed } from '#ui/form-row/needed';
import { LanguageTexts, type TextLanguage } from '../language-texts/language-texts';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { RichText } from '#ui/rich-text/rich-text';
import { mailTools } from '#ui/rich-text/text-tools';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { MailTemplateService } from '../mail-template.service';
import { injectTellGaps, lacksOnlySignatures } from '../tell-gaps';
import { type OwnTexts, type TextFault, textFault } from '../texts/check-texts';
import { EmptyingBox } from '../texts/emptying-box';
import { KeyList, type TextChange } from '../texts/key-list';
import { offeredMasters } from '../texts/offered-masters';
import { checkRecipients, RecipientRows } from '../texts/recipient-rows';
import { nobody } from '../texts/recipients';
import { templateReplies } from '../texts/template-record';
import { openLanguages } from '../texts/text-languages';
import { readUserAccount } from '../texts/user-account';
import { unknownKeys } from '../template-keys/keys-in-text';
import { injectMayEmpty } from '../texts/may-empty';
import type { TemplateKind } from './template-kind';
import type { TemplateLists } from './template-lists';
import {
  addedLanguages,
  customRecord,
  type LanguageText,
  partsOf,
  readTexts,
  readValues,
  templateOverLatest,
  type TemplateValues,
  writeTemplate,
} from './template-values';

/**
 * The merged template values plus what only the form needs. Modules and layout are aids for
 * choosing and filling in, so recordOver drops both before a save.
 */
interface FormValues extends TemplateValues {
  /** The chosen modules, which only limit the choice of events. */
  readonly modules: readonly string[];
  readonly layout: string;
  readonly texts: LanguageText[];
}

/** The form of a template, with its recipients and texts. Its mode decides which parts it has. */
@Component({
  selector: 'app-template-form',
  templateUrl: './template-form.html',
  imports: [
    ChoiceField,
    EditForm,
    EmptyingBox,
    FormField,
    FormRow,
    FormSection,
    KeyList,
    LanguageTexts,
    LoadFailed,
    RecipientRows,
    RichText,
    Tabs,
    TranslatePipe,
  ],
})
export class TemplateForm {
  private readonly accountID = readUserAccount();
  private readonly alerts = inject(AlertService);
  private readonly mayEmpty = injectMayEmpty();
  private readonly tellGaps = injectTellGaps();
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly list = inject(FormHost);
  private readonly page = this.list.page();
  private readonly say = injectSay();
  private readonly service = inject(MailTemplateService);

  readonly kind = input.required<TemplateKind>();
  readonly kinds = input.required<readonly (TabLook & { readonly key: TemplateKind })[]>();
  readonly lists = input.required<TemplateLists>();
  /** The stored template; undefined for a new one. */
  readonly stored = input<Partial<MailTemplateRecord>>();
  /** Asks for it as colleagues have left it; resolves with undefined for a new one. */
  readonly latest = input.required<() => Promise<Partial<MailTemplateRecord> | undefined>>();
  readonly switched = output<TemplateKind>();

  protected readonly tools = mailTools;
  protected readonly isStandard = computed(() => this.kind() === 'STANDARDTEMPLATE');
  /**
   * Starts from the stored template and can then be changed by the user. The languages and the
   * layouts on offer both depend on it.
   */
  protected readonly isGlobal = linkedSignal(() => isOn(this.stored()?.isGlobal));
  /** The texts as the last chosen layout has set them. */
  private laidOut = '';
  /** Whether the template was changed to other languages, so that it has no texts yet. */
  protected readonly isSwitched = signal(false);
  protected readonly languages = openLanguages(this.page, this.service, this.isGlobal);
  protected readonly words = computed(() => this.lists().recipients.value());

  /**
   * The form's model is derived from the languages. When these change, the values entered so far
   * stay, but the texts are read anew for the new languages. After a switch between global and not
   * global they start out empty, since the stored texts belong to other languages.
   */
  protected readonly form = form(
    linkedSignal<readonly TextLanguage[], FormValues>({
      source: this.languages.tabs,
      computation: (languages, before) => ({
        ...(before?.value ?? this.firstValues()),
        texts: readTexts(this.isSwitched() ? undefined : this.stored(), languages),
      }),
    }),
    (path) => this.validation(path),
    {
      submission: {
        action: () => this.save(),
        onInvalid: () => {
          if (!lacksOnlySignatures(this.form)) this.tellGaps(this.subjectFault()?.message);
        },
      },
    },
  );

  protected readonly writtenTexts = computed(() => {
    const texts = this.form.texts().value();
    return texts.flatMap(({ attachment, body, subject }) => [attachment, body, subject]);
  });
  /**
   * Follows the mode in the form, not the stored one, so the fields change as soon as another mode
   * is chosen.
   */
  protected readonly parts = computed(() => this.partsOfMode(this.form.mode().value()));
  /**
   * Gives a test for a single language. A body of mere spaces counts as missing, and a subject
   * matters only if the mode has one.
   */
  protected readonly isIncomplete = computed(() => {
    const { hasSubject } = this.parts();
    return ({ body, subject }: LanguageText) => !body.trim() || (hasSubject && !subject.trim());
  });

  protected readonly modes = computed(() =>
    offeredMasters(this.lists().modes.value(), 'modeCode', [this.form.mode().value()]),
  );
  protected readonly modules = computed(() =>
    offeredMasters(this.lists().modules.value(), 'moduleCode'),
  );
  /**
   * Without chosen modules all offered events stay. Otherwise only events of these modules stay,
   * along with those already chosen, whatever their module. With module HR chosen, a selected
   * event of module IT is still listed and can be taken off.
   */
  protected readonly events = computed(() => {
    const chosen = this.form.events().value();
    const modules = this.form.modules().value();
    return offeredMasters(this.lists().events.value(), 'eventCode', chosen).filter(
      ({ id, row }) =>
        !modules.length ||
        chosen.includes(id) ||
        modules.includes(String(row['moduleCode'] ?? '').toUpperCase()),
    );
  });
  protected readonly categories = computed(() => {
    const chosen = this.form.categories().value();
    return offeredMasters(this.lists().categories.value(), 'categoryCode', chosen);
  });
  protected readonly keys = computed(() => {
    const chosen = this.form.keys().value();
    return offeredMasters(this.lists().keys.value(), 'templateKeyCode', chosen);
  });
  /**
   * Offers active signatures that are not deleted. The one now in the form stays on offer
   * regardless, so that opening an old template still shows its signature.
   */
  protected readonly signatures = computed(() =>
    this.lists()
      .signatures.value()
      .map((row) => ({ id: String(row['identifier']), row }))
      .filter(
        ({ id, row }) =>
          (isOn(row['isActive']) && !isOn(row['isDeleted'])) ||
          id === this.form.signature().value(),
      )
      .map(({ id }) => ({ id, text: id })),
  );
  /**
   * Only layouts of the same scope as the template are offered: global ones for a global template,
   * and the others for the rest. Codes are put in capitals, while the identifier is what the user
   * sees.
   */
  protected readonly layouts = this.page.load(
    'GetTemplateLayoutList',
    () => {
      const isGlobal = this.isGlobal();
      return this.service.GetTemplateLayoutList(this.page.visitor.domainID, this.accountID).pipe(
        map((rows) =>
          rows
            .filter((row) => isOn(row['isGlobal']) === isGlobal)
            .map((row) => ({
              id: String(row['templateLayoutCode']).toUpperCase(),
              text: String(row['identifier']),
            })),
        ),
      );
    },
    [],
  );

  /**
   * The stored mode must be put in capitals before its parts are looked up. An undefined template
   * gives empty values, so new templates take the same path.
   */
  private firstValues(): Omit<FormValues, 'texts'> {
    const stored = this.stored();
    const parts = this.partsOfMode((stored?.mode_Code ?? '').toUpperCase());
    return { ...readValues(stored, parts, this.words()), modules: [], layout: '' };
  }

  /**
   * Expects the code in capitals, as only the codes of the rows are converted here. A code that no
   * row has gives the parts of an unknown mode: no subject, copies, attachment or signature, but
   * formatted text.
   */
  private partsOfMode(code: string) {
    const rows = this.lists().modes.value();
    return partsOf(rows.find((row) => String(row['modeCode']).toUpperCase() === code));
  }

  /**
   * Runs while the form is being created, when this.form is not yet assigned. Everything that
   * reads the form or its parts must therefore stay inside a callback, which runs later and
   * follows the signals.
   */
  private validation(path: SchemaPathTree<FormValues>): void {
    const message = 'FIELD_MISSING';
    // For lists, missing means having no entries.
    const isNeeded = ({ value }: { value: () => readonly string[] }) =>
      value().length ? undefined : { kind: 'required', message };
    needed(path.identifier);
    required(path.mode, { message });
    validate(path.events, isNeeded);
    // Custom templates have no categories or recipients, and customRecord sends none. Without this
    // condition, their save would be held up by fields that do not belong to them.
    applyWhen(
      path,
      () => this.isStandard(),
      (standard) => {
        validate(standard.categories, isNeeded);
        // Recipients are checked only once a mode is chosen, and copies only if that mode has
        // them. The main recipients are needed, but copies may stay empty.
        const hasMode = () => Boolean(this.form.mode().value());
        const hasCopies = () => this.parts().hasCopies;
        checkRecipients(standard.to, this.say, { isShown: hasMode, isNeeded: () => true });
        for (const copies of [standard.cc, standard.bcc]) {
          checkRecipients(copies, this.say, { isShown: hasCopies, isNeeded: () => false });
        }
      },
    );
    // A hidden field does not count towards the form's validity. The signature can thus be
    // required below without blocking modes that have none.
    hidden(path.signature, { when: () => !this.parts().hasSignature });
    required(path.signature, { message });
    validate(path.texts, ({ value }) => {
      // Until a mode is chosen it is unknown which texts are needed, so the missing mode is the
      // only fault to show.
      if (!this.form.mode().value()) return undefined;
      const { hasAttachment, hasSubject } = this.parts();
      const texts = value().map(({ attachment, body, subject }): OwnTexts => ({
        needed: hasSubject ? { subject, body } : { body },
        free: hasAttachment ? { attachment } : {},
      }));
      // The order of the texts must be that of the tabs. Faults in the texts come first, and the
      // subjects are searched for unknown keys only if there are none.
      const fault = textFault(texts, this.languages.tabs(), this.say);
      return fault ?? this.subjectFault();
    });
  }

  /** The fault of unknown keys in the subjects. */
  private subjectFault(): TextFault | undefined {
    const { hasCopies, hasSubject } = this.parts();
    // Only standard templates in a mode with both copies and a subject are checked for this.
    if (!this.isStandard() || !hasCopies || !hasSubject) return undefined;
    const known = this.keys().map(({ text }) => text);
    const texts = this.form.texts().value();
    // Holds one list of unknown keys for each language. If the first subject has none and the
    // second has NME, the lists are [] and [NME], so the fault gets the kind 1.subject and points
    // to the second language.
    const unknown = texts.map(({ subject }) => unknownKeys(subject, known));
    const at = unknown.findIndex(({ length }) => length);
    if (at < 0) return undefined;
    // The message names the unknown keys of all languages, each of them once, although the fault
    // points only to the first language with one.
    const names = [...new Set(unknown.flat())].join();
    return {
      kind: `${at}.subject`,
      message: `Key ${names} used in Subject field does not exists`,
    };
  }

  /** Changes to the other kind of template, with an empty form. */
  protected async switchTo(kind: TemplateKind, editor: EditForm): Promise<void> {
    // Choosing the present kind again does nothing. Otherwise the editor is asked first, as the
    // form's entries are lost with the change.
    if (kind !== this.kind() && (await editor.mayLeave())) this.switched.emit(kind);
  }

  /** Asks before another mode, which clears recipients, and formatted texts if it has none. */
  protected readonly mayChangeMode = async (mode: string): Promise<boolean> => {
    // Texts are lost only if the new mode is not HTML and some body is more than spaces. That
    // question goes first when recipients would be lost too. If there is nothing to lose, nobody
    // is asked. The clearing itself is done by modeSelectionChange.
    const { bcc, cc, texts, to } = this.form().value();
    const losesTexts = !this.partsOfMode(mode).isHtml && texts.some(({ body }) => body.trim());
    if (!losesTexts && ![to, cc, bcc].some(({ keys }) => keys.length)) return true;
    const question = losesTexts ? 'MODE_EMPTIES_TEXTS' : 'MODE_EMPTIES_RECIPIENTS';
    return this.dialogs.confirm(question, { button: 'CHANGE_MODE', isDanger: true });
  };

  /** Asks before a layout replaces the texts, unless these are still those of another layout. */
  protected readonly mayChangeLayout = async (): Promise<boolean> => {
    const bodies = this.form
      .texts()
      .value()
      .map(({ body }) => body);
    // The bodies are compared with what the last layout left behind. Any edit since then makes
    // them differ, and mayEmpty then decides.
    return bodies.join() === this.laidOut || this.mayEmpty(bodies, 'REPLACE_TEXTS');
  };

  /**
   * Must run after the form has taken the new mode, because parts reads it from there. Subjects
   * and attachments stay in the form, and writeTemplate leaves out those that the new mode lacks.
   */
  protected modeSelectionChange(): void {
    if (!this.parts().isHtml) {
      this.form.layout().value.set('');
      this.change((text) => ({ ...text, body: '' }));
    }
    for (const name of ['to', 'cc', 'bcc'] as const) this.form[name]().value.set(nobody);
  }

  protected globalChange(isGlobal: boolean): void {
    // Compares with the stored state rather than the previous one. Switching there and back thus
    // ends as not switched, and the stored texts are read again.
    this.isSwitched.set(isGlobal !== isOn(this.stored()?.isGlobal));
    this.isGlobal.set(isGlobal);
    // The layouts on offer differ between the two scopes, so the chosen one may no longer be among
    // them.
    this.form.layout().value.set('');
  }

  protected write(rewrite: TextChange): void {
    this.change((text, at) => ({ ...text, body: rewrite(text.body, at) }));
  }

  protected async GetTemplateLayoutDetails(layout: ChoiceID): Promise<void> {
    const code = String(layout);
    // Neither an empty code nor 0 names a layout to fetch, so both just empty the bodies and leave
    // subjects and attachments alone.
    if (!code || code === '0') {
      this.change((text) => ({ ...text, body: '' }));
      return;
    }
    await this.page.run('GetTemplateLayoutDetails', async () => {
      const { domainID } = this.page.visitor;
      const rows = await ask(this.service.GetTemplateLayoutDetails(domainID, this.accountID, code));
      const languages = this.languages.tabs();
      // Without rows or languages there is nothing to fill in. Returning here keeps the present
      // texts.
      if (!rows?.length || !languages.length) {
        this.alerts.error('SOMETHING_WENT_WRONG');
        return;
      }
      this.change((text, i) => {
        // Ids are compared as strings, since they may be numbers on one side. With languages 1 and
        // 2 and a row for 2 alone, only the second body is replaced and the first stays as it was.
        const own = rows.find((row) => String(row.language_ID) === String(languages[i]?.id));
        return own ? { ...text, body: own.layout ?? '' } : text;
      });
      // Must come after the change above, so that mayChangeLayout compares with the bodies as
      // filled in, including those that the layout had no row for.
      this.laidOut = this.form
        .texts()
        .value()
        .map(({ body }) => body)
        .join();
    });
  }

  /**
   * Hands over each text with its index, which is also the index of its language in the tabs. Only
   * the returned texts are taken over, so the rewrite must copy what it wants to keep.
   */
  private change(rewrite: (text: LanguageText, at: number) => LanguageText): void {
    this.form.texts().value.update((texts) => texts.map(rewrite));
  }

  private async save(): Promise<ValidationError.WithFieldTree | undefined> {
    const { signatures } = this.lists();
    const signature = this.form.signature().value();
    // A signature that the template already had is not checked again. Only a newly chosen one may
    // have been removed since the list was loaded.
    const isStored = signature === this.stored()?.signature_Identifier;
    if (this.parts().hasSignature && !isStored) {
      // The list must be renewed before isGone is asked. If the signature has gone, the fault is
      // shown at its field and nothing is sent.
      await signatures.renew();
      if (signatures.isGone(signature))
        return { kind: 'gone', message: 'SIGNATURE_GONE', fieldTree: this.form.signature };
    }
    const isStandard = this.isStandard();
    // Deferred so that the latest state is fetched only when the request is subscribed to, right
    // before it is written. If the template has gone meanwhile, latest throws and no write takes
    // place.
    const request = defer(async () => {
      const record = this.recordOver(await this.latest()());
      const reply = isStandard
        ? this.service.CreateUpdate(record)
        : this.service.CreateUpdateCustomTemplate(customRecord(record));
      return firstValueFrom(reply);
    });
    const replies = templateReplies(this.say, isStandard ? 'TEMPLATE' : 'CUSTOMTEMPLATE');
    await this.list.save('createNewRecord', request, replies);
    return undefined;
  }

  private recordOver(latest: Partial<MailTemplateRecord> | undefined): MailTemplateRecord {
    // The texts are merged language by language below, apart from the other values.
    const { layout: _, modules: __, texts: own, ...entered } = this.form().value();
    const opened = this.stored();
    const listed = this.languages.tabs();
    // A switched template gets the languages of its new scope only, so none are taken over from
    // the stored one.
    const added = this.isSwitched() ? [] : addedLanguages(listed, opened, latest);
    // Added languages go last. The entered texts cover only the listed ones, and their indexes
    // must still match.
    const languages = [...listed, ...added];
    // Each state is read with the parts of its own mode, as a colleague may have changed that
    // since the form was opened.
    const read = (stored: typeof latest) =>
      readValues(stored, this.partsOfMode((stored?.mode_Code ?? '').toUpperCase()), this.words());
    const values = latest
      ? templateOverLatest(entered, read(opened), read(latest), this.words())
      : entered;
    // Both are read for the same languages, so the indexes agree. With languages 1 and 2 listed
    // and 3 added, own[2] does not exist and the latest text stands in for it, so the colleague's
    // text in language 3 is kept.
    const [before, now] = [readTexts(opened, languages), readTexts(latest, languages)];
    // The parts come from the merged mode, which may differ from the one in the form. The scope
    // follows the latest record unless the user has switched it here, and a new template takes it
    // from the form.
    return writeTemplate({
      stored: latest,
      values,
      texts: now.map((text, i) => overLatest(own[i] ?? text, before[i] ?? text, text)),
      languages,
      parts: this.partsOfMode(values.mode),
      isGlobal: latest && !this.isSwitched() ? isOn(latest.isGlobal) : this.isGlobal(),
      visitor: this.page.visitor,
    });
  }
}
