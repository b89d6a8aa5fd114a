/*
 * Checks on several pages that what was entered is locked while it is being sent, and open again
 * after the sending has failed. Each row tells who opens which address, how to fill it in, which
 * button sends it and which field to watch. The one test at the end runs through them all.
 */
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

/**
 * Each number is encrypted by itself, and the three make up three parts of the address.
 */
const feedback = ['101', '1', '0'].map(encryptText).join('/');
const [topic, expired] = ['11', '70'].map(encryptText);

/** What is chosen on a page, the button that sends it, and a field that belongs to it. */
const pages: readonly (readonly [
  name: string,
  user: string,
  address: string,
  choose: (client: TestClient) => Promise<unknown>,
  button: string,
  entered: string,
])[] = [
  [
    'answers in a feedback form',
    'learner',
    `/b2b/feedback/feedbackform/${feedback}`,
    async (client) => {
      await client.choose('dd11', 'Fair');
      await client.choose('dd12', 'Excellent');
      await client.fill('#ta13', 'Check the straps');
    },
    '.feedback_submit_btn',
    '#ta13',
  ],
  [
    'words on an expired assessment, which are asked for once',
    'learner',
    `/b2b/assess/assesslist/${topic}/assessdetails/${expired}`,
    (client) => client.fill('#expiryComments', 'I was at sea'),
    'app-expiry-comment .ant-btn',
    '#expiryComments',
  ],
  [
    'numbers for a customer',
    'learner',
    '/b2c/user/profile',
    (client) => client.fill('#new-mobile', '0612345678'),
    'app-contact-change .ant-btn',
    '#new-mobile',
  ],
  [
    'levels in a rating',
    'learner',
    '/b2b/lnacp',
    async (client) => {
      // Picks the first level in each group, so the rating is complete before it is submitted.
      for (const level of document.querySelectorAll<HTMLElement>('.levels label:first-child')) {
        level.click();
      }
      await client.settle();
      // This only opens the dialog. The button named below, inside it, does the sending.
      await client.click('Submit');
    },
    'dialog[open] .ant-btn-primary',
    '.levels input',
  ],
  [
    'people who can earn a badge',
    'admin',
    '/admin/subpagelist/1/badgerules',
    async (client) => {
      await client.click('First course');
      await client.fill('#exampleInputEmail1', 'lower');
    },
    'app-target-users > .ant-btn',
    '#exampleInputEmail1',
  ],
  [
    'conditions for a stage of a badge',
    'admin',
    '/admin/subpagelist/1/badgerules',
    async (client) => {
      await client.click('More and more courses');
      await client.choose('drp_badgeStage', 'Gold');
      await client.tick('Silver');
    },
    '#pnlRuleCond > .ant-btn',
    '#pnlRuleCond tbody input',
  ],
  [
    'rights for another tenant',
    'admin',
    '/admin/subpagelist/108/tenant/domainmodules',
    async (client) => {
      await client.choose('domain', '127.0.0.2');
      await client.choose('authority', 'Auditors');
      // Ticks the first box in the tree, the same one that is watched for the lock.
      document.querySelector<HTMLElement>('app-rights-tree [role=gridcell] input')?.click();
      await client.settle();
    },
    '.action-bar .ant-btn-primary',
    'app-rights-tree [role=gridcell] input',
  ],
];

it.each(pages)(
  'takes no more %s while they are being sent, for they would get lost',
  async (_, user, address, choose, button, entered) => {
    // Addresses in the administration have no model of their own here and run at the b2b tenant.
    const tenant = address.startsWith('/b2c') ? 'b2c' : 'b2b';
    const client = new TestClient({ user, tenant });
    await client.open(address);
    await choose(client);
    // True when an ancestor is inert. A missing field gives undefined, so a wrong selector fails
    // the test instead of passing as unlocked.
    const isLocked = () => document.querySelector(entered)?.matches('[inert] *');
    expect(isLocked()).toBe(false);
    // Pushed only after the choosing, or a request made there could use it up. The delay leaves
    // time to see the lock, and the failure keeps the user on the form.
    client.world.faults.push({ path: '', times: 1, status: 500, delay: 300 });
    document.querySelector<HTMLElement>(button)?.click();
    // Polls every 5 ms, as the lock may last little longer than the 300 ms of the delay.
    await expect.poll(isLocked, { interval: 5 }).toBe(true);
    await client.settle();
    expect(isLocked()).toBe(false);
  },
);
