/*
 * Loads the languages, the modules and the stored banner, and builds one form from them as soon as
 * all three are there. A save first clears what belongs to other kinds of links. It then checks
 * that the chosen item still exists, merges what colleagues have changed, stores the document and
 * sends the record. The reply decides whether the page goes back to the list or offers the banner
 * to audiences. The stored rows are the base for each merge, so they have to be replaced together
 * with the form's values.
 */
import {
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import { FileStore } from '#core/file-store';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { settingSize } from '#core/picture-size';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import type { BannerItem, BannerLanguage, BannerSaved } from '#protocol/content/banners';
import { numberOf } from '#protocol/number-of';
import { AudienceManagementListComponent } from '../audience-mapping/audience-management-list.component';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DocumentDialog } from '#ui/document-dialog/document-dialog';
import { afterUploads } from '#ui/edit-form/after-uploads';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest, textsOverLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { injectFindGone, isChoiceGone } from '#ui/lists/gone-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import {
  bannerFaults,
  bannerRecord,
  type BannerTarget,
  documentRule,
  haveLanguagesChanged,
  itemOf,
  linkedModules,
  offeredModules,
  pictureRule,
  readBanner,
  withOwnLink,
} from './banner-form';
import { BannerManagementService } from './banner-management.service';
import { savedReplies } from './saved-replies';

/** The fields that may have faults, in the order of the page. */
const parts = ['name', 'languages', 'picture', 'module', 'address', 'document'] as const;
const listPage = ['modifydeletebanner'];

/**
 * The ids are the values of the form's link. The checks and the clearing in banner-form compare
 * with them: "1" needs a module, "2" an address and "3" a document.
 */
const links = [
  { id: '0', text: 'BANNER_TO_NOTHING' },
  { id: '1', text: 'BANNER_TO_MODULE' },
  { id: '2', text: 'BANNER_ADDRESS' },
  { id: '3', text: 'BANNER_DOCUMENT' },
] as const;

/** What a banner leads to goes by the kind of its link. */
const linkParts = ['address', 'document', 'items', 'link', 'module'] as const;

/** The banner's data for the list of audiences. */
interface SavedBanner {
  readonly name: string;
  readonly moduleCode: string;
  readonly objectCode: string;
}

/**
 * The editor for a banner, with a picture for each language, and a link. Once saved, it can be
 * assigned to audiences.
 */
@Component({
  selector: 'app-admin-bannermanagement',
  templateUrl: './add-modify-banner.component.html',
  styles: `
    @layer page {
      app-form-row + .choices {
        margin-top: var(--s1);
      }
      .clear {
        grid-column: 1;
        justify-self: start;
      }
      :host > h2 {
        margin-block: var(--s5) var(--s2);
      }
    }
  `,
  imports: [
    AudienceManagementListComponent,
    ChoiceField,
    DocumentDialog,
    EditForm,
    FileField,
    FormField,
    FormRow,
    LoadFailed,
    PageLink,
    TranslatePipe,
  ],
})
export class AddModifyBannerComponent extends BaseComponent {
  private readonly bannerService = inject(BannerManagementService);
  private readonly fileStore = inject(FileStore);
  private readonly moduleService = inject(RuleConditionModuleService);
  private readonly say = injectSay();

  protected readonly page = openPage('bannermanagementmodule', {
    component: 'addmodifybanner.component',
  });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * A falsy id means a new banner. Loading, merging and what follows a save all go by this.
   */
  protected readonly bannerID = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['refBannerID'] as string | undefined,
  );

  protected readonly languages = this.page.load(
    'getLanguage()',
    () =>
      this.bannerService.getBannerLanguageList(this.domainID, 'chkSelectLanguages').pipe(
        map((languages) => {
          // Without languages there would be no picture fields, and the form could never pass,
          // since a picture for the first language is required.
          if (!languages?.length) throw new Error('No languages for banners');
          return languages;
        }),
      ),
    [],
  );
  protected readonly modules = this.page.load(
    'getAttachmentRelatedModule()',
    () => this.bannerService.getBannerModuleList(this.domainID).pipe(map(offeredModules)),
    [],
  );
  protected readonly moduleChoices = computed(() =>
    this.modules.value().map(({ ID, Name }) => ({ id: String(ID), text: Name })),
  );
  /**
   * A new banner gets an empty list instead of a request. This part becomes ready all the same,
   * and readBanner makes blank values of it.
   */
  protected readonly stored = this.page.load(
    'getModifyBannerListData',
    () => (this.bannerID ? this.loadBanner() : of([])),
    [],
  );
  private readonly needed = [this.languages, this.modules, this.stored];
  protected readonly failed = computed(() => this.needed.find((part) => part.error()));
  protected readonly isReady = computed(() => this.needed.every((part) => part.isReady()));

  private readonly editForm = viewChild(EditForm);
  /** The form. When a save loads the stored rows again, typed values stay. */
  protected readonly form = form(
    linkedSignal({
      source: this.isReady,
      // Only isReady may start this again. If the rows were tracked, takeLatest would reset the
      // form when it sets them, and typed values would be lost.
      computation: () => untracked(() => readBanner(this.stored.value(), this.languages.value())),
    }),
    (path) =>
      validateTree(path, ({ value, fieldTree }) => {
        // The stored address goes along because an unchanged http or https address may stay, even
        // if the present rule would refuse it.
        const faults = bannerFaults(value(), this.stored.value()[0]?.bannerText);
        const { name, module, address, arePicturesRight, document, pictures } = fieldTree;
        const picture = pictures[0]?.file;
        const fields = { name, languages: arePicturesRight, picture, module, address, document };
        return parts.flatMap((part) => {
          const message = faults[part];
          return message ? { kind: 'banner', message, fieldTree: fields[part] } : [];
        });
      }),
    { submission: { action: () => this.save() } },
  );
  protected readonly haveLanguagesChanged = computed(() =>
    haveLanguagesChanged(this.stored.value(), this.languages.value()),
  );
  protected readonly pictureRule = pictureRule(
    settingSize(this._base._appSessionObject.readSettings('txtBannerSize').txtBannerSize),
  );
  protected readonly documentRule = documentRule;
  protected readonly links = links;

  /** The chosen module, if one can choose something in it. */
  protected readonly linked = computed(() => {
    // The name comes first, as the ids in the loaded list are the service's own. The id decides
    // only if the list has no such module: a stored "1" then still finds Elearn.
    const id = this.form.module().value();
    const name = this.modules.value().find(({ ID }) => String(ID) === id)?.Name;
    return linkedModules.find((one) => (name ? one.name === name : String(one.id) === id));
  });
  protected readonly items = this.page.load(
    'getModuleWisedata',
    () => {
      // Batches have a request of their own, and the other kinds share one. Without a linked
      // module there is no request at all.
      const list = this.linked()?.items;
      const request =
        list === 'BATCH'
          ? this.bannerService.getTMSBatchID(this.domainID)
          : list && this.moduleService.getModuleList(this.domainID, list);
      return request?.pipe(map(itemChoices));
    },
    [],
  );
  private readonly findGoneItems = injectFindGone(this.items, 'id');
  protected readonly item = computed(() => itemOf(this.form().value()));
  /** The chosen item, if a save has found that a colleague has deleted it. */
  protected readonly goneItem = signal<BannerTarget | undefined>(undefined);

  /** The language whose picture shows in the dialog. */
  protected readonly shown = signal<BannerLanguage | undefined>(undefined);
  /**
   * Set after a successful save of a banner that isn't a default one. It stays unset if the
   * service refuses the save.
   */
  protected readonly mapped = signal<SavedBanner | undefined>(undefined);
  /**
   * Whether a new banner was saved. It can only be assigned then, since another save would add a
   * second one.
   */
  protected readonly isOnlyAssigned = computed(() => !this.bannerID && Boolean(this.mapped()));
  protected readonly list = this._base._navigation.addressOf(listPage);

  /** The address of a language's picture; "" for none. */
  protected addressFor(language: BannerLanguage | undefined): string {
    // Pictures have no language of their own: they are found by the position of the language. A
    // language that isn't in the list gives -1 and so "". A file that was just chosen gives ""
    // too, until the form holds its path.
    const at = this.languages.value().findIndex((one) => one === language);
    const file = this.form.pictures[at]?.file().value();
    return typeof file === 'string' && file ? tenantFile(this.page.visitor.domainUrl, file) : '';
  }

  /**
   * Keeps the choice under its module, so that going to another module and back finds it again.
   * The topic is stored with it because the list of items may be a different one, or missing, by
   * the time of the save.
   */
  protected attachmentModuleData(id: number | string): void {
    const module = this.form.module().value();
    const item = { id, topic: this.topicOf(id) ?? 0 };
    this.form.items().value.update((items) => ({ ...items, [module]: item }));
  }

  protected async ClearData(): Promise<void> {
    if (!(await this.editForm()?.mayClear())) return;
    const empty = readBanner([], this.languages.value());
    // Resets the form to a blank banner instead of the stored one. Each language keeps an entry
    // for its picture, which is empty.
    this.form().reset(empty);
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(listPage);
  }

  /**
   * Clears what belonged to other kinds of links and modules. Until the save it is there again for
   * whoever goes back to them. Stored banners keep what they came with unless somebody has chosen.
   */
  private switchLinkAndAttachment(): void {
    const { link, module } = this.form;
    if (link().dirty() || module().dirty()) this.form().value.update(withOwnLink);
  }

  /**
   * Runs as the form's submission. The path of the document may be "", for a banner without one,
   * so only undefined stops the save here.
   */
  private async save(): Promise<void> {
    this.switchLinkAndAttachment();
    // The order matters. A deleted item ends the save before the document is stored. The latest
    // rows are fetched in here and not before, so that changes made by colleagues during a slow
    // upload are still merged.
    const prepare = async () => {
      if (await this.isItemGone()) return undefined;
      if (this.bannerID) await this.takeLatest();
      return this.storeDocument();
    };
    const path = await this.page.run('addBanner()', () =>
      afterUploads([this.form.document().value()], prepare),
    );
    if (path !== undefined) await this.send(path);
    window.scrollTo({ top: 0 });
  }

  /**
   * Whether a colleague has deleted the item since it was chosen here: the banner would then lead
   * learners to a page that isn't there.
   */
  private async isItemGone(): Promise<boolean> {
    const item = this.item();
    // No languages are passed, as only the items matter here. If the module has been changed, the
    // stored banner has no item under it, and the stored id is undefined.
    const stored = readBanner(this.stored.value(), []).items[this.form.module().value()];
    const isGone = await isChoiceGone(item.id, stored?.id, this.findGoneItems);
    this.goneItem.set(isGone ? item : undefined);
    return isGone;
  }

  /** Uploads the document, and resolves with its path; undefined if the server has refused it. */
  private async storeDocument(): Promise<string | undefined> {
    const { path, refusal } = await this.fileStore.store(
      this.form.document().value(),
      documentRule,
    );
    if (path === undefined) {
      // This one refusal has a translated text. Others are shown as the server words them.
      const isImproper = refusal.includes('Input file is not proper');
      this._base._alertService.error(isImproper ? 'INPUTFILENOTPROPER' : refusal);
    }
    return path;
  }

  private async send(path: string): Promise<void> {
    const save = async () => {
      const { id, topic } = this.item();
      const record = bannerRecord(
        this.form().value(),
        this.stored.value(),
        this.languages.value(),
        {
          ref_Domain_ID: this.domainID,
          moduleTopic_ID: this.topicOf(id) ?? topic,
          bannerDocFile: path,
        },
        this.page.visitor.userCode,
      );
      // A reply without rows becomes an empty object, which is truthy. It therefore still reaches
      // finish, with "" for the missing values.
      const [row] = (await firstValueFrom(this.bannerService.bannerAddModify(record))) ?? [];
      return row ?? {};
    };
    const reply = await this.page.run('SaveData()', save, { adding: !this.bannerID && this });
    if (reply) await this.finish(reply, path);
  }

  private async finish(
    { Response = '', ModuleCode = '', AMObjectCode = '' }: BannerSaved,
    path: string,
  ): Promise<void> {
    const { name, isDefault } = this.form().value();
    // Only the part before the first "|" is the word that the replies are looked up by.
    const [word = ''] = Response.split('|');
    const hint = isDefault ? '' : ` ${this.say('Please Scroll Down For Assignment')}`;
    if (!this.page.tell(word, savedReplies(word, hint))) return;
    // A default banner isn't assigned to audiences here, so its message has no hint about
    // scrolling down, and the page returns to the list.
    if (isDefault) {
      await leaveAfter(this.page, 0, () => this.leave());
      return;
    }
    this.mapped.set({ name, moduleCode: ModuleCode, objectCode: AMObjectCode });
    // A new banner stops here: this page has no id to load it by, and its form isn't offered any
    // more.
    if (!this.bannerID) return;
    // The path takes the place of the chosen file, so another save has no file left to store. The
    // rows are then loaded again, to be the base for the next merge.
    this.form.document().value.set(path);
    await this.page.run('getModifyBannerListData', () => this.takeLatest(), { quiet: true });
  }

  /**
   * Puts what colleagues have changed into the form. Each language's picture gets its code too:
   * without that it would be stored twice.
   */
  private async takeLatest(): Promise<void> {
    const latest = await ask(this.loadBanner());
    if (!latest) return;
    const languages = this.languages.value();
    // Both versions are read with the same languages, so their pictures line up. The opened one
    // has to be read before the rows are replaced below, or there would be no difference to merge.
    const [opened, now] = [this.stored.value(), latest].map((rows) => readBanner(rows, languages));
    this.stored.set(latest);
    if (!opened || !now) return;
    this.form().value.update((entered) => ({
      ...overLatest(entered, opened, now, linkParts),
      pictures: textsOverLatest(entered.pictures, opened.pictures, now.pictures),
    }));
  }

  /** The topic of an item; undefined if its list hasn't come yet, or doesn't offer it any more. */
  private topicOf(item: number | string): number | undefined {
    // Compared as text, since the ids may be numbers in one place and strings in another.
    return this.items.value().find(({ id }) => String(id) === String(item))?.topic;
  }

  private loadBanner() {
    return this.bannerService.getModifyBannerList(this.bannerID, this.domainID).pipe(
      map((reply) => {
        const rows = reply ?? [];
        // An empty reply must fail: an empty list of rows is what a new banner has, and the page
        // would show a blank form for a banner that doesn't exist.
        if (!rows.length) throw new NotThere(`No banner ${this.bannerID}`);
        return rows;
      }),
    );
  }
}

function itemChoices(items: readonly BannerItem[]) {
  return items.map(({ ID, Name, Ref_Topic_ID }) => ({
    id: ID,
    text: Name,
    topic: numberOf(Ref_Topic_ID),
  }));
}
