/*
 * Starts a course twice, first with window.open returning null as for a blocked pop-up, then with
 * a stub window. Only the second start may report a status.
 */
import { ModalService } from '#core/modal.service';
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('completes no course at another site whose tab the browser has blocked', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 3, 114));
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  await client.click('Start the course');
  await expect.poll(() => client.text()).toContain('Allow pop-ups');
  client.get(ModalService).close();
  const location = { replace: vi.fn() };
  open.mockReturnValue({ location } as never);
  await client.click('Start the course');
  const sent = () => client.requests.filter(({ url }) => url.includes('courses/Status'));
  // This counts the requests of both clicks, so the blocked one must have sent none.
  await expect.poll(sent, { timeout: 5000 }).toHaveLength(1);
  expect(location.replace).toHaveBeenCalledOnce();
});
