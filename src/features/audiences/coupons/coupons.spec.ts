/*
 * Tests coupons at two levels: the functions between a coupon's form and its record as plain
 * calls, and the page as a user works it, through a TestClient with a demo server behind it. The
 * page tests mostly start at openCoupons, which hands back two things to compare: what the page
 * last sent, and what the server then holds. Requests are made to fail by pushing onto
 * client.world.faults before the step that sends them.
 */
import { couponsOf } from '#demo-server/subjects/audiences/coupons';
import type { CouponRecord } from '#protocol/audiences/coupons';
import { CouponManagement } from '#protocol/audiences/paths';
import { TestClient } from '#testing/test-client';
import { couponFaults, type CouponForm, couponRecord, readCoupon } from './coupon-form';

/**
 * A form without faults, on which the tests below lay their changes. The code has six characters,
 * the fewest that a new one may have, and the period crosses the end of a month, from 30 September
 * to 1 October.
 */
const whole: CouponForm = {
  ...readCoupon(undefined),
  code: 'quay26',
  count: '5',
  startDay: '2026-09-30',
  endDay: '2026-10-01',
};

// Each row is a change to `whole` and the faults it must give. Ends are compared with their times:
// on 30 September, 09:14 is too early for a start at 09:15, and so is an end day without a time. A
// number of days can replace the end day, but an end time still needs a day.
it.each<[Partial<CouponForm>, string[]]>([
  [{}, []],
  [{ code: ' ', count: '' }, ['PLEASEENTERCOUPANCODE', 'PLEASEENETERCOUNTSOFCOUPONCODE']],
  [{ code: 'quay6', count: '-1' }, ['PLEASEENTERMINIMUM6CHARACTERS', 'COUNTSSHOULDBEGREATERTHAN0']],
  [{ endDay: '2026-09-29' }, ['ENDDATEGREATERTHANSTARTDATE']],
  [{ endDay: '2026-09-30', startTime: '09:15', endTime: '09:14' }, ['ENDDATEGREATERTHANSTARTDATE']],
  [{ endDay: '2026-09-30', startTime: '09:15' }, ['ENDDATEGREATERTHANSTARTDATE']],
  [{ startDay: '' }, ['SELECTSTARTDATE']],
  [{ endDay: '' }, ['PLEASESELECTENDDATEORENTERNOOFDAYS']],
  [{ endDay: '', days: '-3' }, ['EXPIRYGREATERTHANZERO']],
  [{ endDay: '', days: '3' }, []],
  [{ endDay: '', endTime: '18:00', days: '3' }, ['COUPON_END_DAY_MISSING']],
  [{ days: '3 weeks' }, ['NO_NUMBER']],
  [{ isBranded: true, certificate: 'DEFAULTCERTIFICATE' }, []],
  [
    { isBranded: true, certificate: 'COUPONCODE_CERTIFICATE' },
    ['SELECTLOGOIMAGE', 'SELECTBACKGROUNDIMAGE'],
  ],
])('finds what is wrong with %j', (change, faults) => {
  // Empty texts mean no fault and are filtered out. Object.values keeps the order of the fields,
  // so a row with two faults must list them in that order.
  expect(Object.values(couponFaults({ ...whole, ...change })).filter(Boolean)).toEqual(faults);
});

it('lets a stored code stay shorter than new ones', () => {
  // The second argument is the stored code. Without it, four characters would be too few, as the
  // five of “quay6” are above.
  expect(couponFaults({ ...whole, code: '0042' }, '0042').code).toBe('');
});

it('keeps the last second of a stored day', () => {
  const stored = { couponID: 4, couponCode: 'QUAY26' };
  const form = readCoupon({ ...stored, endDateTime: '2026-05-31T23:59:59' });
  // No stored coupon is passed along, so the 59 seconds can only come through the form.
  const record = couponRecord(form, [], undefined, { domainID: 1, isNew: false });
  expect(record.endDateTime).toBe('2026/05/31 23:59:59');
});

it('writes days with and without a time, and keeps branding that is switched off', () => {
  const branding = { brandingID: 7, logo: 'a.png', themeBackground: 'defaultCertificate' };
  const coupon = { couponID: 4, couponCode: 'QUAY26', couponBranding: [branding] };
  const form = { ...readCoupon(coupon), ...whole, startTime: '09:15' };
  const write = (isBranded: boolean, isNew: boolean) =>
    couponRecord({ ...form, isBranded }, [], coupon, { domainID: 1, isNew });
  // “quay26” is written in capitals. A day with a time gets seconds, “09:15:00”, while one without
  // gets “00:00”.
  expect(write(false, false)).toMatchObject({
    couponID: 4,
    couponCode: 'QUAY26',
    startDateTime: '2026/09/30 09:15:00',
    endDateTime: '2026/10/01 00:00',
    expireInDays: '',
    couponBranding: [branding],
  });
  expect(readCoupon(coupon)).toMatchObject({ isBranded: true, certificate: 'DEFAULTCERTIFICATE' });
  // The flag comes as text, and “false” would be truthy if it were tested as it is. Without a
  // flag, as above, the stored branding switches it on.
  expect(readCoupon({ ...coupon, brandingFlag: 'false' }).isBranded).toBe(false);
  expect(write(true, true)).toMatchObject({ couponID: 0, couponBranding: [{ brandingID: 0 }] });
});

async function openCoupons(name?: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('coupons');
  if (name) await client.click(name);
  // A function, since a test asks after its clicks. It searches from the end, so after two saves
  // it gives the second.
  const saved = () =>
    client.requests.findLast(({ url }) => url.endsWith(CouponManagement.CouponCode))?.body as
      CouponRecord | undefined;
  const stored = (code: string) =>
    couponsOf(client.tenant).find(({ couponCode }) => couponCode === code);
  return { client, saved, stored };
}

it('adds a coupon for learning paths', async () => {
  const { client, saved, stored } = await openCoupons('New coupon');
  await client.type('Code', 'summer26');
  await client.type('Learners who', '20');
  await client.type('Valid until', '2099-08-31');
  await client.type('Valid from', '2099-06-01');
  expect(client.element().querySelector<HTMLInputElement>('#coupon-end')?.value).toBe('');
  await client.type('Number of days', '30');
  await client.tick('Safe loads');
  await client.tick('New at the terminal');
  const due = client.element().querySelector('[aria-label="Due after (days): Safe loads"]');
  // Setting a value from code fires no event, so the input event must follow. If the field isn't
  // there, the value lands in a throwaway object, and the check for 14 below fails.
  Object.assign(due ?? {}, { value: '14' });
  due?.dispatchEvent(new Event('input'));
  await client.click('Save');
  expect(client.text()).toContain('The coupon was added.');
  expect(saved()?.couponObjects).toEqual(
    [
      { objectID: 502, dueFrom: 14 },
      { objectID: 501, dueFrom: '' },
    ].map((path) => ({
      ...path,
      objectType: 'LearningPath',
      expireOn: '',
      isCatalogue: false,
      isRecommended: false,
    })),
  );
  expect(stored('SUMMER26')?.expireInDays).toBe(30);
});

it('ticks nothing when a fault moves the page before the second half of a double click', async () => {
  const { client } = await openCoupons('New coupon');
  const labels = [...client.element().querySelectorAll('label')];
  const path = labels.find(({ textContent }) => textContent.includes('Safe loads'));
  // `detail` is the browser's count of clicks in a row: 1 for the first, 2 for the second half of
  // a double click.
  const click = (on: Element | null | undefined, detail: number) =>
    on?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
  click(client.element().querySelector('form:has(#coupon-code) .ant-btn-primary'), 1);
  await client.settle();
  expect(client.text()).toContain('Enter');
  click(path, 2);
  expect(path?.querySelector('input')?.checked).toBe(false);
  click(path, 1);
  expect(path?.querySelector('input')?.checked).toBe(true);
});

it('makes another coupon of one on view, and changes it only when asked to', async () => {
  const { client, saved, stored } = await openCoupons('QUAY-2026');
  const path = CouponManagement.CouponCode;
  client.world.faults.push({ path, times: 1, status: 504, delay: 0 });
  await client.click('Save as new');
  expect(client.text()).toContain('it may still have worked');
  await client.click('Save as new');
  await client.click('Try again');
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('already');
  expect(saved()?.couponID).toBe(0);
  await client.click('Edit');
  await client.type('Learners who', '300');
  await client.click('Save');
  expect(client.text()).toContain('The coupon was changed.');
  // The number stays 1, and the start and the learning path, which the test didn't touch, survive
  // the way through the form.
  expect(stored('QUAY-2026')).toMatchObject({
    couponID: 1,
    audienceCount: 300,
    startDateTime: '2026/01/05 08:00:00',
    couponObjects: [{ objectID: 501, expireOn: 30, isCatalogue: true }],
  });
});

it('deletes the coupon of the row', async () => {
  const { client, stored } = await openCoupons();
  client.element().querySelector<HTMLElement>('[aria-label="Delete: SPRING & SUN"]')?.click();
  await client.settle();
  expect(client.text()).toContain('Delete the coupon “SPRING & SUN”?');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('The coupon was deleted.');
  expect(stored('SPRING & SUN')).toBeUndefined();
  expect(couponsOf(client.tenant)).toHaveLength(2);
});

it('shows no form before the learning paths are there', async () => {
  const client = new TestClient({ user: 'admin' });
  // Must stand before the page is opened. It fails one request, so “Try again” gets its answer.
  client.world.faults.push({ path: 'Admin/RuleCondition/', times: 1, status: 500, delay: 0 });
  await client.openEntry('coupons');
  await client.click('QUAY-2026');
  expect(client.element().querySelector('#coupon-code')).toBeNull();
  await client.click('Try again');
  expect(client.element().querySelector('#coupon-code')).not.toBeNull();
  expect(client.element().querySelector('app-admin-grid')).not.toBeNull();
});
