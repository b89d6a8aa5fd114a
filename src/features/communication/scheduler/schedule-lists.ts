/*
 * Loads the five lists behind the schedule form and turns them into computed signals in the shape
 * that the form needs. The loads run on their own, and their states are joined into one `isReady`,
 * one `hasFailed` and one `retry`. It must be called where injection is possible, since it asks
 * for `TranslateService`.
 */
import { computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { isOn } from '#protocol/is-on';
import { partsOf } from '../mail-templates/template-values';
import type { TextLanguage } from '../language-texts/language-texts';
import { loadSignatures } from '../texts/load-signatures';
import { offeredMasters } from '../texts/offered-masters';
import { readStaticKeys } from '../texts/recipients';
import { languageTabs } from '../texts/text-languages';
import type { MiniSchedulerService } from './mini-scheduler.service';
import { modeNames, type OfferedMode, scheduleModes } from './schedule-block';

/** The lists for the form of a schedule. */
export function openScheduleLists(page: PageVisit, service: MiniSchedulerService) {
  const { domainID } = page.visitor;
  const keys = page.load('GetTemplateKeyList', () => service.GetTemplateKeys(domainID), []);
  const words = page.load(
    'getStaticToCcBccKeys',
    () => service.GetStaticToCcBccKeys().pipe(map(readStaticKeys)),
    [],
  );
  const modes = page.load('GetModesList', () => service.GetModes(domainID), []);
  const signatures = loadSignatures(page, service);
  const languages = page.load('getLanguage', () => service.GetLanguage(domainID), []);
  const all = [languages, modes, keys, signatures, words];
  // Read once, so a later change of the page's language doesn't reorder the list.
  const ownLanguage = inject(TranslateService).getCurrentLang();
  return {
    /** The page's language stands first, since it is the only one if there are no others. */
    languages: computed(() => {
      // As numbers, the page's language counts 1 and others 0, so it sorts to the front while the
      // rest keep their order: with B as the page's language, A, B, C becomes B, A, C.
      const isOwn = ({ code }: TextLanguage) => Number(code === ownLanguage);
      return languageTabs(languages.value()).sort((one, other) => isOwn(other) - isOwn(one));
    }),
    modes: computed(() => {
      const offered = offeredMasters(modes.value(), 'modeCode');
      // The order is that of `scheduleModes`, whatever order the rows have. A mode without a row
      // of its name is left out; case and outer spaces don't matter, so ' Sms ' is found as SMS.
      return scheduleModes.flatMap((mode): OfferedMode[] => {
        const own = offered.find(({ text }) => text.trim().toUpperCase() === modeNames[mode]);
        return own ? [{ mode, code: own.id, ...partsOf(own.row) }] : [];
      });
    }),
    keys: computed(() => offeredMasters(keys.value(), 'templateKeyCode')),
    signatures: computed(() =>
      signatures
        .value()
        .filter((row) => isOn(row['isActive']) && !isOn(row['isDeleted']))
        .map((row) => ({ id: String(row['identifier']), text: String(row['identifier']) })),
    ),
    isSignatureGone: signatures.isGone,
    renewSignatures: signatures.renew,
    words: words.value,
    isReady: computed(() => all.every((list) => list.isReady())),
    hasFailed: computed(() => all.some((list) => list.error())),
    // Lists that have loaded keep their rows.
    retry: () => {
      for (const list of all) if (list.error()) list.reload();
    },
  };
}

export type ScheduleLists = ReturnType<typeof openScheduleLists>;
