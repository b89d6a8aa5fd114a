/*
 * Opens documents that lie on the phone. `open` puts a record with unpacked files into `archive`,
 * whose dialog lets the reader choose one of them, and launches any other record directly. Both
 * ways end in `launchDocumentOffline`, which gives mp3 and mp4 files to the course launcher and
 * leaves the rest to the device.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { fileType } from '#core/file-type';
import type { PageVisit } from '#core/open-page';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import type { DeviceDocumentRecord } from '#protocol/courses/library';
import { CourseStage } from '#ui/course-stage/course-stage';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { documentKind } from '#ui/library-documents/document-kind';

/** The list of documents on the phone, which open without a network. */
@Component({
  selector: 'app-kept-documents',
  template: `
    @if (archive(); as document) {
      <app-dialog-frame [title]="document.name" (closed)="archive.set(undefined)">
        <ul class="rows plain">
          @for (file of document.unzipContent || []; track file.name) {
            <li>
              <button
                type="button"
                class="link"
                (click)="
                  launchDocumentOffline(document.newUpdatedPath + '/' + file.name, file.name)
                "
              >
                {{ file.name }}
              </button>
            </li>
          } @empty {
            <li>{{ 'ARCHIVE_IS_EMPTY' | translate }}</li>
          }
        </ul>
      </app-dialog-frame>
    }
    <app-course-stage />
  `,
  imports: [CourseStage, DialogFrame, TranslatePipe],
})
export class KeptDocuments {
  private readonly device = inject(Device);
  private readonly launcher = inject(CourseLauncher);

  /**
   * The visit of the surrounding page, through whose `run` a launch goes.
   */
  readonly page = input.required<PageVisit>();
  /** The archive whose files show, to open one of them. */
  protected readonly archive = signal<DeviceDocumentRecord | undefined>(undefined);

  async open(document: DeviceDocumentRecord): Promise<void> {
    const { newUpdatedPath = '', unzipContent } = document;
    // An empty `unzipContent` counts like a missing one: the document itself is opened instead of
    // a dialog without files.
    if (unzipContent && unzipContent.length > 0) this.archive.set(document);
    else await this.launchDocumentOffline(newUpdatedPath, document.name);
  }

  protected async launchDocumentOffline(path: string, name: string): Promise<void> {
    await this.page().run('launchDocumentOffline', async () => {
      // Lower case serves the comparison alone, so that 'Film.MP4' is played too. The path goes on
      // as it was written, since file names may depend on case.
      const kind = documentKind(path.toLowerCase());
      if (kind !== 'mp3' && kind !== 'mp4') await this.device.openFile(path, fileType(path));
      else {
        this.archive.set(undefined); // it would cover the player
        // Not awaited, so that the page can be used while it plays.
        void this.launcher.playFile(kind === 'mp3' ? 'Audio Course' : 'Video Course', path, name);
      }
    });
  }
}
