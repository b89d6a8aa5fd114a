/*
 * Takes in signed annual declarations and reports whether the caller has signed. Signing stores
 * the request body under the caller's account, and the count looks in the same map of the tenant,
 * so it goes from 0 to 1 after a successful POST. The assignment request gets the same answer for
 * everybody.
 */
import { perTenant } from '#demo-server/memory';
import type { Account, Call, Subject } from '#demo-server/world';
import type { AnnualDeclarationModel, SignedCount } from '#protocol/home/declaration';
import { AnnualDeclaration } from '#protocol/home/paths';

/** The users' annual declarations. */
export const declarationsOf = perTenant(() => new Map<Account, AnnualDeclarationModel>());

function sign({ account, body, tenant }: Call) {
  const record = body as AnnualDeclarationModel;
  const declarations = declarationsOf(tenant);
  // The signature has to be a JPEG data URL, so a PNG one gets this reply too, as does a request
  // without an account.
  if (!account || !record.Signature.startsWith('data:image/jpeg')) {
    return { message: 'Signature is missing.' };
  }
  // The first declaration stands: a second one is refused and not stored.
  if (declarations.has(account)) return { message: 'Data already exists.' };
  declarations.set(account, record);
  return { message: 'Data has been inserted successfully.' };
}

function countSigned({ account, tenant }: Call): SignedCount {
  return { Table: [{ Count: account && declarationsOf(tenant).has(account) ? 1 : 0 }] };
}

export const declaration: Subject = {
  users: {
    [`GET ${AnnualDeclaration.getAnnualDeclarationAssignment}`]: () => ({
      Table: [{ IsAssigned: 1 }],
    }),
    [`GET ${AnnualDeclaration.getAnnualDeclarationSubmittedUserCount}`]: countSigned,
    [`POST ${AnnualDeclaration.postAnnualDeclarationFormDetail}`]: sign,
  },
};
