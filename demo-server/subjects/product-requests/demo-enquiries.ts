/*
 * Makes the demo enquiries and describes how an enquiry is stored. `demoEnquiries` derives
 * everything from an enquiry's index, so the same accounts and forms give the same enquiries each
 * time. Status, author, product and dates each run through their own cycle, which mixes the
 * combinations. Answers are kept by question code, in the records that `fieldValue` fills with
 * empty texts.
 */
import type { StoredForm } from '#demo-server/subjects/product-requests/forms';
import type { Account } from '#demo-server/world';
import type { FieldValueRecord } from '#protocol/product-requests/forms';
import { workflowRole, type WorkflowRole } from '#protocol/product-requests/roles';

interface Step {
  readonly EnquiryStatus_Id: number;
  readonly Reason?: string;
  readonly ActionBy: string;
  readonly ActionOn: string;
}

export interface Enquiry {
  readonly EnquiryCode: string;
  EnquiryStatus_Id: number;
  IsFlagged: boolean;
  readonly FormCode: string;
  /** The code of the user who began it. Next comes the role that he had then. */
  readonly userCode: string;
  readonly role: WorkflowRole;
  /** Answers by question. */
  readonly values: Map<string, FieldValueRecord>;
  readonly feedbacks: { Feedback: string; CreatedBy: string; CreatedOn: string }[];
  /** All its statuses, the present one last. */
  readonly history: Step[];
}

/** The statuses in which each role works on enquiries. Everybody also sees his own. */
export const statusesOf: Readonly<Record<WorkflowRole, readonly number[]>> = {
  CM: [1, 3, 5, 6, 7, 8],
  PGM: [2, 4, 10, 21, 22, 23, 28, 30],
  XRQ: [9, 11, 12, 13, 14, 19, 20],
  Supplier: [15, 16, 17, 18, 24, 25, 26, 27, 29, 31],
};

const products = ['Soft-close hinge', 'Drawer rail', 'Lift arm', 'Corner fitting', 'Cable duct'];
const feedback = 'Please add the load that it has to carry.';

/** Sixty enquiries over ten statuses. The first is half filled in, every seventh is flagged. */
export function demoEnquiries(
  accounts: readonly Account[],
  forms: readonly StoredForm[],
): Enquiry[] {
  // The first form is the one that all enquiries use, so the order of `forms` matters. Without a
  // form, the codes are empty and the four answers fall together under one empty key.
  const [form] = forms;
  const questions = form?.sections.flatMap(({ fields }) => fields) ?? [];
  // Only people with the role CM or PGM can be authors; all others are left out.
  const authors = accounts.flatMap(({ person }) => {
    const role = workflowRole(person.UserMasters);
    return role === 'CM' || role === 'PGM' ? [{ userCode: person.UserCode, role }] : [];
  });
  const statuses = [1, 2, 3, 5, 8, 9, 11, 13, 15, 28];
  return Array.from({ length: 60 }, (_, i): Enquiry => {
    // Ten statuses over sixty enquiries make six of each.
    const EnquiryStatus_Id = statuses[i % statuses.length] ?? 1;
    const wanted = EnquiryStatus_Id === 2 ? 'PGM' : 'CM';
    // Takes the first account with the wanted role. If there is none, the enquiry belongs to
    // "admin", still with that role.
    const { userCode = 'admin', role = wanted } = authors.find((one) => one.role === wanted) ?? {};
    const product = `${products[i % products.length] ?? ''} ${i + 1}`;
    // Matched to the form's first four questions by position, so those must keep their order:
    // name, purpose, yes or no, and a choice.
    const answers = [product, 'For kitchens with little room.', 'Yes', 'Customers ask for it'];
    // The month runs from 1 to 6, so a single 0 in front is enough. For i = 7, day(0) is
    // 2026-02-10.
    const day = (n: number) => `2026-0${1 + (i % 6)}-${String(10 + n).padStart(2, '0')}`;
    // The history starts with the role's first status, and the filter removes a repeated one. An
    // enquiry of a CM in status 8 has 1 on the 10th and 8 on the 11th, while one in status 1 has a
    // single step.
    return {
      EnquiryCode: `ENQ${2001 + i}`,
      EnquiryStatus_Id,
      IsFlagged: i % 7 === 0,
      FormCode: form?.FormCode ?? '',
      userCode,
      role,
      values: new Map(
        answers.map((EnquiryFieldValue, at) => {
          const FormCreatorFieldCode = questions[at]?.FormCreatorFieldCode ?? '';
          return [FormCreatorFieldCode, fieldValue(FormCreatorFieldCode, { EnquiryFieldValue })];
        }),
      ),
      feedbacks: [8, 13].includes(EnquiryStatus_Id)
        ? [{ Feedback: feedback, CreatedBy: 'Tomas Okafor', CreatedOn: day(5) }]
        : [],
      history: [role === 'CM' ? 1 : 2, EnquiryStatus_Id]
        .filter((status, at, all) => all.indexOf(status) === at)
        .map((status, at) => ({
          EnquiryStatus_Id: status,
          ActionBy: userCode,
          ActionOn: day(at),
          ...(status === 3 && { Reason: 'The customer has found another fitting.' }),
        })),
    };
  });
}

/** The answer to a question, in which everything else is empty. */
export function fieldValue(
  FormCreatorFieldCode: string,
  more: Partial<FieldValueRecord> = {},
): FieldValueRecord {
  // `more` comes last, so its fields replace the empty ones.
  return {
    EnquiryFieldDataCode: '',
    FormCreatorFieldCode,
    EnquiryFieldValue: '',
    EnquiryFieldValue2: '',
    EnquiryJsonData: '',
    ...more,
  };
}
