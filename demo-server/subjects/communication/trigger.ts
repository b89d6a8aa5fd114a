import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { membersOf } from '#demo-server/subjects/audiences/membership';
import { mailListsOf } from '#demo-server/subjects/communication/mail-lists';
import { keysOf, modesOf } from '#demo-server/subjects/communication/masters';
import { signaturesOf } from '#demo-server/subjects/communication/signatures';
import { idOfLanguage, templatesOf } from '#demo-server/subjects/communication/templates';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { unpackTexts } from '#protocol/communication/packed-texts';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';

const pages = [page('communication/triggeraudience', 'Communication', 'Mails to audiences')];

/** In his language; else in English, else in the first language that the text has. */
function textFor({ language = 'en' }: Account, row: MasterRow, name: string): string {
  const texts = unpackTexts(String(row['language_ID'] ?? ''), String(row[name] ?? ''));
  const own = texts.get(idOfLanguage(language)) ?? texts.get(idOfLanguage('en'));
  return own ?? [...texts.values()][0] ?? '';
}

/** The keys that every mail knows, and those whose value never changes. */
function filled(text: string, { language = 'en', person }: Account, tenant: Tenant): string {
  const fixed = [...keysOf(tenant).values()].filter((row) => row['staticKey']);
  return fixed.reduce(
    (left, row) => {
      const values = (row['languageDetails'] ?? []) as unknown as readonly MasterRow[];
      const own = values.find((one) => Number(one['Ref_Language_ID']) === idOfLanguage(language));
      return left.replaceAll(String(row['name']), String(own?.['keyValue'] ?? ''));
    },
    text.replaceAll('{{UserName}}', person.full_name),
  );
}

/** What a template sends to somebody: one text, or one a mode where it was scheduled. */
function textsFor(account: Account, row: MasterRow, tenant: Tenant) {
  const closing = (name: string) => {
    const texts = signaturesOf(tenant).get(String(row[name]))?.texts;
    const own = texts?.get(String(idOfLanguage(account.language ?? 'en')));
    return own?.signatureContent ?? '';
  };
  if (row['remEscblock']) {
    return ['email', 'sms', 'pushNotif']
      .map((mode) => ({
        isMail: mode === 'email',
        subject: textFor(account, row, `${mode}subject`),
        text: textFor(account, row, `${mode}Body`) + closing(`${mode}signature_Identifier`),
      }))
      .filter(({ text }) => text);
  }
  const mode = modesOf(tenant).get(String(row['mode_Code'] ?? '').toLowerCase());
  const text = textFor(account, row, 'body') + closing('signature_Identifier');
  return [
    { isMail: mode?.['contentType'] !== 'PLAIN', subject: textFor(account, row, 'subject'), text },
  ];
}

/** A mail for each member and template, for whoever may get one. */
function trigger({ body, tenant, world }: Call): string {
  const { Audiene_Code, Template_Code } = body as TriggerAudienceRequest;
  const audiences = audiencesOf(tenant).filter(({ code }) =>
    Audiene_Code.includes(code.toUpperCase()),
  );
  const people = new Set(
    audiences.flatMap(({ excluded, included }) => membersOf(tenant, included, excluded)),
  );
  const { refused, welcome } = mailListsOf(tenant);
  const templates = Template_Code.flatMap((code): MasterRow[] => {
    const row = templatesOf(tenant).get(code.toLowerCase());
    return row ? [row] : [];
  });
  for (const account of people) {
    const to = account.person.Email;
    const isWelcome = welcome.has(to) || welcome.has(to.replace(/.*@/, ''));
    if (refused.has(to) && !isWelcome) continue;
    const texts = templates.flatMap((row) => textsFor(account, row, tenant));
    for (const { isMail, subject, text } of texts) {
      world.outbox.push({
        kind: isMail ? 'mail' : 'text',
        to,
        subject: filled(subject, account, tenant),
        body: filled(text, account, tenant),
      });
    }
  }
  return 'SUCCESS';
}

export const triggers: Subject = {
  pages,
  administrators: { [`POST ${Communication.TriggerAudience}`]: onPages('edit', pages, trigger) },
};
