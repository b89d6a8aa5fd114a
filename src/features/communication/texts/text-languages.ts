import { computed, type Signal } from '@angular/core';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { LanguageRow } from '#protocol/tenant-settings/paths';
import type { TextLanguage } from '../language-texts/language-texts';
import { isParent } from '../masters/global-parent';
import type { MailTemplateService } from '../mail-template.service';

export interface TextLanguages {
  readonly rows: Loaded<LanguageRow[]>;
  /** The languages in the form that `LanguageTexts` needs. */
  readonly tabs: Signal<readonly TextLanguage[]>;
  /** Whether this tenant may edit texts that all tenants share. */
  readonly canBeGlobal: Signal<boolean>;
}

/** The languages in the form that `LanguageTexts` needs. */
export function languageTabs(rows: readonly LanguageRow[]): TextLanguage[] {
  return rows.map((row) => ({
    id: row.Ref_Language_ID,
    name: row.Language_Name,
    code: row.Language_Code,
  }));
}

/**
 * The tenant's languages, or those that all tenants share. They load when it is known which are
 * needed.
 */
export function openLanguages(
  page: PageVisit,
  service: Pick<MailTemplateService, 'GetDomain' | 'GetLanguage'>,
  isGlobal: () => boolean | undefined,
): TextLanguages {
  const { domainID } = page.visitor;
  const domains = page.load('GetDomain', () => service.GetDomain(), []);
  const request = () => {
    const isShared = isGlobal();
    return isShared === undefined ? undefined : service.GetLanguage(isShared ? 0 : domainID);
  };
  const rows = page.load('GetLanguage', request, []);
  return {
    rows,
    tabs: computed(() => languageTabs(rows.value())),
    canBeGlobal: computed(() => isParent(domains.value(), domainID)),
  };
}
