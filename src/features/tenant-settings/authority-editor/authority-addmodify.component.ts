/*
 * Loads the menu, the masters on offer and the profile, and turns the profile into writable
 * signals that the form, the rights tree and the master picker work on. A save gathers these
 * signals into a record again and checks it for faults. For an existing profile it then loads the
 * latest state and puts only the user's own changes over it, so that colleagues' changes survive.
 * After a successful reply the menu entries are reloaded and the page returns to the list.
 */
import { Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of, tap } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { MenuLists } from '#data/menus/menu-lists';
import type { MasterFilterGroup, ReportFilterRow } from '#protocol/reports/paths';
import type { AuthorityRecord } from '#protocol/users/paths';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { MasterPicker, type OfferedMaster } from '#ui/master-picker/master-picker';
import { withStored } from '#ui/master-picker/narrow-masters';
import { menuNodes } from '../rights-tree/menu-nodes';
import { joinedRights, readRights, singleRights, writeRights } from '../rights-tree/rights';
import { RightsTree } from '../rights-tree/rights-tree';
import { AuthorityManagementService } from '../authority-management.service';
import {
  type AccessFlag,
  accessFlags,
  accessOverLatest,
  readAccess,
  valuesOf,
  writeAccess,
} from './master-access';
import { faultOf, newProfile, readTypes, writeTypes } from './profile-record';

/**
 * The keys are the server's replies to a save. The '*' entry also serves as the message for a save
 * whose request fails.
 */
const replies: ReplyTable = {
  AUTHORITYADDED: { type: 'success', text: 'Authority Added Successfully.' },
  AUTHORITYMODIFY: { type: 'success', text: 'Authority Modified Successfully.' },
  AUTHORITYEXISTS: { type: 'error', text: 'Authority Already Exists.' },
  '*': { type: 'error', text: 'Something went wrong !! Unable to process data.' },
};

/**
 * The editor for a rights profile: what its holders may do in the administration, and whose data
 * they see.
 */
@Component({
  selector: 'app-authority-addmodify',
  templateUrl: './authority-addmodify.component.html',
  imports: [
    EditForm,
    FormField,
    FormRow,
    LoadFailed,
    MasterPicker,
    RightsTree,
    TranslatePipe,
    Waiting,
  ],
})
export class AuthorityAddModifyComponent extends BaseComponent {
  private readonly authorityService = inject(AuthorityManagementService);
  private readonly menuLists = inject(MenuLists);
  private readonly say = injectSay();
  private readonly editor = viewChild(EditForm);
  /**
   * Undefined until the picker is rendered: canSubmit takes that as not ready, and written() as no
   * open masters.
   */
  private readonly picker = viewChild(MasterPicker);

  protected readonly page = openPage('authorityaddmodify');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * A falsy id means a new profile; the title, the loading and the save all depend on it. It is
   * read once from the snapshot, so one instance of the component serves one profile.
   */
  protected readonly authorityID = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['authId'] as string | undefined,
  );

  protected readonly title = this.authorityID ? 'MODIFYAUTHORITY' : 'ADDAUTHORITY';

  protected readonly menu = this.page.load(
    'getHierarchicalMenu',
    () => this.authorityService.getHierarchicalMenu(this.domainID).pipe(map(menuNodes)),
    [],
  );
  protected readonly masters = this.page.load(
    'getReportFilter',
    () =>
      this.authorityService
        .getReportFilter(this.domainID, 'RIGHTS', 'AUTHORITYMANAGEMENT')
        .pipe(map(offeredMasters)),
    [],
  );
  /**
   * A new profile passes through the same loading as a stored one, so canSubmit needs no case of
   * its own for it.
   */
  protected readonly stored = this.page.load(
    'getAuthirityDetails',
    () => (this.authorityID ? this.loadProfile() : of(newProfile(this.domainID))),
    newProfile(this.domainID),
  );
  private readonly profile = this.stored.value;
  private readonly access = computed(() => readAccess(this.profile().masterAccess));

  /**
   * The linked signals here and below are writable, but start over whenever the stored profile
   * changes. That is how a second try at loading fills the form.
   */
  protected readonly form = form(
    linkedSignal(() => {
      // The type is split into two boxes: 'Both' sets the two of them, 'User' only typeUserSel.
      const { authorityName, authorityType } = this.profile();
      return { authorityName, ...readTypes(authorityType) };
    }),
    { submission: { action: () => this.addAuthorityDetails() } },
  );
  protected readonly rights = linkedSignal(() => readRights(this.profile().menuStructure));
  protected readonly openMasters = linkedSignal(() => this.access().masters);
  protected readonly ticked = linkedSignal(() => this.access().ticked);
  protected readonly flags = linkedSignal(() => this.access().flags);
  protected readonly accessFlags = accessFlags;
  /** The first fault in a refused profile, until it is corrected. */
  protected readonly fault = computed(() =>
    this.editor()?.isTried() ? faultOf(this.written()) : undefined,
  );

  /** Whether everything has loaded. An incomplete form would remove rights or restrictions. */
  protected readonly canSubmit = computed(
    () =>
      this.menu.isReady() &&
      this.stored.isReady() &&
      (this.picker()?.isReady() ?? false) &&
      !this.page.busy(),
  );

  /**
   * Loads the values of one master for the picker, by its name in capitals. Values stored in the
   * profile are handed on with them, together with a text for ids that are no longer offered.
   */
  protected readonly loadMaster = ({ KeyID, KeyName }: OfferedMaster) =>
    this.authorityService.masterManagement(this.domainID, KeyName.toUpperCase()).pipe(
      map(([master]) => {
        // An empty reply has to fail. Taken as a master without values, it could cost the profile
        // its restrictions on the next save.
        if (!master) throw new Error(`No master "${KeyName}"`);
        const stored = valuesOf(this.profile().masterAccess, KeyID);
        return withStored(master, stored, (id) => this.say('NO_LONGER_OFFERED', { id }));
      }),
      tap({
        // Standing after the map, this also sees the error thrown there. A new profile has no
        // stored masters to restore, so no dialog opens for it.
        error: () => {
          if (this.authorityID) void this.tell('Unable to process masters on Edit !!');
        },
      }),
    );

  /**
   * The flags are keyed by text while KeyID is a number, hence the conversion. A master without an
   * entry has no flags.
   */
  protected hasFlag({ KeyID }: MasterFilterGroup, flag: AccessFlag): boolean {
    return this.flags().get(String(KeyID))?.has(flag) ?? false;
  }

  /**
   * Builds a new Map and a new Set instead of changing the old ones, because a signal tells its
   * readers only of a new object. With selfDataAccess set, switching allMasterData on gives both;
   * switching it off again leaves selfDataAccess.
   */
  protected setFlag({ KeyID }: MasterFilterGroup, flag: AccessFlag, isOn: boolean): void {
    const id = String(KeyID);
    const others = [...(this.flags().get(id) ?? [])].filter((other) => other !== flag);
    this.flags.update((flags) =>
      new Map(flags).set(id, new Set(isOn ? [...others, flag] : others)),
    );
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['authority', 'list']);
  }

  private async addAuthorityDetails(): Promise<void> {
    // Taken once, before the first wait, so the check for faults and the merge work on the same
    // entries.
    const profile = this.written();
    const fault = faultOf(profile);
    if (fault) {
      await this.tell(fault.text);
      return;
    }
    // Loading the latest state and posting form one action for page.run. loadProfile relies on the
    // page being busy meanwhile to keep its own message back.
    const save = async () => {
      // If the profile is gone, this throws and nothing is posted. A new profile has no latest
      // state to respect.
      const latest = this.authorityID ? await ask(this.loadProfile()) : undefined;
      const record = latest ? this.writtenOver(latest, profile) : profile;
      return firstValueFrom(this.authorityService.addModifyAuthority(record));
    };
    const reply = await this.page.run('addAuthorityDetails', save, {
      adding: !this.authorityID && this,
      failure: replies['*'],
      says: (text) => this.tell(text),
    });
    // Without a reply the entries stay as they are, and the user can save again.
    if (reply === undefined) return;
    // The dialog stays open for another try.
    if (!(await this.page.tellInDialog(reply, replies))) return;
    void this.menuLists.reloadEntries(); // the user may have this profile himself
    await leaveAfter(this.page, 2000, () => this.leave());
  }

  /**
   * Gathers the form into a record. The stored profile comes first, so fields that the form
   * doesn't handle are kept. The computed fault calls this too, so it may only read signals and
   * must not change any.
   */
  private written(): AuthorityRecord {
    const profile = this.profile();
    const { authorityName, ...types } = this.form().value();
    const access = { ticked: this.ticked(), flags: this.flags() };
    const masters = this.picker()?.narrowed() ?? [];
    return {
      ...profile,
      domainID: this.domainID,
      authorityName,
      authorityType: writeTypes(types),
      masterAccess: writeAccess(profile, masters, access, this.masters.value()),
      menuStructure: writeRights(this.rights(), this.menu.value()),
    };
  }

  /** Rights that colleagues have given or taken since the profile was opened stay so. */
  private writtenOver(latest: AuthorityRecord, own: AuthorityRecord): AuthorityRecord {
    // Reduces a record to what is merged field by field, with the rights split up so that each is
    // compared by itself.
    const read = ({ authorityName, authorityType, menuStructure }: AuthorityRecord) => ({
      authorityName,
      authorityType,
      rights: singleRights(readRights(menuStructure)),
    });
    const opened = this.profile();
    // What the user changed since opening wins; the rest follows the latest state. If a profile
    // was opened with rights on 700 and 701, a colleague takes 700 away and the user only alters
    // the name, the new name and 701 are sent.
    const { rights, ...names } = overLatest(read(own), read(opened), read(latest));
    const all = joinedRights(rights);
    const menuStructure = writeRights(all, this.menu.value());
    // writeRights goes by the menu as this page loaded it. A right on an entry outside it, say
    // 99001, is missing here and is written by a second call without a menu.
    const written = new Set(menuStructure.map((one) => one.menuStructureID));
    /** Rights on entries that colleagues have added to the menu since. */
    const others = new Map([...all].filter(([id]) => !written.has(id)));
    // The order matters: the merged name and type have to come after the user's own record, which
    // would otherwise overwrite them. The masters are compared in the form in which they are
    // posted, one row each.
    return {
      ...latest,
      ...own,
      ...names,
      masterAccess: accessOverLatest(own.masterAccess, asWritten(opened), asWritten(latest)),
      menuStructure: [...menuStructure, ...writeRights(others, [])],
    };
  }

  private loadProfile() {
    return this.authorityService.getAuthirityDetails(this.authorityID, this.domainID).pipe(
      map((found) => {
        // A reply of null and an empty list both leave the profile undefined.
        const [profile] = found ?? [];
        const { authorityID } = this;
        // The empty profile fills in fields that the reply lacks, and the id from the address
        // takes precedence over the one in the reply.
        if (profile) return { ...newProfile(this.domainID), ...profile, authorityID };
        if (!this.page.busy()) void this.tell('Unable to fetch Data !!'); // a save tells it itself
        // Makes the loading count as failed, so that an empty form can't be saved over the
        // profile.
        throw new NotThere(`No profile ${this.authorityID}`);
      }),
    );
  }

  private tell(text: string): Promise<void> {
    return this._base._modalService.error(text);
  }
}

/** The masters of a stored profile as a save sends them. */
function asWritten(profile: AuthorityRecord) {
  // With no master open and none on offer, writeAccess treats each stored master as one to keep.
  // The rows 2/204 and 2/206 become a single row with '204,206'.
  return writeAccess(profile, [], readAccess(profile.masterAccess), []);
}

/**
 * Keeps only the filters on user masters, whatever the case of that word, under the field names
 * that the picker and writeAccess use. A reply of null gives no masters.
 */
function offeredMasters(rows: readonly ReportFilterRow[] | null): OfferedMaster[] {
  return (rows ?? [])
    .filter(({ FilterUseBy }) => FilterUseBy.toUpperCase() === 'USERMASTER')
    .map(({ FilterID, FilterKey }) => ({ KeyID: FilterID, KeyName: FilterKey }));
}
