/*
 * Lets the learner choose a year and download its trainings. One promise for the file's address
 * runs through the whole download: request() asks the server and builds the address, the file is
 * opened from it on a phone or in the browser, and at the end the same address tells which file to
 * remove from the server. The signal busy is set from the click until that removal is done. Errors
 * go to tell(), which separates a year without trainings from real failures.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EventLog } from '#core/event-log';
import { fileName } from '#core/file-address';
import { fileType } from '#core/file-type';
import { FileManagerService } from '#core/file-manager.service';
import { load } from '#core/load';
import { openDownload } from '#core/open-external';
import { enAppSession } from '#protocol/session-keys';
import { PageLink } from '#ui/page-link';
import { isEmbedded } from '../index/embedded';
import { hasModule } from '../index/own-modules';
import { HomeService } from './home.service';
import { InlineCalendarComponent } from './inline-calendar.component';

/** An error: the chosen year has no trainings to download. */
class NoTrainings extends Error {}

/** The box with the training calendar, a link to all trainings, and the download of a year. */
@Component({
  selector: 'app-widgets-calender-component',
  templateUrl: './calendar-widget.component.html',
  styleUrl: './calendar-widget.component.css',
  imports: [InlineCalendarComponent, NzButtonModule, PageLink, TranslatePipe],
})
export class CalendarWidgetComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly errors = this._base._globalErrorHandler;
  private readonly eventLog = inject(EventLog);
  private readonly files = inject(FileManagerService);
  private readonly service = inject(HomeService);
  private readonly session = this._base._appSessionObject;
  private readonly domainID = this.session.text(enAppSession.domainID);

  private readonly thisYear = new Date().getFullYear();
  protected readonly year = signal(this.thisYear);
  private readonly listed = load(
    ['TrainingCalender', 'Home', 'downloadTrainingCalender'],
    () => this.service.getCalenderYear(this.domainID),
    [],
    { retries: 2 },
  );
  /** The years for the download. The present one is added if the server doesn't list it. */
  protected readonly years = computed(() => {
    // A null reply counts as an empty list. The years are made numbers, since includes() would not
    // find 2024 in a list with the text "2024".
    const listed = (this.listed.value() ?? []).map(Number);
    return listed.includes(this.thisYear) ? listed : [this.thisYear, ...listed];
  });
  protected readonly busy = signal(false);
  protected readonly trainings = this._base._navigation.addressOf([
    'classroomtraining',
    'DataType',
    this._base._encryptedStorage.addressId('ALL'),
  ]);
  /**
   * Whether there is a link to all trainings. Without that module, the learner has no page for
   * them.
   */
  protected readonly hasTrainingsPage = hasModule(this.session, 'CLASSROOMTRAINING');

  /**
   * Downloads a year's trainings. The server makes the file only for that, so it is removed in any
   * case.
   */
  protected async downloadTrainingCalender(): Promise<void> {
    this.busy.set(true);
    // Removes this box's alerts from an earlier attempt, so they don't stay beside the new one.
    this._base._alertService.clearOf(this);
    // Not awaited here, so that openDownload is still called within the click; browsers may block
    // what is opened only after a wait.
    const address = this.request();
    try {
      await (this.device.isPhone ? this.openOnPhone(address) : openDownload(address));
    } catch (error) {
      await this.tell(error);
    }
    // A failed request gives an empty text here, and there is nothing to remove. If only the
    // opening failed, the address is there and the file is still removed.
    const made = await address.catch(() => '');
    if (made) await this.remove(made);
    this.busy.set(false);
  }

  private async tell(error: unknown): Promise<void> {
    // An empty year is an answer and not a failure, so it gets a message but no alert and no log
    // entry.
    if (error instanceof NoTrainings) {
      await this._base._modalService.success('NOTRAININGCALENDER');
      return;
    }
    this._base._alertService.failOf(this, error);
    this.errors.logError(error, 'TrainingCalender', 'Home', 'downloadTrainingCalender');
  }

  private async request(): Promise<string> {
    // Read once before the wait, so that the uses below agree.
    const embedded = isEmbedded();
    const reply = await firstValueFrom(
      this.service.downloadTrainingCalender(this.domainID, this.year()),
    );
    // An embedded app notes the download even if the reply is empty, so this must come before the
    // error is thrown.
    if (reply || embedded) this.noteDownload();
    if (!reply) throw new NoTrainings();
    // An embedded app gets the address by putting the protocol before the reply. Otherwise the
    // reply must first be decrypted to a path, which then gets one slash in front.
    if (embedded) return this.session.text(enAppSession.domainProtoCol) + reply;
    const path = await this._base._commonService.decryptUrlString(reply);
    return this.session.text(enAppSession.domainUrl) + path.replace(/^\/?/, '/');
  }

  private async openOnPhone(address: Promise<string>): Promise<void> {
    // Awaited outside the try below, so a failed request reaches the caller's tell() and isn't
    // logged as a failed file download.
    const from = await address;
    const path = `${this.files.folderDirectory}downloads/${fileName(from)}`;
    // An earlier file on the phone shows until the new one has arrived.
    await this.device.openFile(path, fileType(path)).catch(() => undefined);
    try {
      await this.device.files.download(from, path);
      // The file is opened again because the first opening could only show an earlier one.
      await this.device.openFile(path, fileType(path));
    } catch (error) {
      // The error ends here, so the caller doesn't tell it twice and goes on to remove the
      // server's file.
      this._base._alertService.failOf(this, error);
      this.errors.logError(error, 'librarytopic', 'librarytopic', 'fileManagerDownload.download');
    }
  }

  private async remove(address: string): Promise<void> {
    try {
      await firstValueFrom(this.service.deleteFileFromServer(fileName(address), this.domainID));
    } catch (error) {
      // Only logged, because the learner's download is over by then. An error passed on would also
      // keep the caller from resetting busy.
      this.errors.logError(error, 'DeleteTrainingCalender', 'Home', 'downloadTrainingCalender');
    }
  }

  /**
   * Called as soon as the server has replied, so the entry doesn't say that the file was opened or
   * stored.
   */
  private noteDownload(): void {
    this.eventLog.write({
      module: 'CALENDER',
      section: 'CALENDER',
      action: 'CALENDER',
      message: 'DOWNLOADED',
      result: 'DOWNLOADED',
    });
  }
}
