import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzSelectModule } from 'ng-zorro-antd/select';
import { firstValueFrom, retry } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { fileName } from '#core/file-address';
import { FileManagerService } from '#core/file-manager.service';
import { openWhenReady } from '#core/open-external';
import { pageAddress } from '#core/page-address';
import { enAppSession } from '#protocol/session-keys';
import { homeForm } from '../index/home-form';
import { HomeService } from './home.service';
import { InlineCalendarComponent } from './inline-calendar.component';

/** There was nothing to make a file of. */
class NoTrainings extends Error {}

/** The training calendar, the way to all trainings, and a year as a file. */
@Component({
  selector: 'app-widgets-calender-component',
  templateUrl: './calendar-widget.component.html',
  imports: [FormsModule, InlineCalendarComponent, NzButtonModule, NzSelectModule, TranslatePipe],
})
export class CalendarWidgetComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly files = inject(FileManagerService);
  private readonly service = inject(HomeService);
  private readonly translate = inject(TranslateService);
  private readonly session = this._base._appSessionObject;
  private readonly domainID = this.session.text(enAppSession.domainID);

  protected readonly selectdVal = signal(new Date().getFullYear());
  private readonly listed = rxResource({
    stream: () => this.service.getCalenderYear(this.domainID).pipe(retry(2)),
  });
  /** The present year is there even when the server doesn't list it. */
  protected readonly years = computed(() => {
    const listed = this.listed.hasValue() ? (this.listed.value() ?? []) : [];
    return [...new Set([this.selectdVal(), ...listed.map(Number)])].sort((a, b) => a - b);
  });
  protected readonly busy = signal(false);
  /** Learners without the classroom module have no page to go to. */
  protected readonly showExpand = (() => {
    const modules = this.session.getUserModules();
    return !modules.length || modules.some((one) => one.Name.toUpperCase() === 'CLASSROOMTRAINING');
  })();

  protected goToClassroomtraining(): void {
    const all = this._base._encryptedStorage.encrypt('ALL');
    void this._base._navigation.navigate(['/classroomtraining', 'DataType', all]);
  }

  protected async downloadTrainingCalender(): Promise<void> {
    this.busy.set(true);
    try {
      const address = this.request();
      if (this.device.isPhone) await this.openOnPhone(await address);
      else {
        await openWhenReady(address);
        await new Promise((resolve) => setTimeout(resolve, 4000)); // until the browser has it
      }
      await this.remove(await address);
    } catch (error) {
      if (error instanceof NoTrainings) {
        await this._base._modalService.success('NOTRAININGCALENDER');
      } else {
        this._base._alertService.error('SOMETHING_WENT_WRONG');
        this.log(error, 'TrainingCalender');
      }
    } finally {
      this.busy.set(false);
    }
  }

  private async request(): Promise<string> {
    const isPortal = homeForm() === 'portal';
    const reply = await firstValueFrom(
      this.service.downloadTrainingCalender(this.domainID, this.selectdVal()),
    );
    if (reply || isPortal) this.noteDownload();
    if (!reply) throw new NoTrainings();
    if (isPortal) return this.session.text(enAppSession.domainProtoCol) + reply;
    const path = await this._base._commonService.decryptUrlString(reply);
    return this.session.text(enAppSession.domainUrl) + path.replace(/^\/?/, '/');
  }

  private async openOnPhone(address: string): Promise<void> {
    const path = `${this.files.folderDirectory}downloads/${fileName(address)}`;
    await this.device.files.download(address, path);
    await this.device.openFile(path);
  }

  private async remove(address: string): Promise<void> {
    try {
      await firstValueFrom(this.service.deleteFileFromServer(fileName(address), this.domainID));
    } catch (error) {
      this.log(error, 'DeleteTrainingCalender');
    }
  }

  private noteDownload(): void {
    const keys = ['CALENDER', 'CALENDER', 'CALENDER', 'DOWNLOADED', 'DOWNLOADED', 'SUCCESS'];
    const texts = keys.map((key) => this.translate.instant(key) as string);
    this._base._loggingService.setEventlog(
      ...(texts as [string, string, string, string, string, string]),
    );
  }

  private log(error: unknown, module: string): void {
    const errors = this._base._globalErrorHandler;
    errors.logError(error, module, 'Home', 'downloadTrainingCalender', pageAddress());
  }
}
