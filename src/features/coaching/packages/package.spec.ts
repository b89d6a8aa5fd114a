/*
 * Checks the rules of the package form directly, then once through the page as an admin uses it.
 * The direct cases pair changes to a new package with the text keys expected, in order.
 */
import { TestClient } from '#testing/test-client';
import { newPackage, packageFaults, plainName } from './package-form';

it.each([
  [{ packagename: 'A', chatValidity: '1', actualCost: '4', discountedCost: '40' }, []],
  [{}, ['PLEASEENTERPACKAGENAME', 'PLEASEENTERCHATVALIDITY', 'PLEASEENTERACTUALCOST']],
  [
    { packagename: 'A', activeChatFlag: false, actualCost: '4' },
    ['PLEASESELECTATLEASTCHATAUDIOORVIDEO'],
  ],
  [
    { packagename: 'A', activeChatFlag: false, activeAudioFlag: true, actualCost: '4' },
    ['PLEASEENTERAUDIOVALIDITYORNOOFAUDIOCALLS'],
  ],
  [
    {
      packagename: 'A',
      activeChatFlag: false,
      activeAudioFlag: true,
      audioCalls: '3',
      actualCost: '4',
    },
    [],
  ],
])('finds in a package with %j: %j', (changes, faults) => {
  // Chat stays ticked unless a case turns it off, so {} lacks a chat validity too.
  const found = packageFaults({ ...newPackage, ...changes });
  expect(found.map(({ message }) => message)).toEqual(faults);
});

it('leaves punctuation and accents out of names', () => {
  // Both spaces around the "&" stay, hence two in a row.
  expect(plainName('Café & chat 2')).toBe('Caf  chat 2');
});

it('opens a package with what it grants, and names all that is missing', async () => {
  const client = new TestClient({ user: 'admin', tenant: 'coaching' });
  await client.openEntry('coachingpackages');
  await client.click('ONLY AUDIO');
  expect(client.element().querySelector<HTMLInputElement>('#audioValidity')?.value).toBe('60');
  // Its chat validity is 0, so chat isn't ticked and the field isn't rendered.
  expect(client.element().querySelector('#chatValidity')).toBeNull();
  // An empty cost counts as 0, which is a fault.
  await client.type('Cost', '');
  await client.click('Check the package');
  expect(client.text()).toContain('Enter the cost');
});
