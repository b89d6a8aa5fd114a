/*
 * Tests how an address picks the device's platform, who gets the back button, and which codes
 * failed calls reject with.
 */
import { BrowserDevice } from './browser-device';
import { loadDevice } from './load-device';

it('takes the phone that an address asks for, until one switches it off', async () => {
  localStorage.clear();
  const open = async (address: string) => {
    history.replaceState(null, '', address);
    return (await loadDevice()).platform;
  };
  expect(await open('/login')).toBe('web');
  expect(await open('/login?phone=ios')).toBe('ios');
  // An unknown name changes nothing: `ios` still holds from the step before, so the order of these
  // calls matters.
  expect(await open('/home?phone=fridge')).toBe('ios');
  expect(await open('/home?phone=off')).toBe('web');
  expect(await open('/home')).toBe('web');
});

it('hands the back button to the newest of the highest priority', () => {
  const phone = new BrowserDevice('android');
  const told: string[] = [];
  const press = () => document.dispatchEvent(new Event('backbutton'));
  phone.onBack(1, () => told.push('page'));
  const release = [
    phone.onBack(5, () => told.push('menu')),
    phone.onBack(5, () => told.push('dialog')),
  ];
  // Added last, yet never told: while `page` with priority 1 remains, 0 has no turn.
  phone.onBack(0, () => told.push('frame'));
  press();
  release[1]?.();
  press();
  release[0]?.();
  press();
  expect(told).toEqual(['dialog', 'menu', 'page']);
});

it('says that a browser keeps no files where it can’t', async () => {
  await expect(new BrowserDevice().files.read('data/x')).rejects.toMatchObject({
    code: 'unavailable',
  });
});

it('verifies the user as the simulated phone is told', async () => {
  const phone = new BrowserDevice('android');
  const { answers } = phone;
  await phone.verifyUser();
  answers.accepts = false;
  await expect(phone.verifyUser()).rejects.toMatchObject({ code: 'cancelled' });
  // Missing biometry is checked before `accepts`, which is still false here, so the code becomes
  // `refused` and not `cancelled`.
  answers.biometry = null;
  await expect(phone.verifyUser()).rejects.toMatchObject({ code: 'refused' });
});
