import { firstValueFrom, type Observable } from 'rxjs';
import type { ConfirmDialogService } from '#core/confirm-dialog.service';
import { leaveAfter } from '#core/leave-after';
import type { PageVisit } from '#core/open-page';
import { type PageLog, readReply, type ReplyTable } from '#core/reply-table';
import { isOn } from '#protocol/is-on';

const saved = (text: string, log: PageLog) => ({ type: 'success', text, log }) as const;

/** `section` is what the event log calls the editor. */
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

/** Says what became of a path. Once it is saved the page is left after a while. */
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
 * Saving a path takes it from everybody who has it, which is asked first. Somebody may have got it
 * since the editor was opened, so a stored path is read once more; without an answer it isn't saved.
 */
export async function mayUnassign(
  page: PageVisit,
  dialogs: ConfirmDialogService,
  read: Observable<{ readonly isAssign?: unknown }> | undefined,
): Promise<boolean> {
  if (!read) return true;
  const stored = await page.run('loadLearningPathData', () => firstValueFrom(read));
  if (!stored) return false;
  const question =
    'This Learning Path is already assigned to Users. On modifying the assignments will get unassigned.';
  const options = { about: 'To continue click OK.', button: 'OK' };
  return !isOn(stored.isAssign) || dialogs.confirm(question, options);
}
