/*
 * Opens two courses in one shared window and checks that the first one's late address or failure
 * neither redirects nor closes it.
 */
import { TestClient } from '#testing/test-client';
import { CourseWindow } from './course-window';

it.each([
  ['is answered', () => '/assets/late.html'],
  ['fails', () => Promise.reject(new Error('refused'))],
])('leaves its window to the next course when the first one %s late', async (_, answer) => {
  const opened = { closed: false, close: vi.fn(), location: { replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(opened as never);
  const courseWindow = new TestClient({ user: 'learner' }).get(CourseWindow);
  const film = { id: 105, topicId: 121, name: 'Film', type: 'Video Course' };
  const late = new Promise((resolve) => setTimeout(resolve, 20)).then(answer);

  const first = courseWindow.open(late, film);
  // A known address goes straight to `window.open`, so only the first course could call `replace`.
  void courseWindow.open('/assets/next.html', { ...film, id: 108 });
  await Promise.allSettled([first, late]);
  // Lets the handlers chained to `late` run before the checks.
  await new Promise((resolve) => setTimeout(resolve));

  expect(opened.location.replace).not.toHaveBeenCalled();
  expect(opened.close).not.toHaveBeenCalled();
  // `show` then leaves the second course, which stops its timer and storage listener.
  opened.closed = true;
  courseWindow.show();
});
