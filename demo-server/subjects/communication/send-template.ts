import { eventsOf, keysOf, modesOf } from '#demo-server/subjects/communication/masters';
import { signaturesOf } from '#demo-server/subjects/communication/signatures';
import { idOfLanguage, templatesOf } from '#demo-server/subjects/communication/templates';
import type { Account, Tenant, World } from '#demo-server/world';
import { unpackTexts } from '#protocol/communication/packed-texts';
import type { MasterRow } from '#protocol/communication/records';

/** A template's text in the user's language; else in English, else in its first language. */
function textFor({ language = 'en' }: Account, row: MasterRow, name: string): string {
  const texts = unpackTexts(String(row['language_ID'] ?? ''), String(row[name] ?? ''));
  const own = texts.get(idOfLanguage(language)) ?? texts.get(idOfLanguage('en'));
  return own ?? [...texts.values()][0] ?? '';
}

/** Fills in the keys that all mails have, and those with a fixed value. */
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

/**
 * The messages of a template for a user: one, or one for each way of sending if it was scheduled.
 */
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

/** Sends a template's messages to a user. */
export function sendTemplate(world: World, tenant: Tenant, account: Account, row: MasterRow): void {
  for (const { isMail, subject, text } of textsFor(account, row, tenant)) {
    world.outbox.push({
      kind: isMail ? 'mail' : 'text',
      to: account.person.Email,
      subject: filled(subject, account, tenant),
      body: filled(text, account, tenant),
    });
  }
}

/** Sends the active templates of an event. Returns whether there are any. */
export function sendOn(event: string, world: World, tenant: Tenant, account: Account): boolean {
  const [code = ''] =
    [...eventsOf(tenant)].find(([, row]) => row['identifier'] === event && row['isActive']) ?? [];
  const templates = [...templatesOf(tenant).values()].filter((row) =>
    String(row['event_Codes']).toLowerCase().split(',').includes(code.toLowerCase()),
  );
  const active = code ? templates.filter((row) => row['isActive']) : [];
  for (const row of active) sendTemplate(world, tenant, account, row);
  return active.length > 0;
}
