/*
 * Sends chosen templates to the people in chosen audiences when an administrator asks for it.
 * Audiences are resolved to accounts first, then the templates are looked up, and then each
 * account is checked against the tenant's mail lists. The messages themselves are made and put in
 * the outbox by sendTemplate.
 */
import { audiencesOf } from '#demo-server/subjects/audiences/audiences';
import { membersOf } from '#demo-server/subjects/audiences/membership';
import { mailListsOf } from '#demo-server/subjects/communication/mail-lists';
import { sendTemplate } from '#demo-server/subjects/communication/send-template';
import { templatesOf } from '#demo-server/subjects/communication/templates';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import type { TriggerAudienceRequest } from '#protocol/communication/trigger';

const pages = [page('communication/triggeraudience', 'Communication', 'E-mails to audiences')];

/** Sends each template to each member of an audience who may get mails. */
function trigger({ body, tenant, world }: Call): string {
  const { Audiene_Code, Template_Code } = body as TriggerAudienceRequest;
  const audiences = audiencesOf(tenant).filter(({ code }) =>
    Audiene_Code.includes(code.toUpperCase()),
  );
  // One unknown audience stops the request before anything is sent.
  if (audiences.length < Audiene_Code.length) return 'NOTFOUND';
  // The set drops repeated accounts, so somebody who is in two audiences gets each message once.
  const people = new Set(
    audiences.flatMap(({ excluded, included }) => membersOf(tenant, included, excluded)),
  );
  const { refused, welcome } = mailListsOf(tenant);
  // Unlike an unknown audience, an unknown template is skipped and the others are still sent.
  const templates = Template_Code.flatMap((code): MasterRow[] => {
    const row = templatesOf(tenant).get(code.toLowerCase());
    return row ? [row] : [];
  });
  for (const account of people) {
    const to = account.person.Email;
    // An address can be welcome itself or through its domain, the part after the last @. Being
    // welcome outweighs being refused.
    const isWelcome = welcome.has(to) || welcome.has(to.replace(/.*@/, ''));
    if (refused.has(to) && !isWelcome) continue;
    for (const row of templates) sendTemplate(world, tenant, account, row);
  }
  return 'SUCCESS';
}

export const triggers: Subject = {
  pages,
  administrators: { [`POST ${Communication.TriggerAudience}`]: onPages('edit', pages, trigger) },
};
