/*
 * Serves the layouts of mail templates: a short list, the details of one layout, and saving for
 * those with the edit right. Each tenant has a map from layout code to row, seeded with one layout
 * of its own and one global one. A row holds the texts of its languages packed into a single body,
 * which the details unpack again, while saving is left to manage.
 */
import { perTenant } from '#demo-server/memory';
import {
  idOfLanguage,
  inLanguages,
  manage,
  sentRecord,
} from '#demo-server/subjects/communication/templates';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import { packTexts, unpackTexts } from '#protocol/communication/packed-texts';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';

const pages = [page('communication/templatelayouts', 'Templates', 'Layouts')];

/**
 * Only the greeting is filled in here; {{UserName}} has no dollar sign, so it stays in the text as
 * a key.
 */
const html = (greeting: string) => `<!DOCTYPE html>
<html>
<head>
<style>td { padding: 12px; font-family: sans-serif } .head { background: #162b27; color: #fff }</style>
</head>
<body>
<!-- Mail programs show tables most reliably. -->
<table width="600" cellspacing="0">
<tr><td class="head">Training desk</td></tr>
<tr><td><p>${greeting} {{UserName}},</p><p></p></td></tr>
</table>
</body>
</html>`;

export const layoutsOf = perTenant((): Map<string, MasterRow> => {
  const own = inLanguages(html('Dear'), html('Beste'));
  // The language ids stand in the same order as the packed texts, English before Dutch, or each
  // text would end up under the wrong language.
  const shared = {
    language_ID: [idOfLanguage('en'), idOfLanguage('nl')].join(),
    text: packTexts([html('Dear'), html('Beste')]),
  };
  return new Map(
    [own, shared].map(({ language_ID, text: body }) => {
      const templateLayoutCode = crypto.randomUUID();
      // The two seeds are told apart by their language_ID alone, so it must differ between them.
      const isGlobal = language_ID === shared.language_ID;
      const identifier = isGlobal ? 'LETTER_OF_ALL' : 'LETTER';
      const row = { templateLayoutCode, identifier, isGlobal, isActive: true, language_ID, body };
      return [templateLayoutCode, row];
    }),
  );
});

export const layouts: Subject = {
  pages,
  administrators: {
    [`GET ${Communication.GetTemplateLayoutList}`]: ({ tenant }) =>
      [...layoutsOf(tenant).values()].map(({ identifier, isGlobal, templateLayoutCode }) => ({
        templateLayoutCode,
        identifier,
        isGlobal,
      })),
    [`GET ${Communication.GetTemplateLayoutDetails}`]: ({ query, tenant }) => {
      // Lower case, because the seeded keys come from randomUUID, which writes them that way.
      const row = layoutsOf(tenant).get((query.get('code') ?? '').toLowerCase());
      const texts = unpackTexts(String(row?.['language_ID'] ?? ''), String(row?.['body'] ?? ''));
      // Gives one row per language, with the unpacked text in layout and body emptied. The content
      // code joins layout code and language, which keeps the rows distinct.
      return [...texts].map(([language_ID, layout]) => ({
        ...row,
        body: null,
        language_ID,
        layout,
        templateLayoutContentCode: `${String(row?.['templateLayoutCode'])}-${language_ID}`,
      }));
    },
    [`POST ${Communication.ManageTemplateLayout}`]: onPages('edit', pages, (call) =>
      manage(layoutsOf(call.tenant), sentRecord(call, 'TemplateLayoutModel'), 'templateLayoutCode'),
    ),
  },
};
