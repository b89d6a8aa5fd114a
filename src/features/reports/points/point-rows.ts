/*
 * Flattens the reply on learners' points into one list of grid rows: each user's master values are
 * worked out once and copied onto his point rows, then rows without points are dropped and the
 * rest sorted by SrNo.
 */
import { textOf } from '#data/reports/report-fields';
import type { PointRow, PointUser } from '#protocol/reports/points';

/** A learner's points, with his values in the user masters. */
export type LearnerPoints = Omit<PointRow, 'Total_Point'> & {
  readonly Total_Point: number;
} & Readonly<Record<'country' | 'State' | 'City' | 'Department' | 'Designation', string>>;

/** The learners who have points, with the numbers of their rows. */
export function learnerPoints(users: readonly PointUser[]): LearnerPoints[] {
  return users
    .flatMap(({ IndivisualPointReport, userMasters }) => {
      // Masters of the same name are joined, so two cities read "Antwerp, Utrecht"; a name the
      // user lacks gives an empty text.
      const valueOf = (name: string) =>
        (userMasters ?? [])
          .filter(({ MasterName }) => MasterName === name)
          .map(({ UserMaster }) => textOf(UserMaster))
          .join(', ');
      const own = {
        country: valueOf('Country'),
        State: valueOf('State'),
        City: valueOf('City'),
        Department: valueOf('Department'),
        Designation: valueOf('Designation'),
      };
      // Total_Point has to follow the spread to replace the server's value: "5" becomes 5, and
      // what isn't a number becomes 0.
      return (IndivisualPointReport ?? []).map((row) => ({
        ...row,
        Total_Point: Number(row.Total_Point) || 0,
        ...own,
      }));
    })
    .filter(({ Total_Point }) => Total_Point !== 0)
    .sort((one, other) => Number(one.SrNo) - Number(other.SrNo));
}
