import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CommonService } from '#core/common.service';
import type { FileRule } from '#core/file-rule';
import type { Operation, PageVisit } from '#core/open-page';
import { failureText, isUnanswered } from '#core/refusal';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import {
  checkList,
  type CheckWording,
  type NumberedCode,
  userFaults,
} from '#data/classroom/user-check';
import type { MessageLine } from '../message-lines/message-lines';
import { type ReadSheet, readSheets } from '../sheets/read-sheets';

/** For pages that tell files by their endings alone. */
export const excelFiles: FileRule = {
  moduleName: '',
  extensions: ['xlsx', 'xls'],
  otherType: 'You can upload only .xlsx or .xls file templates',
};

export interface StepResult {
  /** Whether the next step may follow. */
  readonly isPassed: boolean;
  /** Whether only another file helps, though the button stays for other refusals. */
  readonly needsFile?: boolean;
  readonly lines: readonly MessageLine[];
}

/** How many of how many rows are done. */
export type Progress = (done: number, count: number) => void;

/** A step of an import, with a button of its own. */
export interface ImportStep {
  /** The operation, as the log names it. */
  readonly name: Operation;
  /** The word on its button. */
  readonly button: string;
  /** What the user reads when it fails; "SOMETHING_WENT_WRONG" unless given. */
  readonly failure?: string;
  /** When the button stays for another try; else one begins anew with a file. */
  readonly staysWhen?: 'refused' | 'failed' | 'not passed' | 'always';
  /** Whether the user may leave the page before the step has ended. */
  readonly goesOn?: boolean;
  run(file: File, progress: Progress): Promise<StepResult>;
}

/** The result of a step that takes nothing in, with the reasons. */
export function refused(texts: readonly string[]): StepResult {
  return { isPassed: false, lines: texts.map((text) => ({ text, isRefusal: true })) };
}

/** The text about a row whose own request has failed. Without an answer it may be stored all the same. */
export function rowFailure(error: unknown, wasOnline: boolean): string {
  const isLost = wasOnline && isUnanswered(error);
  return isLost ? 'MAY_HAVE_WORKED' : failureText(error, undefined, wasOnline);
}

interface Reading<Record> {
  /** The number of the sheet, counted from 0. */
  readonly sheet?: number;
  readonly staysWhen?: 'refused';
  /** Makes records of the rows, and says what is wrong with them; the empty texts don't count. */
  readonly read: (sheet: ReadSheet) => {
    readonly records: readonly Record[];
    readonly faults: readonly (string | undefined)[];
    /** Whether only another file helps. */
    readonly needsFile?: boolean;
  };
  /** Gets the records of a sheet without faults, and none for any other. */
  readonly keep: (records: readonly Record[]) => void;
}

/** The first step of most imports: reads the sheet here. */
export function readingStep<Record>({
  sheet = 0,
  staysWhen,
  read,
  keep,
}: Reading<Record>): ImportStep {
  return {
    name: 'validate',
    button: 'VALIDATE',
    ...(staysWhen && { staysWhen }),
    run: async (file) => {
      keep([]);
      const chosen = (await readSheets(file))[sheet];
      const none = { faults: [], needsFile: true, records: [] };
      const { faults, needsFile, records } = chosen ? read(chosen) : none;
      const told = faults.flatMap((text) => text || []);
      if (told.length) return { ...refused(told), needsFile: Boolean(needsFile) };
      if (!records.length) return { ...refused(['SHEET_EMPTY']), needsFile: true };
      keep(records);
      return { isPassed: true, lines: [{ text: 'VALIDATESUCCESS' }] };
    },
  };
}

interface UserChecking {
  readonly users: () => readonly NumberedCode[];
  /** Joined by ","; "0" where no batch is concerned. */
  readonly batchIDs?: () => string;
  readonly wording?: CheckWording;
  readonly failure?: string;
  /** What asks the server, where the page has a service of its own for it. */
  readonly service?: Pick<BatchAssignmentService, 'validateUsers'>;
}

/** The step that has the server check the users of the sheet. */
export function injectUserCheck({
  users,
  batchIDs = () => '0',
  wording = 'sheet',
  failure = 'INVALIDUSERDATA',
  service = inject(BatchAssignmentService),
}: UserChecking): ImportStep {
  const commonService = inject(CommonService);
  return {
    name: 'dataAnalysis',
    button: 'ANALYSE',
    failure,
    run: async () => {
      const form = new FormData();
      form.append('UserCode', checkList(users()));
      const request = service.validateUsers(commonService.domainID, batchIDs(), form);
      const rows = (await firstValueFrom(request)) ?? [];
      const faults = userFaults(rows, wording, commonService.batchNames);
      // Where codes stand in a sheet several times, each is told once.
      if (rows.length) return refused(wording === 'codes' ? [...new Set(faults)] : faults);
      return { isPassed: true, lines: [{ text: 'DATAANALYSISSUCCESS' }] };
    },
  };
}

/** Several checks behind the button of the first; each runs once the one before has passed. */
export function inTurn(first: ImportStep, ...others: readonly ImportStep[]): ImportStep {
  let current = first;
  return {
    ...first,
    get failure() {
      return current.failure ?? 'SOMETHING_WENT_WRONG';
    },
    run: async (file, progress) => {
      current = first;
      let result = await first.run(file, progress);
      for (const check of others) {
        if (!result.isPassed) break;
        current = check;
        result = await check.run(file, progress);
      }
      return result;
    },
  };
}

interface CheckLog {
  readonly section?: string;
  /** What the log says once the server has answered; "" for nothing. */
  readonly answered?: string;
  /** Whether the log hears of a check that failed. */
  readonly hearsFailures?: boolean;
}

/** Writes to the event log how the check has ended. */
export function loggedCheck(
  page: PageVisit,
  step: ImportStep,
  {
    section = 'AmsAssignByExcelModule',
    answered = notAnalysed,
    hearsFailures = true,
  }: CheckLog = {},
): ImportStep {
  const log = (message: string, result: 'FAILURE' | 'SUCCESS') =>
    page.log({
      module: 'Data Analysis',
      section,
      action: 'Data Analysys',
      message,
      result,
      status: result,
      isPlain: true,
    });
  return {
    ...step,
    run: async (file, progress) => {
      try {
        const result = await step.run(file, progress);
        if (answered) log(answered, 'SUCCESS');
        return result;
      } catch (error) {
        if (hearsFailures) log(notAnalysed, 'FAILURE');
        throw error;
      }
    },
  };
}

const notAnalysed = 'Data Not Analyse successfully';
