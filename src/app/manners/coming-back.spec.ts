/*
 * Loads the rows of a list, then comes back to the page so that they load again. The second
 * loading must send requests but show no alert and scroll nowhere.
 */
import { AlertService } from '#core/alert.service';
import { TestClient } from '#testing/test-client';

it.each([
  'classroomtraining/addmodifytraining',
  'companies/addmodify',
  'coursesearch',
  'faqadmin/faqlist',
  'newsandannouncementlist',
  'searchcourse',
  'users/list',
])('%s neither speaks nor scrolls when its rows are loaded again', async (address) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  const press = async (text: RegExp) => {
    const buttons = [...client.element().querySelectorAll<HTMLElement>('main button')];
    buttons.findLast(({ textContent }) => text.test(textContent.trim()))?.click();
    await client.settle();
  };
  await press(/^(Search|View Report)$/);
  expect(client.element().querySelector('main tbody tr')).not.toBeNull();
  const alerts = client.get(AlertService);
  alerts.clear();
  // Spying on a method that is already spied on gives the same spy, so calls from earlier cases
  // are dropped first.
  const scroll = vi.spyOn(HTMLElement.prototype, 'scrollIntoView').mockClear();
  const { length } = client.requests;
  await client.comeBack();
  // Without new requests, the two checks below would prove nothing.
  expect(client.requests.length).toBeGreaterThan(length);
  expect(alerts.latest()).toBeNull();
  expect(scroll).not.toHaveBeenCalled();
});
