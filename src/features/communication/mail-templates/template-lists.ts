/*
 * Starts the requests for the lists that a template form chooses from, and treats them as one. The
 * form may open only when each list is ready, and one failure counts as a failure of the whole.
 */
import { map } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import type { MailTemplateService } from '../mail-template.service';
import { loadSignatures } from '../texts/load-signatures';
import { readStaticKeys } from '../texts/recipients';

/**
 * The lists for the form of a template. It needs all, since a save without one would lose its
 * values.
 */
export function openTemplateLists(page: PageVisit, service: MailTemplateService) {
  const { domainID } = page.visitor;
  const lists = {
    modes: page.load('GetModesList', () => service.GetModes(domainID), []),
    modules: page.load('GetModuleData', () => service.GetModuleData(), []),
    events: page.load('GetEventsList', () => service.GetEvents('', domainID), []),
    categories: page.load('GetCategoryList', () => service.GetCategory(domainID), []),
    keys: page.load('GetTemplateKeyList', () => service.GetTemplateKeys(domainID), []),
    signatures: loadSignatures(page, service),
    recipients: page.load(
      'getStaticToCcBccKeys',
      () => service.GetStaticToCcBccKeys().pipe(map(readStaticKeys)),
      [],
    ),
  };
  // Taken from the object itself, so a list added above is waited for and retried as well. Each
  // entry therefore needs isReady, error and reload.
  const all = Object.values(lists);
  return {
    ...lists,
    isReady: () => all.every((list) => list.isReady()),
    hasFailed: () => all.some((list) => list.error()),
    retry: () => {
      // Only failed lists are loaded again, so those that have arrived are not requested twice.
      for (const list of all) if (list.error()) list.reload();
    },
  };
}

export type TemplateLists = ReturnType<typeof openTemplateLists>;
