import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import type { PageVisit } from '#core/open-page';
import type { MenuStructureOperation } from '#protocol/tenant-settings/paths';
import { repeatable } from '#core/refusal';
import { hasAddress } from '#core/routes';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { overLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { MenuStructureService, refusalOf } from './menu-structure.service';

const iconRule: FileRule = {
  moduleName: 'menustructure',
  types: ['image/svg+xml', 'image/jpeg', 'image/jpg', 'image/png'],
  otherType: 'ICON_TYPE',
  pixels: { most: { width: 100, height: 100 }, message: 'ICON_SIZE' },
};

/** The dialog for an entry of the menu, with its icon. */
@Component({
  selector: 'app-menu-entry-dialog',
  templateUrl: './menu-entry-dialog.html',
  imports: [DialogFrame, FileField, FormField, FormRow, TranslatePipe],
})
export class MenuEntryDialog {
  private readonly fileStore = inject(FileStore);
  /** The pages that can stand below a menu entry, of which this is one. */
  private readonly pages =
    inject(ActivatedRoute).pathFromRoot.find(
      ({ routeConfig }) => routeConfig?.path === 'subpagelist/:menuID',
    )?.routeConfig?.children ?? [];
  private readonly menuService = inject(MenuStructureService);

  readonly page = input.required<PageVisit>();
  readonly entry = input.required<MenuStructureOperation>();
  /**
   * Gives the entry as colleagues have left it; undefined if it is gone, or the folder for a new
   * one.
   */
  readonly latest =
    input.required<
      (entry: MenuStructureOperation) => Promise<MenuStructureOperation | undefined>
    >();
  readonly reload = input.required<() => void>();
  /** Called with the saved entry and its id. */
  readonly saved = output<MenuStructureOperation>();
  readonly closed = output();

  protected readonly iconRule = iconRule;
  protected readonly form = form(
    linkedSignal(() => {
      const { DisplayName, PageUrl, Description, ActiveFlag, ImagePath } = this.entry();
      const icon: File | string = ImagePath;
      return { DisplayName, PageUrl: PageUrl ?? '', Description, ActiveFlag, icon };
    }),
    (field) => needed(field.DisplayName, 'ENTRY_NAME_MISSING'),
    { submission: { action: () => this.save() } },
  );
  protected readonly fault = signal('');
  protected readonly leadsNowhere = computed(() => {
    const words = this.form.PageUrl().value().replace('approot', '').split('/').filter(Boolean);
    return words.length > 0 && !hasAddress(this.pages, words);
  });

  private async save(): Promise<void> {
    this.fault.set('');
    const adding = !this.entry().MenuStructureID && this;
    const refusal = await this.page().run('save', () => this.send(), {
      adding,
      says: (text) => this.fault.set(text),
    });
    if (refusal === undefined) this.reload()();
    else this.fault.set(refusal);
  }

  /** Saves the entry, and returns why that failed; "" for a success. */
  private async send(): Promise<string> {
    const { icon, ...fields } = this.form().value();
    const entry = this.entry();
    const { path, refusal } = await this.fileStore.store(icon, iconRule);
    if (path === undefined) return refusal;
    const latest = await repeatable(this.latest()(entry));
    if (!latest) return entry.MenuStructureID ? 'ROW_GONE' : 'PLACE_GONE';
    const record = overLatest({ ...entry, ...fields, ImagePath: path }, entry, latest);
    const reply = await firstValueFrom(this.menuService.treeOperation(record));
    if (refusalOf(reply)) return refusalOf(reply);
    this.saved.emit({ ...record, MenuStructureID: record.MenuStructureID || Number(reply) });
    return '';
  }
}
