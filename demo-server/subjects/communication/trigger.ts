import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { membersOf } from '#demo-server/subjects/audiences/membership';
import { mailListsOf } from '#demo-server/subjects/communication/mail-lists';
import { templatesOf } from '#demo-server/subjects/communication/templates';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterValue } from '#protocol/communication/records';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';

const pages = [page('communication/triggeraudience', 'Communication', 'Mails to audiences')];

/** The keys that every mail knows. */
function filled(text: MasterValue, { person }: Account): string {
  return String(text ?? '').replaceAll('{{UserName}}', person.full_name);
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
  for (const account of people) {
    const to = account.person.Email;
    if (refused.has(to) && !welcome.has(to)) continue;
    for (const code of Template_Code) {
      const template = templatesOf(tenant).get(code.toLowerCase());
      if (!template) continue;
      const { body: text, subject } = template;
      world.outbox.push({
        kind: 'mail',
        to,
        subject: filled(subject, account),
        body: filled(text, account),
      });
    }
  }
  return 'SUCCESS';
}

export const triggers: Subject = {
  pages,
  administrators: { [`POST ${Communication.TriggerAudience}`]: onPages('edit', pages, trigger) },
};
