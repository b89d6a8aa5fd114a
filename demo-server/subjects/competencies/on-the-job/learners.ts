/*
 * Shows learners their assigned forms and stores what they choose and submit. Each request passes
 * through ownForms, which limits it to the caller's own assignments. The forms it returns are the
 * stored objects, so keepStatus can change them directly and the counts follow on the next
 * request.
 */
import {
  assignedJobFormsOf,
  type AssignedJobForm,
  jobFormStatus,
} from '#demo-server/subjects/competencies/on-the-job/assignments';
import { type Call, Refusal } from '#demo-server/world';
import type {
  AssignedFormRow,
  AssignedTaskGroup,
  CountRow,
  TaskChoice,
  TaskGroupSubmission,
} from '#protocol/competencies/on-the-job';

/** The forms of the caller. Refuses requests for another user's. */
function ownForms({ account, tenant }: Call, userID: unknown): AssignedJobForm[] {
  // Compared as texts, since the id from a query is a text while the account holds a number.
  if (String(account?.person.id) !== String(userID)) throw new Refusal();
  return assignedJobFormsOf(tenant).filter((form) => form.userID === account?.person.id);
}

/**
 * A request without Ref_User_ID is refused for a signed-in user, as the missing value doesn't
 * equal the user's id.
 */
const asked = (call: Call) => ownForms(call, call.query.get('Ref_User_ID'));

export const formRows = (call: Call): AssignedFormRow[] =>
  asked(call).map((form) => ({
    UFA_Code: form.code,
    FormName: form.name,
    Status: jobFormStatus(form),
  }));

/** Numbers as texts, as the service writes them here. */
const textsOf = (counts: Readonly<Record<string, number>>): CountRow[] => [
  Object.fromEntries(Object.entries(counts).map(([name, count]) => [name, String(count)])),
];

/**
 * Counts the tasks in groups without a rating. In the demo data these are two crane groups with 3
 * and 2 tasks, one of them with a chosen option: Total 5, Open 4, To submit 1.
 */
export function pendingTasks(call: Call): CountRow[] {
  const groups = asked(call).flatMap((form) => form.groups.filter(({ rating }) => !rating));
  if (!groups.length) return [];
  const tasks = groups.flatMap((group) => group.tasks);
  const open = tasks.filter(({ chosen }) => !chosen).length;
  return textsOf({ Total: tasks.length, Open: open, 'To submit': tasks.length - open });
}

/**
 * "Pending" covers forms in progress as well as those not started.
 */
export function completedForms(call: Call): CountRow[] {
  const forms = asked(call);
  if (!forms.length) return [];
  const done = forms.filter((form) => jobFormStatus(form) === 'Completed').length;
  return textsOf({ Completed: done, Pending: forms.length - done });
}

export function taskGroups(call: Call): AssignedTaskGroup[] {
  // Passes the caller's own id, so the check in ownForms holds, and the code is looked up among
  // the caller's forms only. Another person's code gives an empty list.
  const own = ownForms(call, call.account?.person.id);
  const form = own.find(({ code }) => code === call.query.get('UFA_Code'));
  return (form?.groups ?? []).map((group) => ({
    UTGA_Code: group.code,
    TaskGroupName: group.name,
    Objectives: group.objectives,
    DateOfAssignment: group.date,
    Rating: group.rating,
    Comment: group.comment,
    lstTasks: group.tasks.map((task) => ({
      UTS_Code: task.code,
      TaskName: task.name,
      Owner: task.owner,
      lstOpions: task.options.map((TaskOption, i) => ({
        TaskOptionCode: i + 1,
        TaskOption,
        Selected: task.chosen === i + 1 ? 1 : 0,
      })),
    })),
  }));
}

/**
 * Handles two kinds of requests: a submission rates a whole group, anything else chooses an option
 * for one task.
 */
export function keepStatus(call: Call): string {
  const sent = call.body as TaskChoice | TaskGroupSubmission;
  const groups = ownForms(call, sent.Ref_User_ID).flatMap((form) => form.groups);
  if (sent.Is_Submit) {
    const group = groups.find(({ code }) => code === sent.UTGA_Code);
    // A submission needs a known group, a rating other than 0 and a comment.
    if (!group || !sent.Rating || !sent.Comment) return 'FAILED';
    Object.assign(group, { rating: sent.Rating, comment: sent.Comment });
    return 'Success';
  }
  const task = groups.flatMap(({ tasks }) => tasks).find(({ code }) => code === sent.UTS_Code);
  const place = Number(sent.taskOption_Code);
  // Options count from 1, so with three options 1 to 3 are accepted. 0, 4 or a text that is no
  // number finds no option and fails.
  if (!task?.options[place - 1]) return 'FAILED';
  task.chosen = place;
  return 'Updated'; // the client knows other words only for submissions
}
