import type { ReplyTable } from '#core/reply-table';
import type { Say } from '#core/say';
import type { Visitor } from '#core/visitor';
import type { MailTemplateRecord } from '#protocol/communication/templates';

/** The record of a new template. */
export function blankTemplate({ domainID, id }: Visitor): MailTemplateRecord {
  return {
    refDomainID: domainID,
    refUserID: id,
    domainName: '',
    templateCode: '',
    signatureCode: '',
    signatureName: '',
    languageName: '',
    extras: '',
    createdBy: '',
    CreatedDateTime: '',
    modifiedBy: '',
    modifiedDateTime: '',
    isActive: true,
    isDeleted: false,
    module_Codes: '',
    event_Codes: '',
    category_Codes: '',
    template_Keys_Codes: '',
    mode_Code: '',
    identifier: '',
    to: '',
    cc: '',
    bcc: '',
    signature_Identifier: '',
    subject: '',
    static_Attachment: '',
    language_ID: '',
    body: '',
    active_Flag: true,
    isGlobal: false,
    isMajorChange: false,
    isAttachmentAvailable: false,
    flag: 'INSERT',
  };
}

/** The record of a new layout. It lacks the member that says whether a change is major. */
export function blankLayout(visitor: Visitor): Omit<MailTemplateRecord, 'isMajorChange'> {
  const { isMajorChange: _, ...layout } = blankTemplate(visitor);
  return layout;
}

/** The meaning of replies for a template. `content` is the text key for what it is. */
export function templateReplies(say: Say, content: string): ReplyTable {
  const texts = (key: string, contentType = content) => say(key, { contentType: say(contentType) });
  const stays = 5000;
  return {
    INSERTED: { type: 'success', text: texts('CONTENTADDEDSUCCESS'), keep: true, stays },
    UPDATED: { type: 'success', text: texts('CONTENTUPDATEDSUCCESS'), keep: true, stays },
    DELETED: { type: 'success', text: texts('CONTENTDELETEDSUCCESS'), keep: true, stays },
    IDENTIFIEREXISTS: { type: 'error', text: texts('CONTENTALREADYEXISTS', 'IDENTIFIER'), stays },
  };
}
