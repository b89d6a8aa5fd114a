import { withRecords } from '#data/reports/assigned-records';
import { mastersByUser } from '#data/reports/preview-rows';
import { ReportFilterUtil, type ReportRow, userRow } from '#data/reports/report-filter-util';
import type { ReportUser, ReportUserMaster } from '#protocol/reports/paths';

/** Learners, what they have asked for, and their values of masters. */
export interface TrainingRequests {
  readonly users?: readonly ReportUser[] | null;
  readonly trainingRequestReport?: readonly ReportUser[] | null;
  readonly userMasters?: readonly ReportUserMaster[] | null;
}

/** Ids may come as their digits. */
const byNumber = (one: ReportUser) => ({ ...one, Ref_User_ID: Number(one.Ref_User_ID) });

/** A row for each request, with its learner before it; masters replace what has their names. */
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

/** As the workbook has them. */
export function byUser(rows: readonly ReportRow[]): ReportRow[] {
  return rows.toSorted((one, other) => Number(one['Ref_User_ID']) - Number(other['Ref_User_ID']));
}
