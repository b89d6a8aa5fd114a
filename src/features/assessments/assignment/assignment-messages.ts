/*
 * Turns the rows of an assignment reply into message lines. If all rows succeeded, one line says
 * so; otherwise a single line stands for the successes, and the other known results get a line for
 * each row, with refusals marked.
 */
import type { AssessmentAssignmentReply } from '#protocol/assessments/assignment';
import { namesIn } from '#ui/list-page/names-in';
import type { MessageLine } from '#ui/message-lines/message-lines';

const assigned = 'TRAININGASSIGNMENT';

/** The results of an assignment as messages, for each user who has one. */
export function assignmentMessages(
  reply: readonly AssessmentAssignmentReply[] | null,
  names: ReadonlyMap<string, string>,
): readonly MessageLine[] {
  const rows = reply ?? [];
  // The length is tested first because every() is true for an empty array, which would report a
  // success for an empty reply.
  if (rows.length && rows.every(({ Response }) => Response === assigned)) {
    return [{ text: 'Training Batch Assigned Successfully.' }];
  }
  // Only this row speaks for the successes; later ones match no case below and give no line.
  // Without a success it is -1, which equals no index.
  const first = rows.findIndex(({ Response }) => Response === assigned);
  const lines = rows.flatMap((row, i): MessageLine[] => {
    const { Response, UserCode = '' } = row;
    const assessments = namesIn(row.assessmentIds, [...names]);
    if (i === first) return [{ text: 'Training Batch Assigned Successfully To Other Users.' }];
    if (Response === 'STATUSUPDATED') {
      return [{ text: `User Status of '${UserCode}' Updated Successfully for '${assessments}'.` }];
    }
    if (Response === 'ALREADYASSIGN') {
      const text = `Training '${assessments}' already assigned to '${UserCode}'.`;
      return [{ text, isRefusal: true }];
    }
    if (Response !== 'DATAISNOTEXISTS') return [];
    return [{ text: 'This Training Batch Or User Is Not Found.', isRefusal: true }];
  });
  // Reached with no lines when the reply is null or empty, or has only unknown words.
  return lines.length ? lines : [{ text: 'ASSESSNOTASSIGNED', isRefusal: true }];
}
