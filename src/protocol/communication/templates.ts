/** A mail template as it is sent, and as it comes back. Codes are joined by ",", texts are packed. */
export interface MailTemplateRecord {
  readonly refDomainID: number;
  readonly refUserID: number;
  readonly domainName: string;
  readonly templateCode: string;
  readonly signatureCode: string;
  readonly signatureName: string;
  readonly languageName: string;
  readonly extras: string;
  readonly createdBy: string;
  readonly CreatedDateTime: string;
  readonly modifiedBy: string;
  readonly modifiedDateTime: string;
  readonly isActive: boolean;
  readonly isDeleted: boolean;
  readonly module_Codes: string;
  readonly event_Codes: string;
  readonly category_Codes: string;
  readonly template_Keys_Codes: string;
  readonly mode_Code: string;
  readonly identifier: string;
  readonly to: string;
  readonly cc: string;
  readonly bcc: string;
  readonly signature_Identifier: string;
  readonly subject: string;
  readonly static_Attachment: string;
  readonly language_ID: string;
  readonly body: string;
  readonly active_Flag: boolean;
  readonly isGlobal: boolean;
  readonly isMajorChange: boolean;
  readonly isAttachmentAvailable: boolean;
  readonly flag: 'INSERT' | 'UPDATE' | 'DELETE';
}

/** A template that no event category or recipient belongs to. */
export interface CustomTemplateRecord {
  readonly customTemplateCode: string;
  readonly custom_Template_Keys_Codes: string;
  readonly refDomainID: number;
  readonly refUserID: number;
  readonly language_ID: string;
  readonly extras: string;
  readonly isActive: boolean;
  readonly module_Codes: string;
  readonly event_Codes: string;
  readonly mode_Code: string;
  readonly identifier: string;
  readonly signature_Identifier: string;
  readonly subject: string;
  readonly static_Attachment: string;
  readonly body: string;
  readonly isSaved: boolean;
  readonly isGlobal: boolean;
  readonly isAttachmentAvailable: boolean;
  readonly flag: 'INSERT' | 'UPDATE' | 'DELETE';
}

/** The same as the server tells it. */
export interface CustomTemplateDetails {
  readonly customTemplate_Code: string;
  readonly event_Codes: string;
  readonly key_Codes: string;
  readonly communicationMode_Code: string;
  readonly identifier: string;
  readonly signature_Identifier: string;
  readonly subject: string;
  readonly staticAttachement: string;
  readonly ref_Language_Id: string;
  readonly body: string;
  readonly isActive: boolean;
  readonly isGlobal: boolean;
  readonly isAttachmentAvailable: boolean;
  readonly isDeleted: boolean;
  readonly ref_Domain_ID: number;
}

/** By what templates are looked for; only what is in use goes along. */
export interface TemplateFilter {
  readonly refDomainID: number;
  readonly isCompulsory: boolean;
  readonly mode_Code?: string;
  readonly module_Codes?: string;
  /** Names of keys, each between "%". */
  readonly templateKeys?: string;
  readonly searchInBody?: string;
  readonly versions?: string;
}

/** Somebody whom mails can go to by a word, such as the user himself. */
export interface StaticRecipientKey {
  readonly Value: string;
}

/** What new texts can begin with, in one language. */
export interface LayoutDetailRow extends Partial<Omit<MailTemplateRecord, 'language_ID' | 'flag'>> {
  readonly templateLayoutCode: string;
  readonly templateLayoutContentCode: string;
  readonly language_ID: string | number;
  readonly layout?: string;
}

export interface TemplateLayoutRecord extends Omit<MailTemplateRecord, 'isMajorChange'> {
  readonly templateLayoutCode: string;
  readonly TemplateIdentifier: string;
}
