import type { XrqRequestEnvelope } from '#protocol/product-requests/administration';
import type {
  ControlTypeInfo,
  FieldOption,
  FieldSetting,
  FormFieldRecord,
  FormSectionRecord,
} from '#protocol/product-requests/forms';

/** A form as it is saved. A new one has no code. */
export interface FormRecord {
  readonly FormCode: string;
  readonly FormIdentifier: string;
  readonly FormName: string;
  readonly FormDescription: string;
  readonly Ref_Domain_ID: string;
}

export interface FormRequest extends XrqRequestEnvelope {
  readonly objFormCreator: FormRecord;
}

export interface FormReply {
  readonly objFormCreator?: Partial<FormRecord>;
}

export interface SectionRequest extends XrqRequestEnvelope {
  readonly objFormSection: Partial<FormSectionRecord>;
}

/** All sections of the form. */
export interface SectionsReply {
  readonly objFormSectionList?: readonly Partial<FormSectionRecord>[];
}

export interface ControlTypesRequest {
  readonly UserId: number;
  readonly UserCode: '';
  readonly UserType_Id: 0;
  readonly EnquiryStatus_Id: 0;
  readonly EnquiryCode: '';
  readonly IsFlagged: true;
  readonly Ref_Domain_ID: number;
}

export interface ControlTypesReply {
  readonly objFieldControlTypeInfoList?: readonly Partial<ControlTypeInfo>[];
}

/** The request for all forms, which the workflows' administration sends. */
export interface FormListRequest {
  readonly UserType_Id: 1;
  readonly UserId: string;
  readonly UserCode: string;
  readonly Ref_Domain_ID: string;
  readonly EnquiryStatus_Id: 0;
  readonly EnquiryCode: null;
}

export interface FormWithSections {
  readonly FormCode: string;
  readonly FormName?: string;
  readonly objFormSection?: readonly Partial<FormSectionRecord>[];
}

export interface FormListReply {
  readonly objFormWithSectionInfo?: readonly FormWithSections[];
}

/** Asks for the questions in a section of a form. */
export interface SectionFields {
  readonly FormCode: string;
  readonly FormSectionCode: string;
  readonly FormSectionName?: string;
  readonly Fields?: readonly Partial<FormFieldRecord>[];
}

export interface SectionFieldsReply {
  readonly objFormSectionFieldList?: readonly SectionFields[];
}

/** A question as it is saved. Its last two fields are sent only for a new one. */
export interface QuestionRecord {
  readonly FormCreatorFieldCode: string;
  readonly FormSectionCode: string;
  readonly ControlTypeCode: string;
  readonly FormCreatorFieldName: string;
  readonly Description: string;
  readonly PageBreakIndex: number;
  readonly Sequence: number;
  readonly FormCreatorFieldType?: string;
  readonly FormCreatorFieldKey?: '';
}

export interface QuestionRequest extends XrqRequestEnvelope {
  readonly objFormCreatorFieldInfo: QuestionRecord;
}

export interface QuestionReply {
  readonly objFormCreatorFieldInfo?: Partial<QuestionRecord>;
  readonly Settings?: readonly Partial<FieldSetting>[];
}

export interface OptionRequest extends XrqRequestEnvelope {
  readonly Option: FieldOption;
}

export interface OptionReply {
  readonly Option?: Partial<FieldOption>;
}

export interface SettingRequest extends XrqRequestEnvelope {
  readonly objFormFieldSettingConfigInfo: FieldSetting;
}

/** An external system that a form can use. */
export interface IntegrationRow {
  readonly IntegrationCode: string;
  readonly IntegrationName?: string;
}
