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
  /** Whether a chosen signature was deleted, as far as the latest list tells. */
  const isGone = (id: string) =>
    !rows.value().some((row) => String(row['identifier']) === id && !isOn(row['isDeleted']));
  return {
    ...rows,
    isGone,
    /**
     * Loads them anew, and gives those of the chosen ones that a colleague has deleted: mails would
     * go out without them, and nobody would be told. A list that can't be loaded keeps nobody from
     * saving.
     */
    findGone: async (chosen: readonly string[]): Promise<readonly string[]> => {
      if (!chosen.length) return [];
      const renew = async () => rows.set((await ask(request())) ?? []);
      await page.run('GetSignatures', () => renew().catch(() => undefined));
      return chosen.filter(isGone);
    },
  };
}
