/*
 * Shows phones a button that renews the list of courses for the page around it. That page hands in
 * its visit, whose busy state turns the icon and whose "run" carries out the loading, and the
 * place under which failures are logged.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { Device } from '#core/device/device';
import { ModalService } from '#core/modal.service';
import type { LogPlace } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { CourseListStore } from '#data/courses/course-list-store';
import { WayHere } from '#data/way-here';

/** A button on phones that sends waiting results and loads the list again. */
@Component({
  selector: 'app-refresh-list',
  template: `
    @if (device.isPhone) {
      <button
        type="button"
        class="icon-button refresh_icon"
        [attr.aria-label]="'REFRESH_LIST' | translate"
        [title]="'REFRESH_LIST' | translate"
        (click)="SyncedAlldata()"
      >
        <nz-icon aria-hidden="true" nzType="sync" [nzSpin]="page().busy()" />
      </button>
    }
  `,
  imports: [NzIconModule, TranslatePipe],
})
export class RefreshList {
  protected readonly device = inject(Device);
  private readonly modal = inject(ModalService);
  private readonly store = inject(CourseListStore);
  private readonly wayHere = inject(WayHere);

  readonly page = input.required<PageVisit>();
  /** The names under which a failure is logged. */
  readonly place = input.required<LogPlace>();

  protected async SyncedAlldata(): Promise<void> {
    // Being offline ends here, before "run", so it gives a message but no logged failure.
    if (!this.device.isOnline()) {
      await this.modal.error('Please check Internet');
      return;
    }
    this.wayHere.keepTopic();
    // The source is read at the moment of loading, so the list renewed is the one in use then, own
    // courses or catalogue.
    await this.page().run(this.place(), () => this.store.renew(this.store.source()));
  }
}
