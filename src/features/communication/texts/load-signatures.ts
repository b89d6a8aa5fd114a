import { ask } from '#core/asked-for';
import type { PageVisit } from '#core/open-page';
import { isOn } from '#protocol/is-on';
import type { MailTemplateService } from '../mail-template.service';

/** The signatures that mails can have. */
export function loadSignatures(
  page: PageVisit,
  service: Pick<MailTemplateService, 'GetSignatures'>,
) {
  const request = () => service.GetSignatures(page.visitor.domainID);
  const rows = page.load('GetSignatures', request, []);
  return {
    ...rows,
    /** Whether a chosen signature was deleted, as far as the latest list tells. */
    isGone: (id: string) =>
      !rows.value().some((row) => String(row['identifier']) === id && !isOn(row['isDeleted'])),
    /**
     * Loads the list anew before a save. A colleague may have deleted a chosen signature: mails would
     * go out without it, and nobody would be told. If the list can't be loaded, the old one stays, so
     * that this keeps nobody from saving.
     */
    renew: async (): Promise<void> => {
      const load = async () => rows.set((await ask(request())) ?? []);
      await page.run('GetSignatures', () => load().catch(() => undefined));
    },
  };
}
