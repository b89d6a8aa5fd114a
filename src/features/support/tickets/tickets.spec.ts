/*
 * Tests the support pages through a test client: the page cases open them as a learner of some
 * tenant, click and type, and then check the text shown and the requests sent. Entries in
 * client.world.faults make the demo server's answers fail; with acts: true the request is still
 * carried out, so a ticket or reply arrives though its answer is lost. The last two tables call
 * the attachment rule and the icon lookup directly, without a page.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { faultOf } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { ticketsOf } from '#demo-server/subjects/support/tickets';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { supportModule as paths } from '#protocol/support/paths';
import type { SupportTicketRequest } from '#protocol/support/tickets';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { supportFrames } from '../support-frames';
import { getDocIcon } from './attachment-icon';

/**
 * Opens the support page for a tenant and returns helpers bound to that client. A picture has to
 * be in the storage before the page opens, so it is handed to the client's constructor.
 */
async function openSupport(tenant: 'b2b' | 'b2c' | 'external' | 'signup' = 'b2b', picture = '') {
  const client = new TestClient({
    user: 'learner',
    tenant,
    stored: picture ? { 'screen-shot': picture } : {},
  });
  // Only b2c has an address of its own here; 'external' and 'signup' open /b2b/support, just like
  // 'b2b'.
  await client.open(`/${tenant === 'b2c' ? 'b2c' : 'b2b'}/support`);
  // Collects the bodies of the requests whose address contains the path, in the order they were
  // made. It reads the requests anew on each call and counts failed ones, too.
  const sent = (path: string) =>
    client.requests.flatMap(({ body, url }) =>
      url.includes(path) ? [body as SupportTicketRequest] : [],
    );
  // Like sent(), but gives the query parameters, for requests that carry their data in the
  // address.
  const asked = (path: string) =>
    client.requests.flatMap(({ url }) => (url.includes(path) ? [new URL(url).searchParams] : []));
  const write = (field: string, text: string) => client.fill(`#${field}`, text);
  return { asked, client, sent, write };
}

const pdf = new File(['%PDF-1.7'], 'crane.pdf', { type: 'application/pdf' });

it('sends a ticket with its file, and the next one without', async () => {
  const { client, sent, write } = await openSupport('external');
  await client.click('Send ticket');
  expect(client.text()).toContain('Say what you need help with.');
  expect(sent(paths.postTicketFullSupport)).toEqual([]);

  await write('ticket-subject', 'The crane film stops');
  await write('ticket-text', 'After a minute');
  await client.choose('ticket-department', 'Central help desk');
  await chooseFile(client, pdf);
  // This fault has no acts, so the first post makes no ticket, and with times: 1 the next click
  // gets through.
  client.world.faults.push({ path: paths.postTicketFullSupport, times: 1, status: 500, delay: 0 });
  await client.click('Send ticket');
  expect(client.text()).not.toContain('Your ticket has been sent.');
  // text() leaves out what is typed into fields, so finding the subject would mean that the list
  // holds a ticket.
  expect(client.text()).not.toContain('The crane film stops');
  await client.click('Send ticket');
  expect(client.text()).toContain('Your ticket has been sent.');

  await write('ticket-subject', 'And the sound');
  await write('ticket-text', 'There is none');
  await client.click('Send ticket');
  // Three posts were made. The first is the one that failed, so it is skipped: first is its
  // repeat, second the ticket written afterwards.
  const [, first, second] = sent(paths.postTicketFullSupport);
  expect(first).toMatchObject({
    FileURL: expect.stringMatching(/^Download\/Support\/\d+\/crane\.pdf$/) as string,
    DomainID: 20189,
  });
  expect(String(first?.DepartmentID)).toBe('901');
  // Neither the file nor the department of the ticket before may stick to the next one.
  expect(second).toMatchObject({ FileURL: '', DepartmentID: 0, Subject: 'And the sound' });
  // One mail for three posts: the failed one and the one without a department send none.
  expect(client.world.outbox.map(({ to }) => to)).toEqual(['helpdesk@northline.example']);
});

it('shows a ticket that has arrived though nobody said so', async () => {
  const { client, write } = await openSupport();
  await write('ticket-subject', 'The crane film stops');
  await write('ticket-text', 'After a minute');
  const path = paths.postTicketMiniSupport;
  // The server makes the ticket and then answers with 502, so the page can't know from the answer
  // that it worked.
  client.world.faults.push({ path, times: 1, status: 502, acts: true, delay: 0 });
  await client.click('Send ticket');
  expect(client.text()).not.toContain('Your ticket has been sent.');
  expect(client.text()).toContain('No answer came');
  // The subject can only come from the list here, which shows the ticket in spite of the lost
  // answer.
  expect(client.text()).toContain('The crane film stops');
  await client.click('Send ticket');
  // Sending the same ticket again could make it twice, so the page asks first.
  expect(client.text()).toContain('Do it again?');
});

it('lists a new ticket where the page stays', async () => {
  const { client, write } = await openSupport('external');
  await write('ticket-subject', 'The crane film stops');
  await write('ticket-text', 'After a minute');
  await client.click('Send ticket');
  // Looks into the list alone, so that a match elsewhere on the page doesn't count.
  const list = () => client.element().querySelector('app-ticket-list')?.textContent;
  // The list may catch up only after the click has settled, so it is polled for up to five
  // seconds.
  await expect.poll(list, { timeout: 5000 }).toContain('The crane film stops');
});

it('sends no ticket while a refused file is spoken of', async () => {
  const { client, sent, write } = await openSupport();
  await write('ticket-subject', 'The log');
  await write('ticket-text', 'It lies here');
  await chooseFile(client, new File(['log'], 'crane.txt', { type: 'text/plain' }));
  await client.click('Send ticket');
  // Subject and text are filled in, so it is the refused file alone that holds the ticket back.
  expect(sent(paths.postTicketMiniSupport)).toEqual([]);

  // Takes the refusal away. After that the same click sends the ticket, and just once.
  client.element().querySelector<HTMLElement>('app-file-field .link')?.click();
  await client.settle();
  await client.click('Send ticket');
  expect(sent(paths.postTicketMiniSupport)).toHaveLength(1);
});

it.each([
  ['b2b', 'Normal'],
  ['external', 'Full'],
  ['signup', ''],
] as const)('asks %s for the departments of its mode', async (tenant, mode) => {
  const { asked } = await openSupport(tenant);
  // Comparing with a list of one also checks that the departments are asked for only once.
  expect(asked(paths.getDepartmentList).map((query) => query.get('SupportType'))).toEqual([mode]);
});

it('sends a picture of the screen without a word, and forgets it', async () => {
  const { asked, client, sent } = await openSupport(
    'external',
    'data:image/png;base64,iVBORw0KGgo=',
  );
  // Without a picture this tenant asks with 'Full', as the table above shows; the stored picture
  // switches it to 'Normal'.
  expect(asked(paths.getDepartmentList)[0]?.get('SupportType')).toBe('Normal');
  // Nothing has been typed: with a picture the ticket may go without words.
  await client.click('Send ticket');
  const upload = client.requests.find(({ url }) => url.includes('ModuleName=Support'));
  expect((upload?.body as FormData).get('canvasImage')).toMatchObject({ name: 'screenshot.jpg' });
  expect(sent(paths.postTicketMiniSupport)).toHaveLength(1);
  expect(localStorage.getItem('screen-shot')).toBeNull();
});

it('goes back to the tenant’s own mode when the picture is taken out', async () => {
  const { asked, client } = await openSupport('external', 'data:image/png;base64,iVBORw0KGgo=');
  const department = () => client.element().querySelector('#ticket-department')?.textContent.trim();
  // The field's text while nothing is chosen, kept to compare with later.
  const none = department();
  client.element().querySelector<HTMLElement>('#ticket-department')?.click();
  await client.settle();
  const choices = '#ticket-department-choices li input';
  [...client.element().querySelectorAll<HTMLElement>(choices)].at(-1)?.click();
  await client.settle();
  // Makes sure that a department was really chosen; otherwise the comparison after the removal
  // would hold without proving anything.
  expect(department()).not.toBe(none);
  // Takes the picture out, which also brings a new request for departments, now with 'Full'.
  client.element().querySelector<HTMLElement>('app-file-field .icon-button')?.click();
  await client.settle();
  expect(localStorage.getItem('screen-shot')).toBeNull();
  expect(asked(paths.getDepartmentList).at(-1)?.get('SupportType')).toBe('Full');
  expect(department()).toBe(none); // the chosen department isn't in the new list
  await client.click('Send ticket');
  // With the picture gone, words are needed again.
  expect(client.text()).toContain('Say what you need help with.');
});

it('doesn’t follow an address that is no picture', async () => {
  const { client } = await openSupport('b2b', 'https://other.example/picture.png');
  // The stored text is a web address, not a data: address as in the cases above. The page says so
  // and drops the entry, so it isn't met again on the next visit.
  expect(client.text()).toContain('The picture of your screen can’t be read');
  expect(localStorage.getItem('screen-shot')).toBeNull();
});

it('shows more tickets when asked, and takes one off that is closed', async () => {
  const { asked, client, sent } = await openSupport();
  const more = client.element().querySelector('.more');
  await client.click('Show more');
  // The same element, so it keeps the focus.
  expect(client.element().querySelector('.more')).toBe(more);
  await client.click('Show more');
  // The list asks for 20, 40 and then 60 tickets. As there are only 45, all are shown after the
  // second click and the button goes.
  expect(client.element().querySelectorAll('.ticket')).toHaveLength(45);
  expect(client.text()).not.toContain('Show more');
  await client.click('Close ticket');
  expect(client.element().querySelectorAll('.ticket')).toHaveLength(44);
  // toEqual() compares the whole body, so the fields that closing has no use for must be there as
  // well. The ticket's ID goes as text, the domain's as a number.
  expect(sent(paths.postTicketManageClosed)).toEqual([
    {
      DomainID: 20184,
      TicketID: '1045',
      Status: 'Closed',
      DepartmentID: '',
      Subject: '',
      description: '',
      FileURL: '',
      department: '',
    },
  ]);
  // Waits a second of real time, so that a late answer that brought the closed ticket back would
  // be noticed.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  await client.settle();
  expect(client.element().querySelectorAll('.ticket')).toHaveLength(44);
  const counts = asked(paths.getTicketTypePendingClose).map((query) => query.get('Count'));
  expect(counts).toEqual(['20', '40', '60', '80']);
});

it('says when there are no tickets, and offers another try when they don’t come', async () => {
  const { client } = await openSupport();
  const tickets = ticketsOf(client.tenant);
  // Empties the demo server's own array in place; a new array in this constant wouldn't change
  // what the server answers.
  tickets.splice(0, tickets.length);
  // Added after the page has opened, so it meets the request of the tab clicked next. It works
  // once, so 'Try again' succeeds.
  client.world.faults.push({
    path: paths.getTicketTypePendingClose,
    times: 1,
    status: 500,
    delay: 0,
  });
  const tab = [...client.element().querySelectorAll<HTMLElement>('app-ticket-list .tabs button')];
  tab[1]?.click();
  await client.settle();
  expect(client.text()).toContain('This could not be loaded');
  await client.click('Try again');
  expect(client.text()).toContain('No closed tickets');
});

it('opens a closed ticket again by a reply, which the list then knows', async () => {
  const { asked, client, sent, write } = await openSupport();
  await client.open('/b2b/support/reopenticketdetails/1046');
  expect(client.text()).toContain('Files for the audit');
  const file = client.element().querySelector<HTMLAnchorElement>('a.pdf');
  // Any port will do, as the demo server's address may have one or none.
  expect(file?.href).toMatch(/^http:\/\/127\.0\.0\.1(:\d+)?\/media\/crane-signals\.pdf$/);
  // The first click, with no text, must only bring up the message; the reply is written after it.
  await client.click('Reopen');
  expect(client.text()).toContain('Write your reply.');
  await write('reply', 'One is missing');
  await client.click('Reopen');
  expect(client.text()).toContain('One is missing');
  expect(sent(paths.postTicketConversation)[0]).toMatchObject({
    TicketID: '1046',
    Status: 'Pending',
    description: 'One is missing',
  });
  // Counted just before going back, so only the requests made by the return are compared.
  const before = asked(paths.getTicketTypePendingClose).length;
  await client.open('/b2b/support');
  // The reply has made the list's rows outdated, so coming back asks once more. Without a reply,
  // this tenant's list comes back with no new request, as a later case shows.
  expect(asked(paths.getTicketTypePendingClose)).toHaveLength(before + 1);
  expect(ticketsOf(client.tenant).find(({ id }) => id === 1046)?.isClosed).toBe(false);
});

// The number says how often reloading the conversation fails after the reply's answer was lost.
// With 0 the reply shows up in the conversation, with 1 the old conversation stays.
it.each([0, 1])(
  'keeps a reply whose answer got lost, and shows what came of it (%i)',
  async (times) => {
    const { client, write } = await openSupport();
    await client.open('/b2b/support/reopenticketdetails/1046');
    await write('reply', 'One is missing');
    const lost = { status: 504, delay: 0 };
    client.world.faults.push({
      ...lost,
      path: 'v1/Support/TicketConversation',
      acts: true,
      times: 1,
    });
    client.world.faults.push({ ...lost, path: paths.getTicketDetails, times });
    await client.click('Reopen');
    // The typed text must stay in its field either way, since the page has no answer saying that
    // it arrived.
    expect(client.element().querySelector<HTMLTextAreaElement>('#reply')?.value).toBe(
      'One is missing',
    );
    // The field's own value isn't part of text(), so a match means that the conversation holds the
    // reply: true for 0 failures, false for 1.
    expect(client.text().includes('One is missing')).toBe(!times);
    expect(client.text()).toContain('Files for the audit');
  },
);

it('asks again about a reply that may have arrived after a file that didn’t go with it', async () => {
  const { client, sent, write } = await openSupport();
  await client.open('/b2b/support/ticketdetails/1045');
  await write('reply', 'It still stops');
  const path = 'v1/Support/TicketConversation';
  // The reply arrives on the server, but its answer is lost. That is the doubt which has to last
  // to the end of this case.
  client.world.faults.push({ path, acts: true, times: 1, status: 504, delay: 0 });
  await client.click('Send reply');
  await chooseFile(client, pdf, 'app-ticket-reply');
  await client.click('Send reply');
  const { uploads } = client.get(FileStore);
  const [upload = ''] = AdminLibrary.saveFile.split('?');
  // The delay of two seconds leaves time to look at the locked form and to cancel the upload.
  client.world.faults.push({ path: upload, times: 1, status: 200, delay: 2000 });
  // Not awaited yet, because it ends only once the upload is over, and the upload is cancelled
  // further down.
  const tried = client.click('Try again');
  await expect.poll(uploads).toHaveLength(1);
  // What is typed now wouldn't go along.
  expect(client.element().querySelector('#reply')?.closest('[inert]')).not.toBeNull();
  // With its upload cancelled, this attempt never gets as far as posting. It must not wipe out the
  // memory of the earlier reply that may have arrived.
  uploads()[0]?.cancel();
  await tried;
  await client.click('Close');
  client.element().querySelector<HTMLElement>('app-ticket-reply .icon-button')?.click();
  await client.settle();
  await client.click('Send reply');
  expect(client.text()).toContain('Do it again?');
  // Still only the first post: neither the cancelled attempt nor the open question has sent
  // another.
  expect(sent(paths.postTicketConversation)).toHaveLength(1);
});

it('asks about a ticket that is half written only when its page is left', async () => {
  const { client, write } = await openSupport();
  await write('ticket-subject', 'The crane film stops');
  const subject = () => document.querySelector<HTMLInputElement>('#ticket-subject')?.value;
  const { questions } = client.get(ConfirmDialogService);
  // The navigation isn't awaited, since it hangs until the question is answered. An answer of true
  // leaves the page, false stays.
  const isAsked = async (address: string, answer: boolean) => {
    void client.get(Router).navigateByUrl(address);
    await expect.poll(questions).toHaveLength(1);
    questions()[0]?.answer(answer);
    await client.settle();
  };
  // Moving between the pages of support asks nothing and keeps the half-written ticket.
  for (const page of ['/ticketdetails/1045', '/closedticketdetails/1046', '/ticketdetails/1045']) {
    await client.open(`/b2b/support${page}`);
    expect([location.pathname, subject()]).toEqual([`/b2b/support${page}`, 'The crane film stops']);
  }
  await write('reply', 'After a minute');
  // This question is about the reply, whose page is left here; the ticket's subject outlives it.
  await isAsked('/b2b/support', true);
  expect([location.pathname, subject()]).toEqual(['/b2b/support', 'The crane film stops']);
  await client.open('/b2b/support/ticketdetails/1045');
  // This address lies outside support, so now the ticket itself would be lost, and the answer
  // false keeps it.
  await isAsked('/b2b/clearhistory', false);
  expect(subject()).toBe('The crane film stops');
});

it.each([
  ['b2b', 0],
  ['b2c', 1],
] as const)('comes back to the list of %s with %s new requests', async (tenant, more) => {
  const { asked, client } = await openSupport(tenant);
  await client.open(`/${tenant}/support/ticketdetails/1045`);
  client.element().querySelector<HTMLElement>('app-ticket-view .more')?.click();
  await client.settle();
  expect(client.element().querySelectorAll('.our_chat, .their_chat')).toHaveLength(30);
  await client.open(`/${tenant}/support`);
  // The first visit makes one request. On the way back 'b2b' makes none, 1 + 0, and 'b2c' one
  // more, 1 + 1.
  expect(asked(paths.getTicketTypePendingClose)).toHaveLength(1 + more);
});

it('hands the portal’s file on as its address came', async () => {
  const { client, sent, write } = await openSupport('b2c');
  await write('ticket-subject', 'My certificate');
  await write('ticket-text', 'It has the wrong name');
  await chooseFile(client, pdf);
  await client.click('Send ticket');
  // The address that the portal gets for its file doesn't show the name. The request passes it on
  // as it is, and the demo server's ticket ends up with the readable path.
  expect(sent(paths.postTicketMiniSupport)[0]?.FileURL).not.toContain('crane.pdf');
  expect(ticketsOf(client.tenant)[0]?.entries[0]?.file).toMatch(/^Download\/.*\/crane\.pdf$/);
});

// The last two columns are the faults expected by the business and the b2c rule, where undefined
// means accepted. A text file is refused only by the first. The size limit is inclusive: 3,000,000
// bytes pass and 3,000,001 don't.
it.each([
  ['notes.txt', 'text/plain', 10, 'VALIDATIONIMAGETYPESELECT', undefined],
  ['horn.mp3', 'audio/mpeg', 10, undefined, undefined],
  ['plan.pdf', 'application/pdf', 3_000_000, undefined, undefined],
  ['plan.pdf', 'application/pdf', 3_000_001, 'VALIDATEFILESIZE', 'VALIDATEFILESIZE'],
])('judges %s of type %s with %s bytes', async (name, type, size, learner, portal) => {
  const file = new File([new Uint8Array(size)], name, { type });
  expect(await faultOf(file, supportFrames.business.attachment)).toBe(learner);
  expect(await faultOf(file, supportFrames.b2c.attachment)).toBe(portal);
});

// Upper and lower case count: quay.GIF gets 'image', while quay.gif gets no class.
it.each([
  ['a/plan.docx', 'word'],
  ['a/talk.pptx', 'ppt'],
  ['a/horn.wma', 'mp4'],
  ['a/quay.GIF', 'image'],
  ['a/quay.gif', ''],
  ['a/quay.JPG', ''],
])('gives %s the class "%s"', (path, name) => expect(getDocIcon(path).name).toBe(name));
