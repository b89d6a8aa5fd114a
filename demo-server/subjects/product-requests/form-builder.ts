/*
 * Lets administrators build the forms that enquiries are filled in with: a form holds sections, a
 * section holds questions, and a question holds options and settings. Handlers find their target
 * by its code in the tenant's store and change it in place, so enquiries show an edit the next
 * time their form is read. Those that change something are registered through `onPages` with the
 * 'edit' right on the builder page. Lookups that go through `found` end in a thrown `Refusal` when
 * nothing matches, so the code after them can rely on the result.
 */
import { exact } from '#demo-server/manners';
import { newCode } from '#demo-server/subjects/product-requests/codes';
import {
  controlTypeRows,
  settingsOf,
  type StoredForm,
  type StoredSection,
} from '#demo-server/subjects/product-requests/forms';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type { StatusReply } from '#protocol/product-requests/enquiries';
import type {
  FormListReply,
  FormReply,
  FormRequest,
  OptionReply,
  OptionRequest,
  QuestionReply,
  QuestionRequest,
  SectionFieldsReply,
  SectionRequest,
  SectionsReply,
  SettingRequest,
} from '#protocol/product-requests/form-builder';
import type { ControlTypeInfo } from '#protocol/product-requests/forms';
import { integration, xrq } from '#protocol/product-requests/paths';

export const builderPage = page('requests/formbuilder', 'Product requests', 'Form builder');
const pages = [builderPage];
const done: StatusReply = { Status: 1 };

/** Refuses the request if what it names doesn't exist. */
function found<Thing>(thing: Thing | undefined): Thing {
  // `find` gives undefined when nothing matches, so that is the only value tested.
  if (thing === undefined) throw new Refusal();
  return thing;
}

/**
 * Returns the stored form itself, not a copy, so what a caller changes in it is kept.
 */
const formIn = (tenant: Tenant, code: string): StoredForm =>
  found(requestsOf(tenant).forms.find(({ FormCode }) => FormCode === code));
/**
 * The array is new but the sections in it are the stored ones. Editing a section through it works;
 * adding or removing must be done on the form's own `sections`.
 */
const sectionsIn = (tenant: Tenant): StoredSection[] =>
  requestsOf(tenant).forms.flatMap(({ sections }) => sections);
const questionsIn = (tenant: Tenant) => sectionsIn(tenant).flatMap(({ fields }) => fields);

/**
 * Leaves out the questions, which `listQuestions` sends, and sorts a copy by sequence.
 */
function listSections({ sections }: StoredForm): SectionsReply {
  return {
    objFormSectionList: sections
      .toSorted((one, other) => one.Sequence - other.Sequence)
      .map(({ fields: _, ...section }) => section),
  };
}

/**
 * Creates or updates, depending on whether the request has a form code.
 */
function saveForm({ body, tenant }: Call): FormReply {
  const { objFormCreator: sent } = body as FormRequest;
  const { FormDescription, FormName, Ref_Domain_ID } = sent;
  if (sent.FormCode) {
    const form = formIn(tenant, sent.FormCode);
    // Only name and description can change. The code has to stay, since workflow mappings and
    // enquiries refer to the form by it.
    Object.assign(form, { FormName, FormDescription });
    const { FormCode, FormIdentifier } = form;
    return { objFormCreator: { FormCode, FormIdentifier, FormName, FormDescription } };
  }
  const form: StoredForm = {
    FormCode: newCode('FRM'),
    FormIdentifier: newCode('FORM_'),
    FormName,
    FormDescription,
    IsActive: true,
    sections: [],
  };
  requestsOf(tenant).forms.push(form);
  const { FormCode, FormIdentifier } = form;
  // A stored form has no domain, so this field is sent back from the request.
  return { objFormCreator: { FormCode, FormIdentifier, FormName, FormDescription, Ref_Domain_ID } };
}

function saveSection({ body, tenant }: Call): SectionsReply {
  const { objFormSection: sent } = body as SectionRequest;
  // The defaults also apply to an update: if the request leaves out the sequence, 0 is stored.
  // Callers therefore have to send both name and sequence each time.
  const { FormCode = '', FormSectionCode, FormSectionName = '', Sequence = 0 } = sent;
  const form = formIn(tenant, FormCode);
  if (FormSectionCode) {
    // Searched within the named form only, so the code of another form's section is refused.
    const section = found(form.sections.find((one) => one.FormSectionCode === FormSectionCode));
    Object.assign(section, { FormSectionName, Sequence });
  } else {
    form.sections.push({
      FormSectionCode: newCode('SEC'),
      FormCode,
      FormSectionName,
      Sequence,
      Ref_Domain_ID: tenant.domainID,
      fields: [],
    });
  }
  // The whole sorted list is returned, because a changed sequence can move the section among the
  // others.
  return listSections(form);
}

function deleteSection({ body, tenant }: Call): StatusReply {
  const { FormCode = '', FormSectionCode } = (body as SectionRequest).objFormSection;
  const { sections } = formIn(tenant, FormCode);
  const at = sections.findIndex((one) => one.FormSectionCode === FormSectionCode);
  // Needed before `splice`, which would take -1 as the last position and remove the wrong section.
  if (at < 0) throw new Refusal();
  // The section's questions go with it. The other sections keep their sequence numbers, so gaps
  // can remain; sorting only compares the numbers.
  sections.splice(at, 1);
  return done;
}

function listForms({ tenant }: Call): FormListReply {
  return {
    objFormWithSectionInfo: requestsOf(tenant).forms.map((form) => ({
      FormCode: form.FormCode,
      FormName: form.FormName,
      objFormSection: listSections(form).objFormSectionList ?? [],
    })),
  };
}

/** The questions of a section, or of a whole form. */
function listQuestions({ body, tenant }: Call): SectionFieldsReply {
  const { FormCode, FormSectionCode } = (body as SectionRequest).objFormSection;
  // One matching code is enough. A section code alone gives that section, while a form code gives
  // all sections of the form, even if a section code is sent along. Sections keep their stored
  // order and only their questions are sorted. Codes that match nothing give an empty list, not a
  // refusal.
  const sections = sectionsIn(tenant).filter(
    (one) => one.FormSectionCode === FormSectionCode || one.FormCode === FormCode,
  );
  return {
    objFormSectionFieldList: sections.map((one) => ({
      FormCode: one.FormCode,
      FormSectionCode: one.FormSectionCode,
      FormSectionName: one.FormSectionName,
      Fields: one.fields
        .toSorted((field, other) => field.Sequence - other.Sequence)
        // `exact`, since "No" may be an option.
        .map((field) => ({ ...field, OptionList: field.OptionList.map(exact) })),
    })),
  };
}

function addQuestion({ body, tenant }: Call): QuestionReply {
  const { objFormCreatorFieldInfo: sent } = body as QuestionRequest;
  const { ControlTypeCode, FormCreatorFieldName, FormCreatorFieldType = '' } = sent;
  const { FormSectionCode, PageBreakIndex, Sequence } = sent;
  // The section code is enough to find the section among all forms. This lookup and the next come
  // before the first change, so a refusal leaves the store as it was.
  const section = found(sectionsIn(tenant).find((one) => one.FormSectionCode === FormSectionCode));
  const fieldControlTypeInfo: ControlTypeInfo = found(
    controlTypeRows.find((one) => one.ControlTypeCode === ControlTypeCode),
  );
  const FormCreatorFieldCode = newCode('FLD');
  // The settings follow from the name of the control type in the table, not from the field type in
  // the request. The question's code must exist by now, since each setting carries it.
  const Settings = settingsOf(fieldControlTypeInfo.ControlTypeName, FormCreatorFieldCode);
  section.fields.push({
    FormCreatorFieldCode,
    FormSectionCode,
    FormCreatorFieldName,
    FormCreatorFieldType,
    fieldControlTypeInfo,
    PageBreakIndex,
    Sequence,
    Settings,
    OptionList: [],
  });
  // The settings are returned with their new codes, which `saveSetting` needs to find them again.
  return { objFormCreatorFieldInfo: { ...sent, FormCreatorFieldCode }, Settings };
}

function saveQuestion({ body, tenant }: Call): StatusReply {
  const { objFormCreatorFieldInfo: sent } = body as QuestionRequest;
  const { FormCreatorFieldName, PageBreakIndex, Sequence } = sent;
  const question = questionsIn(tenant).find(
    (one) => one.FormCreatorFieldCode === sent.FormCreatorFieldCode,
  );
  // Type, options and settings of the question stay as they are; options and settings have their
  // own requests.
  Object.assign(found(question), { FormCreatorFieldName, PageBreakIndex, Sequence });
  return done;
}

function deleteQuestion({ body, tenant }: Call): StatusReply {
  const { FormCreatorFieldCode } = (body as SettingRequest).objFormFieldSettingConfigInfo;
  // Goes through the sections instead of using `questionsIn`, because the question has to be
  // removed from the array of the section that owns it. A splice on the flattened copy would
  // change nothing in the store.
  for (const { fields } of sectionsIn(tenant)) {
    const at = fields.findIndex((one) => one.FormCreatorFieldCode === FormCreatorFieldCode);
    if (at < 0) continue;
    fields.splice(at, 1);
    return done;
  }
  // Reached only when no section has the question.
  throw new Refusal();
}

function saveOption({ body, tenant }: Call): OptionReply {
  const { Option: sent } = body as OptionRequest;
  const question = found(
    questionsIn(tenant).find((one) => one.FormCreatorFieldCode === sent.FormCreatorFieldCode),
  );
  // The paths for adding and for updating both lead here, and the option's code decides which it
  // is, not the path.
  const isNew = !sent.FieldDefaultValueCode;
  const Option = isNew ? { ...sent, FieldDefaultValueCode: newCode('OPT') } : sent;
  const others = question.OptionList;
  // A new option goes to the end, while an updated one keeps its position. The sent option
  // replaces the stored one as a whole, so fields missing from the request are lost.
  question.OptionList = isNew
    ? [...others, Option]
    : others.map((one) =>
        one.FieldDefaultValueCode === Option.FieldDefaultValueCode ? Option : one,
      );
  return { Option: exact(Option) };
}

function deleteOption({ query, tenant }: Call): StatusReply {
  const code = query.get('FieldDefaultValueCode');
  const has = ({ FieldDefaultValueCode }: { FieldDefaultValueCode: string }) =>
    FieldDefaultValueCode === code;
  // The request names only the option, so its question is found by looking through the options of
  // all forms.
  const question = found(questionsIn(tenant).find(({ OptionList }) => OptionList.some(has)));
  question.OptionList = question.OptionList.filter((one) => !has(one));
  return done;
}

function saveSetting({ body, tenant }: Call): StatusReply {
  const { objFormFieldSettingConfigInfo: sent } = body as SettingRequest;
  const has = ({ FieldSettingConfigCode: code }: { FieldSettingConfigCode: string }) =>
    code === sent.FieldSettingConfigCode;
  const question = found(questionsIn(tenant).find(({ Settings }) => Settings.some(has)));
  // The sent setting replaces the stored one completely and keeps its position in the list.
  question.Settings = question.Settings.map((one) => (has(one) ? sent : one));
  return done;
}

/**
 * The same fixed list for all tenants; no handler here changes it.
 */
const integrations = [
  { IntegrationCode: 'INT1', IntegrationName: 'Parts catalogue' },
  { IntegrationCode: 'INT2', IntegrationName: 'Supplier register' },
];

export const formBuilder: Subject = {
  pages,
  administrators: {
    [`POST ${xrq.controlTypes}`]: () => ({ objFieldControlTypeInfoList: controlTypeRows }),
    [`POST ${xrq.FormNameWithSectionList}`]: listForms,
    [`POST ${xrq.formSectionDetailsList}`]: onPages('view', pages, listQuestions),
    [`POST ${xrq.addFormName}`]: onPages('edit', pages, saveForm),
    [`POST ${xrq.addSectionName}`]: onPages('edit', pages, saveSection),
    [`POST ${xrq.deleteSectionName}`]: onPages('edit', pages, deleteSection),
    [`POST ${xrq.addControl}`]: onPages('edit', pages, addQuestion),
    [`POST ${xrq.updateControl}`]: onPages('edit', pages, saveQuestion),
    [`POST ${xrq.deleteQuestion}`]: onPages('edit', pages, deleteQuestion),
    [`POST ${xrq.addOptions}`]: onPages('edit', pages, saveOption),
    [`POST ${xrq.updateOptions}`]: onPages('edit', pages, saveOption),
    [`GET ${xrq.deleteOption}`]: onPages('edit', pages, deleteOption),
    [`POST ${xrq.updateSettings}`]: onPages('edit', pages, saveSetting),
    [`GET ${integration.getIntegrationList}`]: () => integrations,
    // An unknown code is answered with null, not with a refusal.
    [`GET ${integration.getintegrationdetail}`]: ({ query }) =>
      integrations.find((one) => one.IntegrationCode === query.get('IntegrationCode')) ?? null,
  },
};
