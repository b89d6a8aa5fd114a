import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzInputModule } from 'ng-zorro-antd/input';
import { firstValueFrom } from 'rxjs';
import { fileName, tenantFile } from '#core/file-address';
import { type FileRule, FileStore } from '#core/file-store';
import type { PageVisit } from '#core/open-page';
import type { MenuStructureOperation } from '#protocol/tenants/paths';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { MenuStructureService, refusalOf } from './menu-structure.service';

const iconRule: FileRule = {
  moduleName: 'menustructure',
  types: ['image/svg+xml', 'image/jpeg', 'image/jpg', 'image/png'],
  otherType: 'ICON_TYPE',
  pixels: { most: { width: 100, height: 100 }, message: 'ICON_SIZE' },
};

/** The fields of a menu's entry, with its icon. */
@Component({
  selector: 'app-menu-entry-dialog',
  templateUrl: './menu-entry-dialog.html',
  imports: [DialogFrame, FormField, FormRow, NzButtonModule, NzInputModule, TranslatePipe],
})
export class MenuEntryDialog {
  private readonly fileStore = inject(FileStore);
  private readonly menuService = inject(MenuStructureService);

  readonly page = input.required<PageVisit>();
  readonly entry = input.required<MenuStructureOperation>();
  /** The entry as the server has it now, with its id. */
  readonly saved = output<MenuStructureOperation>();
  readonly closed = output();

  protected readonly accepted = iconRule.types.join();
  protected readonly form = form(
    linkedSignal(() => {
      const { DisplayName, PageUrl, Description, ActiveFlag } = this.entry();
      return { DisplayName, PageUrl: PageUrl ?? '', Description, ActiveFlag };
    }),
    (field) => required(field.DisplayName, { message: 'ENTRY_NAME_MISSING' }),
    { submission: { action: () => this.save() } },
  );
  protected readonly fault = signal('');
  protected readonly icon = signal<File | undefined>(undefined);
  protected readonly canSave = signal(true);
  protected readonly iconName = computed(
    () => this.icon()?.name ?? fileName(this.entry().ImagePath),
  );
  protected readonly iconAddress = computed(() => {
    const { ImagePath } = this.entry();
    return ImagePath && !this.icon() && tenantFile(this.page().visitor.domainUrl, ImagePath);
  });

  protected async choose(field: HTMLInputElement): Promise<void> {
    const [file] = field.files ?? [];
    field.value = ''; // the same file can be chosen again
    if (!file) return;
    const fault = await this.fileStore.check(file, iconRule);
    this.icon.set(file);
    this.canSave.set(!fault);
    this.fault.set(fault ?? '');
  }

  private async save(): Promise<void> {
    this.fault.set('SOMETHING_WENT_WRONG'); // unless the server answers
    await this.page().run('save', () => this.send(), { quiet: true });
  }

  private async send(): Promise<void> {
    const icon = this.icon();
    const ImagePath = icon ? await this.fileStore.store(icon, iconRule) : this.entry().ImagePath;
    if (ImagePath === undefined) {
      this.fault.set('Input file is not proper!!');
      return;
    }
    const record = { ...this.entry(), ...this.form().value(), ImagePath };
    const reply = await firstValueFrom(this.menuService.treeOperation(record));
    this.fault.set(refusalOf(reply));
    if (this.fault()) return;
    this.saved.emit({ ...record, MenuStructureID: Number(reply) });
  }
}
