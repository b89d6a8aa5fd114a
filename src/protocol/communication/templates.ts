/**
 * A mail template, in requests and replies. Codes are joined by ",", and texts of all languages are
 * packed into one.
 */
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

/** A template without event category and recipients. */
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

/** A template without event category and recipients, as the server's replies have it. */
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

/** The filters for templates. Unused ones are left out. */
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

/** A recipient who is named by a word, such as the user himself. */
export interface StaticRecipientKey {
  readonly Value: string;
}

/** The layout with which new texts begin, in one language. */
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
