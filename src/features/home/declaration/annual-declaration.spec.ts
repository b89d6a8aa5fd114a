/*
 * Tests the signing of the declaration from the form to the record on the demo server, and
 * separately how `readDeclaration` derives its fields from a session. `giveCanvas` patches the
 * canvas that is on the page at that moment, so it has to run after the page is open and before a
 * signature is finished, which is when the field reads its picture.
 */
import { declarationsOf } from '#demo-server/subjects/home/declaration';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { readDeclaration } from './declaration-record';

const picture = 'data:image/jpeg;base64,/9j/';

/** Replaces the drawing functions of the canvas, which the test environment lacks. */
function giveCanvas(client: TestClient): HTMLCanvasElement {
  const canvas = client.element().querySelector('canvas');
  if (!canvas) throw new Error('Nothing to sign on');
  canvas.setPointerCapture = () => undefined;
  canvas.toDataURL = () => picture;
  return canvas;
}

/**
 * Sends one stroke in the order that the field needs: `pointerdown` starts the drawing, and
 * `pointerup` takes the picture but does nothing without a start.
 */
async function draw(client: TestClient): Promise<void> {
  const canvas = giveCanvas(client);
  for (const type of ['pointerdown', 'pointermove', 'pointerup']) {
    canvas.dispatchEvent(new PointerEvent(type));
  }
  await client.settle();
}

it('is signed once, with the name in print and the picture, and leads on to the page that waits', async () => {
  const client = new TestClient({ user: 'learner', stored: { uniqueID_: 'u-1' } });
  await client.open('/b2b/annualcertification');
  await client.type('Person', 'José Silva');
  await client.type('Vendor or entity', 'Lighthouse & Co');
  await client.type('Job title', 'Trainer');
  await client.click('Sign the declaration');
  expect(client.text()).toContain('Sign in the field');
  // Filled text fields aren't enough: without a signature, no record reaches the server.
  expect(declarationsOf(client.tenant).size).toBe(0);

  // Stored before signing, so that the test can see the page lead on to this place and remove both
  // keys afterwards.
  localStorage.setItem('returnUrl_', '["faq"]');
  await draw(client);
  await client.click('Sign the declaration');
  expect([...declarationsOf(client.tenant).values()]).toMatchObject([
    {
      PersonName: 'José Silva',
      title: 'Trainer',
      VendorName: 'Lighthouse & Co',
      VendorEntityName: 'Lighthouse & Co',
      Signature: picture,
      UniqueID: 'u-1',
    },
  ]);
  expect(client.text()).toContain('Thank You for signing the Annual Certification.');
  expect(client.text()).toContain('Frequently asked questions');
  expect([localStorage.getItem('returnUrl_'), localStorage.getItem('uniqueID_')]).toEqual([
    null,
    null,
  ]);

  await client.open('/b2b/annualcertification');
  expect(client.text()).toContain('You have already signed the Annual Certification.');
  expect(client.element().querySelector('canvas')).toBeNull();
});

it('is signed without a hand that draws', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/annualcertification');
  await client.type('Vendor or entity', 'Lighthouse & Co');
  giveCanvas(client);
  await client.click('Sign with my name');
  await client.click('Sign the declaration');
  expect([...declarationsOf(client.tenant).values()]).toMatchObject([{ Signature: picture }]);
});

it('takes names, entities and titles from the session, and the day in UTC', () => {
  const master = (UserMaster_Name: string, UserMasterData_Name: string) => ({
    UserMaster_Name,
    UserMasterData_Name,
  });
  // The space in the first name doesn't matter, since names are compared without white space and
  // case. The "-" counts as no entity.
  const masters = [
    master('Design ation', 'Lead'),
    master('Designation', 'Trainer'),
    master('Entity', '-'),
  ];
  // The last name is missing, so `PersonName` is expected to be empty and not "Ana".
  const texts: Record<number, string> = { [enAppSession.FirstName]: 'Ana' };
  const session = {
    text: (key: number) => texts[key] ?? '',
    list: () => masters,
  } as unknown as Parameters<typeof readDeclaration>[0];
  // 23:30 at five hours behind UTC is 04:30 on 1 January in UTC, hence the next year in the
  // record.
  const late = new Date('2026-12-31T23:30:00-05:00');
  expect(readDeclaration(session, late)).toMatchObject({
    PersonName: '',
    title: 'Lead,Trainer',
    VendorName: '',
    date: '01-01-2027',
  });
});
