import type { Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import type { ConfirmDialogService } from '#core/confirm-dialog.service';
import { leaveAfter } from '#core/leave-after';
import type { PageVisit } from '#core/open-page';
import { type PageLog, readReply, type ReplyTable } from '#core/reply-table';
import { isOn } from '#protocol/is-on';

const saved = (text: string, log: PageLog) => ({ type: 'success', text, log }) as const;

/** The meaning of the server's replies. `section` is the editor's name in the event log. */
const pathReplies = (section: string): ReplyTable => ({
  LEARNINGPATHADDED: saved('Learning Path Added Successfully.', {
    module: 'LP Add',
    section,
    action: 'Add',
    message: 'Lp Added',
    result: 'Learning Path Added Successfully.',
    status: 'Add Success',
  }),
  LEARNINGPATHMODIFIED: saved('Learning Path Modified Successfully.', {
    module: 'LP Modify',
    section,
    action: 'Modify',
    message: 'Lp Modified',
    result: 'Learning Path Modified Successfully.',
    status: 'Modify Success',
  }),
  LEARNINGPATHNAMEALREADYEXISTS: { type: 'error', text: 'Learning Path Name Already Exists.' },
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
  '*': { type: 'error' },
});

/** Shows the result of a save. After a success the page is left, once the message could be read. */
export async function tellSaved(
  page: PageVisit,
  reply: unknown,
  section: string,
  leave: () => unknown,
): Promise<void> {
  const replies = pathReplies(section);
  void page.tellInDialog(reply, replies);
  const { log, type } = readReply(reply, replies).meaning;
  if (type !== 'success') return;
  if (log) page.log(log);
  await leaveAfter(page, 2000, leave);
}

/**
 * Loads a stored path again before it is saved, since colleagues may have changed or assigned it
 * meanwhile. Asks if the save takes it from everybody who has it. Resolves with undefined if it
 * shouldn't be saved.
 */
export async function latestPath<Path extends { readonly isAssign?: unknown }>(
  page: PageVisit,
  dialogs: ConfirmDialogService,
  read: Observable<Path>,
): Promise<Path | undefined> {
  const latest = (await page.run('loadLearningPathData', () => ask(read))) ?? undefined;
  if (!latest || !isOn(latest.isAssign)) return latest;
  const question =
    'This Learning Path is already assigned to Users. On modifying the assignments will get unassigned.';
  const options = { about: 'To continue click OK.', button: 'OK' };
  return (await dialogs.confirm(question, options)) ? latest : undefined;
}
