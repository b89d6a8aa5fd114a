import { computed, inject, Service, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppSessionObject, type StoredLists } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { CommonService } from '#core/common.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import type { AdminMenuRow, UserModuleRow } from '#protocol/tenant-settings/paths';

/** Rows that are modules of their own, but no entries of the menu. */
export function menuRows<Row extends { readonly Name?: string }>(
  rows: readonly Row[],
  isPhone: boolean,
): Row[] {
  const hidden = ['NO MENU', 'SUPPORT', ...(isPhone ? [] : ['QRCODESCANNER'])];
  return rows.filter(({ Name }) => !hidden.includes((Name ?? '').toUpperCase()));
}

/** The menus of both sides: from the session where it has them, else from the server. */
@Service()
export class MenuLists {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly encryptedStorage = inject(EncryptedStorage);

  private readonly modules = signal<readonly UserModuleRow[]>([]);
  private readonly entries = signal<readonly AdminMenuRow[] | undefined>(undefined);
  private owner = '';
  /** The latest request for each menu. Older ones end with its answer. */
  private readonly asked = new Map<keyof StoredLists, Promise<unknown>>();
  readonly hasFailed = signal(false);
  readonly isLoading = signal(false);

  /** Unfiltered, as the session keeps them. */
  readonly allModules = this.modules.asReadonly();
  /** The administration's menu with all levels; undefined until it is there. */
  readonly allEntries = this.entries.asReadonly();
  readonly learnerMenu = computed(() => menuRows(this.modules(), this.commonService.isMobile()));
  readonly adminMenu = computed(() =>
    menuRows(this.entries() ?? [], this.commonService.isMobile()).filter(
      ({ Parent_ID }) => String(Parent_ID) === '0',
    ),
  );

  /** What lies directly below an entry of the administration's menu. */
  below(entry: AdminMenuRow): readonly AdminMenuRow[] {
    const id = String(entry.Ref_MenuStructure_ID);
    return this.entries()?.filter(({ Parent_ID }) => String(Parent_ID) === id) ?? [];
  }

  /** The entry, after all above it; none for one that the user doesn't have. */
  pathTo(menuID: string): readonly AdminMenuRow[] {
    const rows = new Map(this.entries()?.map((row) => [String(row.Ref_MenuStructure_ID), row]));
    const path: AdminMenuRow[] = [];
    let row = rows.get(menuID);
    while (row && !path.includes(row)) {
      path.unshift(row);
      row = rows.get(String(row.Parent_ID));
    }
    return path;
  }

  /** Loads a menu, with up to five tries. After that the menu itself offers another one. */
  async load(side: 'admin' | 'user'): Promise<void> {
    this.forgetOthers();
    this.hasFailed.set(false);
    this.isLoading.set(true);
    for (let tries = 0; tries < 5; tries++) {
      try {
        await (side === 'admin' ? this.loadEntries() : this.loadModules());
        this.isLoading.set(false);
        return;
      } catch {
        console.warn('error occured while loading menu,retrying...');
      }
    }
    this.isLoading.set(false);
    this.hasFailed.set(true);
  }

  /** Asks anew, since the administration's menu or the rights on it have changed. */
  async reloadEntries(): Promise<void> {
    this.encryptedStorage.remove(enAppSession.adminModule);
    await this.load('admin');
  }

  /**
   * Loads the administration's menu anew, since the user's rights may have changed. Without an
   * answer the stored one stays.
   */
  async renewEntries(): Promise<void> {
    if (!this.appSessionObject.list(enAppSession.adminModule).length) return; // it is on its way
    const list = (domainID: string) => this.commonService.getAdminModule(domainID);
    const rows = await this.request(enAppSession.adminModule, list).catch(() => undefined);
    if (rows) this.entries.set(rows);
  }

  /** Loads the learner's menu anew, since the server writes it in his language. */
  async renewModules(): Promise<void> {
    const list = (domainID: string) => this.commonService.getUserModule(domainID);
    const rows = await this.request(enAppSession.userModule, list).catch(() => undefined);
    if (rows) this.modules.set(rows);
  }

  /** Forgets the menus of another user: on phones somebody else may sign in while the app runs. */
  private forgetOthers(): void {
    const user = this.appSessionObject.text(enAppSession.UserCode);
    if (user === this.owner) return;
    this.owner = user;
    this.modules.set([]);
    this.entries.set(undefined);
  }

  private async loadModules(): Promise<void> {
    const list = (domainID: string) => this.commonService.getUserModule(domainID);
    this.modules.set(await this.read(enAppSession.userModule, list));
  }

  private async loadEntries(): Promise<void> {
    const list = (domainID: string) => this.commonService.getAdminModule(domainID);
    this.entries.set(await this.read(enAppSession.adminModule, list));
  }

  private async read<Key extends typeof enAppSession.userModule | typeof enAppSession.adminModule>(
    key: Key,
    list: (domainID: string) => Observable<StoredLists[Key][]>,
  ): Promise<readonly StoredLists[Key][]> {
    const stored = this.appSessionObject.list(key);
    return stored.length ? stored : this.request(key, list);
  }

  private async request<Key extends keyof StoredLists>(
    key: Key,
    list: (domainID: string) => Observable<StoredLists[Key][]>,
  ): Promise<readonly StoredLists[Key][]> {
    const owner = this.appSessionObject.text(enAppSession.UserCode);
    if (!owner) throw new Error('Nobody is signed in');
    this.asked.set(key, ask(list(this.commonService.domainID)));
    let asked: Promise<unknown> | undefined;
    let rows: unknown;
    do {
      asked = this.asked.get(key);
      rows = await asked;
    } while (asked !== this.asked.get(key));
    if (!Array.isArray(rows)) throw new Error('The server sent no menu');
    if (owner !== this.appSessionObject.text(enAppSession.UserCode)) throw new Error('He has left');
    this.encryptedStorage.set(key, JSON.stringify(rows));
    return rows as readonly StoredLists[Key][];
  }
}
