/*
 * Checks user codes from a form against the tenant's accounts and the trainers of the chosen
 * batches. Users who pass add no row, so an empty reply means that no problem was found.
 */
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import type { Call, Subject } from '#demo-server/world';
import { classroomTrainingModuleKeys, type UserCheckRow } from '#protocol/classroom/paths';

/**
 * Checks the users in a sheet, "code|row,code|row". Returns a row for each who can't be invited.
 */
function check({ body, query, tenant }: Call): UserCheckRow[] {
  const list = body instanceof FormData ? body.get('UserCode') : null;
  const batches = (query.get('TrainingBatchID') ?? '').split(',');
  // If a code occurs twice, the later entry wins, so staff go before accounts.
  const accounts = new Map(
    [...tenant.accounts, ...tenant.staff].map((one) => [one.person.UserCode, one]),
  );
  const codes = typeof list === 'string' && list ? list.split(',') : [];
  return codes.flatMap((User_Code): UserCheckRow[] => {
    // Only the code is looked up; the reply repeats the whole entry, such as 'E00009|4', with its
    // row.
    const [code = ''] = User_Code.split('|');
    const account = accounts.get(code);
    if (!account) return [{ User_Code, Response: 'USERNOTEXISTS' }];
    if (account.state === 'deactivated') return [{ User_Code, Response: 'USERDEACTIVATE' }];
    const trained = batchesOf(tenant)
      .filter(({ id, trainers }) => batches.includes(String(id)) && trainers.has(account.person.id))
      .map(({ id }) => String(id));
    // A trainer of two chosen batches gets two rows.
    return trained.map((BatchID) => ({ User_Code, Response: 'USERISTRAINER', BatchID }));
  });
}

export const userCheck: Subject = {
  administrators: { [`POST ${classroomTrainingModuleKeys.checkUser}`]: check },
};
