/*
 * Turns the server's replies to a batch assignment into messages, and builds the form that sends
 * the assignment. Replies with the same result and batch are gathered first, so that one message
 * can name all their users. The result word then picks the text from a table, which also decides
 * whether the line is a refusal.
 */
import type { BatchAssignmentResult, BatchAssignmentRow } from '#protocol/classroom/paths';

/** The messages for the server's replies, and whether the user is in the batch afterwards. */
const wording: Readonly<
  Record<string, readonly [text: (batch: string, codes: string) => string, isIn: boolean]>
> = {
  TRAININGASSIGNMENT: [
    (batch, codes) => `Training Batch '${batch}' Assigned Successfully for User(s) ${codes}.`,
    true,
  ],
  STATUSUPDATED: [
    (batch, codes) =>
      `Training Batch '${batch}' Assignment updated successfully for User(s) ${codes}.`,
    true,
  ],
  ALREADYASSIGN: [
    (batch, codes) => `Training Batch '${batch}' already assigned to User(s) ${codes}.`,
    false,
  ],
  DATAISNOTEXISTS: [() => 'This Training Batch Or User Is Not Found.', false],
  SEATEXCEEDED: [
    (batch, codes) =>
      `Batch Seat Limit Exceeded of '${batch}' Training Batch for User(s) ${codes}.`,
    false,
  ],
};

interface ResultLine {
  readonly text: string;
  readonly isRefusal: boolean;
}

/** A message for each batch and result, with the users whom it is about. */
export function assignmentLines(
  results: readonly BatchAssignmentResult[],
  names: ReadonlyMap<string, string>,
): ResultLine[] {
  const groups = new Map<string, { readonly result: BatchAssignmentResult; codes: string[] }>();
  for (const result of results) {
    // String() lets the ids 7 and '7' share a group. The result isn't trimmed yet, so
    // 'ALREADYASSIGN ' makes a group of its own, though it gets the same wording later.
    const key = JSON.stringify([result.Response, String(result.TrainingBatchID)]);
    const group = groups.get(key) ?? { result, codes: [] };
    group.codes.push(result.UserCode);
    groups.set(key, group);
  }
  return [...groups.values()].flatMap(({ codes, result }) => {
    const word = (result.Response ?? '').trim();
    // A result without wording gives no line. The test for an own key matters for words such as
    // 'toString', which a plain lookup would find on the prototype.
    if (!Object.hasOwn(wording, word)) return [];
    const [text, isIn] = wording[word] ?? [() => '', false];
    const id = String(result.TrainingBatchID);
    return { text: text(names.get(id) ?? id, codes.join(', ')), isRefusal: !isIn };
  });
}

/** The form with the users, which says for each whether he is accepted without an invitation. */
export function assignmentForm(
  users: readonly { readonly code: string; readonly isAccepted: boolean }[],
  DomainID: number,
  TrainingBatchID: string,
): FormData {
  const training = users.map(({ code, isAccepted }): BatchAssignmentRow => ({
    DomainID,
    UserCode: code,
    TrainingBatchID,
    UserStatus: isAccepted ? 'ACCEPT' : 'No Response',
    ManagerStatus: 'ACCEPT',
    Response: '',
  }));
  const form = new FormData();
  form.append('TrainingsAndUers', JSON.stringify({ training }));
  return form;
}
