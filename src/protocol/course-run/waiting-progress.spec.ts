/*
 * Stores two statuses of one course in turn and checks that the completion outlasts the later,
 * lesser one.
 */
import { forgetEntries } from '#protocol/course-run/entries';
import { keep, waitingFor } from '#protocol/course-run/waiting-progress';

it('never lets a film’s beginning follow its end', () => {
  localStorage.clear();
  forgetEntries();
  const owner = { domainID: '5', userCode: 'ana' };
  const tell = (Course_Status: string) => {
    const text = JSON.stringify({ CourseID: 9, Course_Status });
    return keep({ kind: 'status', owner, of: 9, text, context: {} }).waiting.text;
  };
  // Compared as a string, so the keys need the order in which `tell` writes them.
  const end = '{"CourseID":9,"Course_Status":"COMPLETED"}';
  expect(['COMPLETED', 'incomplete'].map(tell)).toEqual([end, end]);
  expect(waitingFor(owner).map(({ text }) => text)).toEqual([end]);
});
