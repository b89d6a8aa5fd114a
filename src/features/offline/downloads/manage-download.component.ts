/*
 * Lists the visitor's downloads on this phone and deletes them on request. The stored records are
 * loaded through the page, and a computed value turns them into rows with icon, badge, size text
 * and transfer. Deleting removes the files, tells the download service, and reloads the records,
 * from which the rows then follow by themselves.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { openPage } from '#core/open-page';
import { PackageDownloads } from '#data/courses/on-phone/package-downloads';
import { PhonePackages } from '#data/courses/on-phone/phone-packages';
import type { DownloadManagerEntry } from '#protocol/courses/device-records';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { fileIcon, FileSize, ModuleType } from './download-row';

/** The page with all downloads on this phone, where they can be deleted. */
@Component({
  selector: 'app-Header-notification',
  templateUrl: './manage-download.component.html',
  styleUrl: './manage-download.component.css',
  imports: [EmptyState, LoadFailed, NzIconModule, TranslatePipe, Waiting],
})
export class ManageDownloadComponent extends BaseComponent {
  private readonly dialog = inject(ConfirmDialogService);
  private readonly downloads = inject(PackageDownloads);
  private readonly packages = inject(PhonePackages);

  protected readonly page = openPage('ManageDownload');
  /** The downloads. They load again when one begins or ends. */
  protected readonly jsondata = this.page.load<readonly DownloadManagerEntry[] | undefined>(
    'filter',
    () => {
      // The result is dropped on purpose: calling it inside the loader is what ties the load to
      // changes of the downloads.
      this.downloads.changes();
      return this.packages.listed();
    },
    undefined,
  );
  /**
   * Undefined as long as there are no records. The user's id is compared as a number, so a stored
   * "7" matches visitor 7. A size of 1536 becomes "1.50 Kb".
   */
  protected readonly data = computed(() =>
    this.jsondata
      .value()
      ?.filter((one) => !one.IsDeleted && Number(one.Ref_UserId) === this.page.visitor.id)
      .map((entry) => ({
        entry,
        icon: fileIcon(entry.fileType),
        badge: ModuleType(entry.Module),
        size: FileSize(entry.size),
        transfer: this.downloads.transferOfEntry(entry),
      })),
  );

  constructor() {
    super();
    const title = 'Manage Download';
    const trail = this._base._breadCrumbService;
    trail.add(title, '/download', title, 'download', 'breadCrumb_report', true, true);
  }

  /** Deletes a download for all users of this phone. */
  protected async deleteFile(entry: DownloadManagerEntry): Promise<void> {
    await this.dialog.confirm('DELETE_DOWNLOAD', {
      params: { name: entry.FileName },
      button: 'DELETE',
      isDanger: true,
      // The work is handed to the dialog instead of following it, so the deletion belongs to the
      // confirmation.
      act: () =>
        this.page.run('deleteFile', async () => {
          // The order matters: if the files can't be removed, the steps below don't run, and the
          // entry isn't shown as gone while its files are still there.
          await this.packages.remove(this.packages.folderOf(entry));
          await this.downloads.showGone(entry);
          this.jsondata.reload();
          return true;
        }),
    });
  }
}
