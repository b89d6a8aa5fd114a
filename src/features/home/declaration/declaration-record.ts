/*
 * Turns the session into a declaration record that has no signature yet. Texts are read by key,
 * while title and entity are gathered from the list of user masters.
 */
import type { AppSessionObject } from '#core/app-session-object';
import type { AnnualDeclarationModel } from '#protocol/home/declaration';
import { enAppSession } from '#protocol/session-keys';

/** The signing user's data from the session. */
export function readDeclaration(
  session: Pick<AppSessionObject, 'text' | 'list'>,
  today = new Date(),
): AnnualDeclarationModel {
  const said = (key: keyof typeof enAppSession) => session.text(enAppSession[key]);
  // Joins the values under one name by commas without spaces, such as "Lead,Trainer". Empty values
  // and "-" drop out, so the result can be "".
  const masters = (name: string) =>
    session
      .list(enAppSession.UserMasters)
      .filter(({ UserMaster_Name }) => word(UserMaster_Name) === name)
      .flatMap(({ UserMasterData_Name: value }) => (value && value !== '-' ? [value] : []))
      .join();
  const names = [said('FirstName'), said('LastName')];
  // One blank name empties the whole, so that half a name never stands for the person.
  const PersonName = names.every((name) => name.trim()) ? names.join(' ') : '';
  const VendorName = masters('entity');
  // The day is the one in UTC: "2027-01-01" becomes "01-01-2027", with the month first.
  const [year, month, day] = today.toISOString().slice(0, 10).split('-');
  return {
    UserID: Number(said('id')),
    DomainID: Number(said('domainID')),
    PersonName,
    name: PersonName,
    title: masters('designation'),
    VendorName,
    VendorEntityName: VendorName,
    Email: said('Email'),
    Signature: '',
    date: [month, day, year].join('-'),
  };
}

function word(name: string | null | undefined): string {
  return (name ?? '').replace(/\s/g, '').toLowerCase();
}
