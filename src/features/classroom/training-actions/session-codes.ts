/*
 * Shows a QR code for each session of a batch, or for a single session if `timingID` is set. The
 * sessions load once for the whole batch, and `codes` then filters them and adds the text to
 * encode and the times to print. The button only closes the dialog element, whose close event in
 * turn emits `closed`, so the parent hears of it by one path. The code's size is a signal that is
 * measured again when the window is resized.
 */
import { Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzQRCodeModule } from 'ng-zorro-antd/qr-code';
import { tap } from 'rxjs';
import { load, type LogPlace } from '#core/load';
import { sessionCode, type TrainingSessionRow } from '#protocol/classroom/trainings';
import { readableDay } from '#protocol/dates';
import { dayOrder } from '#ui/day-field/day-input';
import { OpenDialog } from '#ui/dialog-frame/open-dialog';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { failedAction, TrainingActionDialog } from './training-action';

/**
 * The codes that participants scan, each as large as the screen, so that the last row can read
 * them.
 */
@Component({
  selector: 'app-session-codes',
  template: `
    <dialog
      #dialog
      appOpenDialog
      [attr.aria-label]="'SESSIONQRCODE' | translate"
      (close)="closed.emit()"
    >
      @if (loaded.error()) {
        <app-load-failed [of]="loaded" />
      } @else if (!loaded.isReady()) {
        <app-waiting lines="1" />
      }
      @for (code of codes(); track code.timingID) {
        <figure>
          <figcaption>
            <strong>{{ code.trainingName }}</strong>
            {{ code.sessionName }}
            @if (code.times) {
              <small>{{ code.times }}</small>
            }
          </figcaption>
          <nz-qrcode nzLevel="M" [nzBordered]="false" [nzSize]="size()" [nzValue]="code.data" />
        </figure>
      } @empty {
        @if (loaded.isReady()) {
          <p>{{ 'NO_SESSION_CODES' | translate }}</p>
        }
      }
      <button class="ant-btn" type="button" (click)="dialog.close()">
        {{ 'CLOSE' | translate }}
      </button>
    </dialog>
  `,
  styleUrl: './session-codes.css',
  host: { '(window:resize)': 'measure()' },
  imports: [LoadFailed, NzQRCodeModule, OpenDialog, TranslatePipe, Waiting],
})
export class SessionCodes extends TrainingActionDialog {
  /** The id of the session whose code shows; undefined for all. */
  readonly timingID = input<number | string>();
  /** The names under which a failure is logged. */
  readonly place = input<LogPlace>([...failedAction, 'getTrainningSessionData']);

  private readonly dayOrder = dayOrder();
  /**
   * The function stands below the class as a constant. That works because this runs when a
   * component is created, after the whole module has been evaluated.
   */
  protected readonly size = signal(largestCode());
  protected readonly loaded = load(
    () => this.place(),
    () =>
      this.service.getTrainningSessionDetails(this.domainID, this.batchID()).pipe(
        tap(() =>
          this.page.log({
            module: 'TRAINER',
            section: 'CLASSROOMTRAINING',
            action: 'SESSIONQRCODE',
            message: 'TRAINER',
            result: 'SESSIONQRCODE',
          }),
        ),
      ),
    [],
  );
  protected readonly codes = computed(() => {
    // Ids may be numbers or strings, so both sides are compared as text: 7 matches "7". An id that
    // no session has leaves the list empty, and NO_SESSION_CODES shows.
    const wanted = this.timingID();
    return (this.loaded.value() ?? [])
      .filter(({ timingID }) => wanted === undefined || String(timingID) === String(wanted))
      .map((row) => ({ ...row, data: sessionCode(row), times: this.timesOf(row) }));
  });

  /** The start and end of a session. If it ends on the same day, that shows once. */
  private timesOf({ endDate, endTime, startDate, startTime }: TrainingSessionRow): string {
    const day = (text?: string) => (text ? readableDay(text, this.dayOrder) : '');
    // Times are cut to hours and minutes, so "09:00:00" becomes "09:00". A missing day or time
    // drops out without leaving a space.
    const start = [day(startDate), startTime?.slice(0, 5)].filter(Boolean).join(' ');
    const end = [endDate === startDate ? '' : day(endDate), endTime?.slice(0, 5)];
    // From 09:00 to 10:30 on one day gives the day, then "09:00 – 10:30"; if the end falls on
    // another day, that day precedes 10:30. Without an end the dash goes too, and with nothing at
    // all the text is empty, so the template leaves it out.
    return [start, end.filter(Boolean).join(' ')].filter(Boolean).join(' – ');
  }

  /** Sets the size of the code again, since phones may be turned. */
  protected measure(): void {
    this.size.set(largestCode());
  }
}

/**
 * The smaller limit wins, so the square fits both ways and leaves height for the caption. A window
 * of 390 by 844 gives min(351, 633) = 351 pixels, one of 1280 by 800 gives min(1152, 600) = 600.
 */
const largestCode = () => Math.floor(Math.min(innerWidth * 0.9, innerHeight * 0.75));
