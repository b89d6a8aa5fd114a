import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { DeviceError } from '#core/device/device';
import { readVisitor } from '#core/visitor';
import {
  emptyAction,
  scanReplies,
  type SessionCodeData,
  type TrainingSessionRow,
} from '#protocol/classroom/trainings';
import { yearOrDayFirst } from '#protocol/dates';
import { TrainingCalenderService } from '../training-calender.service';
import { GeofenceCheckService, type Place } from './geofence-check.service';

/** The message for the learner, and whether his attendance is stored. */
export interface ScanOutcome {
  readonly text: string;
  readonly isStored?: boolean;
}

const outcomes: Readonly<Record<string, ScanOutcome>> = {
  [scanReplies.stored]: { text: 'SCAN_STORED', isStored: true },
  [scanReplies.wrongCode]: { text: 'SCAN_OLD_CODE' },
  [scanReplies.notInvited]: { text: 'SCAN_NOT_LISTED' },
  [scanReplies.tooEarly]: { text: 'SCAN_TOO_EARLY' },
  [scanReplies.tooLate]: { text: 'SCAN_TOO_LATE' },
};

/** The data in a session's code; undefined for any other code. */
export function readSessionCode(text: string): SessionCodeData | undefined {
  try {
    const code = JSON.parse(text) as Partial<SessionCodeData> | null;
    return code?.Unique_ID && code.Batch_ID ? (code as SessionCodeData) : undefined;
  } catch {
    return undefined;
  }
}

/** Stores that the learner attends the session whose code he has scanned. */
@Service()
export class ScannedAttendance {
  private readonly geofence = inject(GeofenceCheckService);
  private readonly session = inject(AppSessionObject);
  private readonly trainings = inject(TrainingCalenderService);

  async record(code: SessionCodeData): Promise<ScanOutcome> {
    const { domainID } = readVisitor(this.session);
    try {
      const rows = await ask(this.trainings.getTrainningSessionDetails(domainID, code.Batch_ID));
      const now = Date.now();
      const own = (rows ?? []).filter((one) => isSessionOf(code, one));
      const nearest = Math.min(...own.map((one) => timeTo(one, now)));
      let outcome: ScanOutcome = { text: 'SCAN_OLD_CODE' };
      // Of several sessions at the same time, only the server knows to which the code belongs.
      for (const row of own.filter((one) => timeTo(one, now) === nearest)) {
        const answer = await this.recordAt(row, code);
        if (answer.text !== 'SCAN_OLD_CODE') outcome = answer;
        if (!['SCAN_OLD_CODE', 'SCAN_TOO_FAR'].includes(answer.text)) break;
      }
      return outcome;
    } catch (error) {
      const known = remedyFor(error);
      if (known) return { text: known };
      throw error;
    }
  }

  private async recordAt(row: TrainingSessionRow, code: SessionCodeData): Promise<ScanOutcome> {
    const { domainID, id } = readVisitor(this.session);
    const place = placeOf(row);
    if (place && (await this.geofence.checkUserlocation(place)) === 'out of range') {
      return { text: 'SCAN_TOO_FAR' };
    }
    const reply = await firstValueFrom(
      this.trainings.postListofUsersForMarkingAttendance({
        ...emptyAction(),
        domainID,
        trainingBatch_ID: code.Batch_ID,
        timing_ID: row.timingID,
        actionBy: 'USER',
        participants: `${id}|1,`,
        reservation: code.Unique_ID,
      }),
    );
    return outcomes[reply?.[0]?.message ?? ''] ?? { text: 'SOMETHING_WENT_WRONG' };
  }
}

/** Whether a session has this code. If the server doesn't send the codes, its name is compared. */
function isSessionOf(code: SessionCodeData, { sessionName, Unique_ID }: TrainingSessionRow) {
  return Unique_ID
    ? String(Unique_ID) === String(code.Unique_ID)
    : sessionName === code.sessionName;
}

/**
 * The time between now and a session; 0 while it runs. It distinguishes sessions of the same name.
 */
function timeTo(session: TrainingSessionRow, now: number): number {
  const { endDate, endTime, startDate, startTime } = session;
  const start = momentOf(startDate, startTime) ?? 0;
  const end = momentOf(endDate ?? startDate, endTime) ?? start;
  return Math.max(start - now, now - end, 0);
}

const momentOf = (day = '', time = '') => yearOrDayFirst(`${day.split('T')[0]} ${time}`)?.getTime();

/** The place of a session; undefined for online ones. */
function placeOf({ latitude, longitude }: TrainingSessionRow): Place | undefined {
  const isKnown = [latitude, longitude].every((one) => (one ?? '') !== '');
  return isKnown ? { latitude: Number(latitude), longitude: Number(longitude) } : undefined;
}

function remedyFor(error: unknown): string {
  if (error instanceof DeviceError) {
    return error.code === 'refused' ? 'SCAN_POSITION_REFUSED' : 'SCAN_NO_POSITION';
  }
  if (!(error instanceof HttpErrorResponse)) return '';
  return { 0: 'SCAN_NO_NETWORK', 403: 'SCAN_NOT_LISTED' }[error.status] ?? '';
}
