/*
 * Stores a tenant's mail signatures and lets administrators list, save and delete them. A
 * signature is one entry under its identifier, with a shared row and a map of texts by language
 * number. A save brings one language at a time, so it first finds the entry, moves it if it was
 * renamed, and then sets that one text. Mails look up their closing text in the same map.
 */
import { perTenant } from '#demo-server/memory';
import { keysOf } from '#demo-server/subjects/communication/masters';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import { Communication } from '#protocol/communication/paths';
import type { MasterRow } from '#protocol/communication/records';
import { languages } from '#protocol/languages';

const pages = [page('communication/signatures', 'Templates', 'Signatures')];

/**
 * The text for one language. Its signatureCode is created here and has to come back with a later
 * save, which is recognised by it.
 */
interface Text {
  readonly refLanguageID: string;
  readonly signatureContent: string;
  readonly signatureCode: string;
}

/** The signatures by identifier, each with a text for every language. */
export const signaturesOf = perTenant(
  (tenant): Map<string, { readonly row: MasterRow; readonly texts: Map<string, Text> }> => {
    const { domainID: refDomainID } = tenant;
    const identifier = 'TRAINING_DESK';
    const templateKeyCodes = [...keysOf(tenant).keys()].at(-1) ?? '';
    const names = { identifier, name: 'Training desk', description: 'For all mails' };
    // Languages are numbered from 1 in the order of their keys, the same numbers that idOfLanguage
    // gives when a mail looks for its closing text.
    const texts = Object.keys(languages).map((_, i): [string, Text] => {
      const refLanguageID = String(i + 1);
      const signatureContent = '<p>Your training desk</p>';
      return [
        refLanguageID,
        { refLanguageID, signatureContent, signatureCode: crypto.randomUUID() },
      ];
    });
    return new Map([
      [
        identifier,
        {
          row: { ...names, templateKeyCodes, isActive: true, isDeleted: false, refDomainID },
          texts: new Map(texts),
        },
      ],
    ]);
  },
);

/** Saves a signature. Each language comes in a request of its own. */
function save({ body, tenant }: Call) {
  const { refLanguageID, signature, signatureCode, ...sent } = body as MasterRow;
  const identifier = String(sent['identifier']);
  const language = String(refLanguageID);
  const all = signaturesOf(tenant);
  // The code identifies a signature, even if its name was changed.
  const isIt = ({ texts }: { readonly texts: ReadonlyMap<string, Text> }) =>
    [...texts.values()].some((one) => one.signatureCode === signatureCode);
  // If no signature has the code, name falls back to the identifier that was sent and renamed
  // stays undefined.
  const [name = identifier, renamed] = [...all].find(([, one]) => isIt(one)) ?? [];
  // Moving the whole entry keeps the texts of the other languages, which are not in this request.
  // If the new identifier is in use already, nothing is moved.
  if (renamed && !all.has(identifier)) {
    all.delete(name);
    all.set(identifier, renamed);
  }
  const known = all.get(identifier);
  // A signature that becomes global, or is no longer, begins with new texts.
  const isOther = Boolean(known?.row['isGlobal']) !== Boolean(sent['isGlobal']);
  // Happens for the first language that is saved. That save also stores the new isGlobal, so the
  // requests for the other languages see no difference and don't clear the texts again.
  if (isOther && sent['modifyFlag']) known?.texts.clear();
  const own = known?.texts.get(language);
  // A text in this language with a different code belongs to another signature, so the save is
  // turned down before it can overwrite it.
  if (own && own.signatureCode !== signatureCode) return { message: 'SIGNATURE IDENTIFIER EXIST' };
  const texts = known?.texts ?? new Map<string, Text>();
  texts.set(language, {
    refLanguageID: language,
    signatureContent: String(signature),
    signatureCode: own?.signatureCode ?? crypto.randomUUID(),
  });
  const refDomainID = sent['isGlobal'] ? null : tenant.domainID;
  // The row is replaced as a whole by what was sent, while the texts of the other languages are
  // carried over.
  all.set(identifier, { row: { ...sent, refDomainID }, texts });
  return { message: own ? 'UPDATED' : 'INSERTED' };
}

export const signatures: Subject = {
  pages,
  administrators: {
    [`GET ${Communication.GetAllSignatures}`]: ({ tenant }) =>
      [...signaturesOf(tenant).values()].map(({ row, texts }) => ({
        ...row,
        languageDetails: [...texts.values()],
      })),
    [`POST ${Communication.CreateUpdateSignatures}`]: onPages('edit', pages, save),
    [`POST ${Communication.DeleteSignatures}`]: onPages('delete', pages, ({ body, tenant }) => {
      const names = String((body as MasterRow)['identifier']).split(',');
      return names.every((name) => signaturesOf(tenant).delete(name)) ? 'deleted' : 'NOTFOUND';
    }),
  },
};
