/*
 * Collects a tenant, one of its profiles and ticked rights, and sends them as one assignment. The
 * menu and the tenants load at once, and the profiles load when a tenant is chosen. The signals
 * for tenant, profile and rights feed the request, and faultOf stops it while one of them is
 * empty. After a success isDone hides the tree and holds the page until beginAnew clears the
 * choices and loads the lists again.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { readReply, type ReplyTable } from '#core/reply-table';
import { MenuLists } from '#data/menus/menu-lists';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import type { DomainModules } from '#protocol/users/paths';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { menuNodes } from '../rights-tree/menu-nodes';
import { type Rights, writeRights } from '../rights-tree/rights';
import { RightsTree } from '../rights-tree/rights-tree';
import { DomainModuleAssignService } from './domain-module-assign.service';

/**
 * A profile that exists already is no failure here, so both codes give the same message of
 * success.
 */
const replies: ReplyTable = {
  MODULEASSIGNED: { type: 'success', text: 'MULEASSIGNED' },
  AUTHORITYEXISTS: { type: 'success', text: 'MULEASSIGNED' },
};

/** The page that gives a rights profile of any tenant rights on entries of the user's own menu. */
@Component({
  selector: 'app-domainmodule-assign',
  templateUrl: './domain-module-assign.component.html',
  imports: [ChoiceField, FormField, FormRow, LoadFailed, Lock, RightsTree, TranslatePipe],
})
export class DomainModuleAssignComponent extends BaseComponent {
  private readonly assignService = inject(DomainModuleAssignService);
  private readonly menuLists = inject(MenuLists);

  protected readonly page = openPage('rightsManagement', {
    component: 'DomainModuleAssignComponent',
  });
  protected readonly menu = this.page.load(
    'loadPageData',
    () => this.assignService.getHierarchicalMenu(this.page.visitor.domainID).pipe(map(menuNodes)),
    [],
  );
  protected readonly domains = this.page.load(
    'getDomainList',
    () =>
      this.assignService
        .getDomainList()
        .pipe(
          map((rows) =>
            listOf(rows).map((row) => ({ id: numberOf(row.Ref_Domain_ID), text: row.DomainName })),
          ),
        ),
    [],
  );
  protected readonly domainID = signal(0);
  protected readonly domain = form(this.domainID);
  /** The profiles of the chosen tenant. Late replies for another one are ignored. */
  protected readonly profiles = this.page.load(
    'getAuthorityList',
    () =>
      this.domainID()
        ? this.assignService.getAuthirityList(this.domainID()).pipe(
            map((rows) =>
              (rows ?? []).map((row) => ({
                id: numberOf(row.AuthorityID),
                text: row.AuthorityName,
              })),
            ),
          )
        : undefined,
    [],
  );
  /**
   * Falls back to 0 whenever the tenant changes, since a profile belongs to one tenant. The ticked
   * rights stay, as they concern the user's own menu.
   */
  protected readonly authorityID = linkedSignal({ source: this.domainID, computation: () => 0 });
  protected readonly authority = form(this.authorityID);
  protected readonly rights = signal<Rights>(new Map());

  /** Whether the rights were assigned. Then everything is cleared after a while. */
  protected readonly isDone = signal(false);
  /**
   * Undefined while the menu isn't ready and after a success, so there is no tree to tick in
   * either case.
   */
  protected readonly nodes = computed(() =>
    this.menu.isReady() && !this.isDone() ? this.menu.value() : undefined,
  );

  constructor() {
    super();
    // Ticks are what would be lost on leaving. After a success they are stored, so there is no
    // question even though the map is still full.
    askBeforeLoss(() => !this.isDone() && this.rights().size > 0);
  }

  protected async assignModuleToDomain(): Promise<void> {
    const nodes = this.nodes() ?? [];
    const modules: DomainModules = {
      domainID: this.domainID(),
      authorityID: this.authorityID(),
      menuStructure: writeRights(this.rights(), nodes),
    };
    const fault = faultOf(modules);
    // With an empty menu nobody could tick a right, so asking for one would be no help. A missing
    // tenant or profile is still reported, as it is found first.
    if (fault === 'PLSELECTMODULE' && !nodes.length) return; // there is nothing to choose
    if (fault) {
      await this._base._modalService.error(fault);
      return;
    }
    const reply = await this.page.run('assignModuleToDomain', () =>
      firstValueFrom(this.assignService.mapDomainModuleAssignment(modules)),
    );
    // No reply came back, so everything chosen stays in place for another try.
    if (reply === undefined) return;
    // Set before the dialog is awaited, so the tree is gone and leaving raises no question while
    // the message is open.
    this.isDone.set(readReply(reply, replies).isExpected);
    // Clearing is planned only if tellInDialog gives true. Otherwise the choices remain.
    if (await this.page.tellInDialog(reply, replies)) this.page.after(1000, () => this.beginAnew());
  }

  private beginAnew(): void {
    // This also sets the profile to 0 and ends the list of profiles, as both follow the tenant.
    this.domainID.set(0);
    this.rights.set(new Map());
    // Must be undone for the next round, or the tree would stay hidden after the menu is loaded
    // again.
    this.isDone.set(false);
    this.menu.reload();
    this.domains.reload();
    void this.menuLists.reloadEntries(); // the user may have this profile himself
  }
}

/** The first choice that is missing, as a text key. */
function faultOf({ domainID, authorityID, menuStructure }: DomainModules): string | undefined {
  // The order follows the form, as profiles can't be chosen before a tenant. Tenant 5 with profile
  // 0 and no ticks gives PLSELECTAUTHORITY, not the message about ticks.
  if (!domainID) return 'PLSELECTDOMAIN';
  if (!authorityID) return 'PLSELECTAUTHORITY';
  return menuStructure.length ? undefined : 'PLSELECTMODULE';
}
