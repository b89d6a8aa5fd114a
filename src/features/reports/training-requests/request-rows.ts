import { withRecords } from '#data/reports/assigned-records';
import { mastersByUser } from '#data/reports/preview-rows';
import { ReportFilterUtil, type ReportRow, userRow } from '#data/reports/report-filter-util';
import type { ReportUser, ReportUserMaster } from '#protocol/reports/paths';

/** Requests for trainings, with the learners and their values in user masters. */
export interface TrainingRequests {
  readonly users?: readonly ReportUser[] | null;
  readonly trainingRequestReport?: readonly ReportUser[] | null;
  readonly userMasters?: readonly ReportUserMaster[] | null;
}

/** A user whose id is a number, since it may arrive as text. */
const byNumber = (one: ReportUser) => ({ ...one, Ref_User_ID: Number(one.Ref_User_ID) });

/**
 * A row for each request, with its learner in front. User masters replace columns of the same name.
 */
export function requestRows(reply: TrainingRequests | null): ReportRow[] {
  const mastersOf = mastersByUser(reply?.userMasters ?? []);
  const users = (reply?.users ?? []).map(byNumber);
  return withRecords(users, (reply?.trainingRequestReport ?? []).map(byNumber)).map(
    ([user, request]) => ({
      ...userRow(user),
      ...request,
      ...Object.fromEntries(
        mastersOf(user).map(({ MasterName, UserMaster }) => [
          MasterName,
          ReportFilterUtil.checkValue(UserMaster),
        ]),
      ),
    }),
  );
}

/** The rows in the order of the workbook, by user id. */
export function byUser(rows: readonly ReportRow[]): ReportRow[] {
  return rows.toSorted((one, other) => Number(one['Ref_User_ID']) - Number(other['Ref_User_ID']));
}
