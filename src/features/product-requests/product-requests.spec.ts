/*
 * Exercises the pages for enquiries, their list, the supplier examples and the checklist groups
 * against a simulated server. A test signs in through a TestClient, acts on the rendered page, and
 * then compares three things: the text on the screen, the requests that were sent, and the records
 * in the server's store. Failures are staged by pushing faults for a path, with a status, a delay
 * and a number of times, before the step that should meet them. Several tests stage an answer that
 * gets lost although the server has acted, since there the page and the store disagree.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { EventBus } from '#core/event-bus';
import { fieldValue } from '#demo-server/subjects/product-requests/demo-enquiries';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { XrqEnquiryStatus } from '#protocol/product-requests/enquiries';
import { checkListgroup, xrq } from '#protocol/product-requests/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';
import { XrqManageRequestService } from './role/xrq-manage-request.service';

/**
 * Signs in as cm unless told otherwise. Faults can be pushed only after this returns, so a test
 * that needs the very first request to fail has to build its own client.
 */
const open = async (address: string, user = 'cm') => {
  const client = new TestClient({ user, tenant: 'calculator' });
  await client.open(address);
  return client;
};
/**
 * Returns the bodies in the order of sending. The path is matched as a part of the address, so a
 * path contained in a longer one would catch both. The cast to never lets callers compare or
 * annotate the bodies freely, without any check of their real shape.
 */
const sent = ({ requests }: TestClient, path: string) =>
  requests.filter(({ url }) => url.includes(path)).map(({ body }) => body as never);

/**
 * Finds a question by a piece of its visible text, and the first match wins. The piece must
 * therefore be unique on the form: 'for?' and 'called' are enough here.
 */
async function answer(client: TestClient, question: string, text: string) {
  const row = [...client.element().querySelectorAll('app-request-field')].find((one) =>
    one.textContent.includes(question),
  );
  await client.fill(row?.querySelector('input, textarea'), text);
}

describe('an enquiry', () => {
  // Follows one enquiry from its creation to its submission, including two attempts that must be
  // refused.
  it('is created once, keeps its answers, and is submitted when nothing is missing', async () => {
    const client = await open('/b2b/xrq/newproduct');
    // New enquiries stand first in the store, so the first entry is the one that opening the page
    // has just created. The object is live: later expectations read its new status and values from
    // the same reference.
    const [enquiry] = requestsOf(client.tenant).enquiries;
    expect(location.pathname).toBe(`/b2b/xrq/newproduct/${enquiry?.EnquiryCode ?? ''}/1`);
    // Comparing the whole list proves that exactly one enquiry was created. The code is null
    // because the server assigns it; the page then puts it into the address.
    expect(sent(client, xrq.SaveNewProductEnquiry)).toEqual([
      {
        UserType_Id: 2,
        UserCode: 'cm',
        Ref_Domain_ID: 20186,
        EnquiryStatus_Id: null,
        EnquiryCode: null,
      },
    ]);

    await answer(client, 'called', 'Hinge');
    await client.click('Submit');
    expect(client.text()).toContain('Not submitted yet');
    // A refused submission must leave the status as it was.
    expect(enquiry?.EnquiryStatus_Id).toBe(1);

    await answer(client, 'for?', 'Doors');
    await client.click('Next');
    await client.tick('No');
    await client.click('Next'); // skips the questions that don't apply after "No"
    expect(client.text()).toContain('How it is made');
    await client.click('Submit'); // opens the last page with a mandatory question
    expect(client.text()).toContain('Price and contact');
    await answer(client, 'E-mail', 'clara@foundry.example');
    await client.click('Submit');

    expect(client.text()).toContain('The enquiry was submitted.');
    expect(enquiry?.EnquiryStatus_Id).toBe(XrqEnquiryStatus.CM_Enquiry_Approved);
    // Exactly four values are stored. Questions that were skipped after "No", or never answered,
    // must not leave empty entries behind.
    expect([...(enquiry?.values.values() ?? [])].map((one) => one.EnquiryFieldValue)).toEqual([
      'Hinge',
      'Doors',
      'No',
      'clara@foundry.example',
    ]);
    // The status is part of the address, so it has to follow the change: it ended in /1 after the
    // creation and ends in /9 now.
    expect(location.pathname).toMatch(/\/9$/);
  });

  it('isn’t created again unasked where no answer came', async () => {
    const client = new TestClient({ user: 'cm', tenant: 'calculator' });
    const count = () => requestsOf(client.tenant).enquiries.length;
    const before = count();
    // With acts set, the server creates the enquiry and yet answers 504. The page can't know
    // whether it exists, so trying again might create a second one.
    const lost = { path: xrq.SaveNewProductEnquiry, times: 1, status: 504, acts: true, delay: 0 };
    client.world.faults.push(lost);
    await client.open('/b2b/xrq/newproduct');
    const { questions } = client.get(ConfirmDialogService);
    // The first round declines and the second agrees. In both, the count is still one above the
    // start while the question is open, so nothing is created before the user has confirmed.
    for (const isSure of [false, true]) {
      // The click is kept as a promise and awaited after the answer, because the question has to
      // be answered while the click is still being handled.
      const pressed = client.click('Try again');
      await expect.poll(questions).toHaveLength(1);
      expect(count()).toBe(before + 1);
      questions()[0]?.answer(isSure);
      await pressed;
    }
    // One enquiry comes from the lost answer and one from the confirmed retry; the declined round
    // adds none.
    expect(count()).toBe(before + 2);
    expect(client.text()).toContain(requestsOf(client.tenant).enquiries[0]?.EnquiryCode);
  });

  // A file or a day that was entered but couldn't be stored is no missing mandatory answer, yet it
  // must hold up the submission, or the user would lose it unnoticed.
  it('isn’t submitted without a file or a day that was entered', async () => {
    const client = await open('/b2b/xrq/newproduct');
    await answer(client, 'called', 'Hinge');
    await answer(client, 'for?', 'Doors');
    await client.click('Next');
    await client.tick('No');
    await client.click('Next');
    await client.click('Next');
    await chooseFile(client, new File(['GIF8'], 'hinge.gif', { type: 'image/gif' }));
    await client.click('Next');
    await answer(client, 'price', '12,50');
    // November has 30 days, so this day doesn't exist. The price before it has a decimal comma,
    // which must be stored as a point: '12,50' becomes '12.50'.
    await answer(client, 'needed', '31/11/2027');
    await client.click('Next');
    await answer(client, 'E-mail', 'clara@foundry.example');

    // Looks the field up anew on each call, as submitting can move to another page of the form.
    // Fields of the other pages stay in the document, marked as hidden.
    const here = () => client.element().querySelector('app-request-field:not([hidden])');
    await client.click('Submit');
    expect(client.text()).toContain('Not submitted yet');
    // The first submission leads to the page with the file. Once its message is closed, the next
    // one gets as far as the day.
    expect(here()?.parentElement?.textContent).toContain('hinge.gif');
    await client.click('Close');
    await client.click('Submit');
    const day = client.element().querySelector<HTMLInputElement>('app-day-field input');
    expect(day?.closest('[hidden]')).toBeNull();
    // The impossible day stays in its box as typed, so that it can be corrected. Until then,
    // leaving the page must warn of the loss.
    expect(day?.value).toBe('31/11/2027');
    expect(warnsOfLoss()).toBe(true);
    await answer(client, 'needed', '30/11/2027');
    await client.click('Submit');
    expect(warnsOfLoss()).toBe(false);
    expect(client.text()).toContain('The enquiry was submitted.');
    const [enquiry] = requestsOf(client.tenant).enquiries;
    const stored = [...(enquiry?.values.values() ?? [])].map((one) => one.EnquiryFieldValue);
    expect(stored).toEqual(expect.arrayContaining(['12.50', '2027-11-30']));
  });

  it('says which answer is not saved, and tries again', async () => {
    const client = await open('/b2b/xrq/newproduct/ENQ2001/1');
    const path = xrq.SaveEnquiryFormFieldValue;
    // A single fault: the first saving fails and the retry gets through. In between, the enquiry
    // must not be submitted, since the server still holds the old answer.
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await answer(client, 'called', 'Hinge 2');
    expect(client.text()).toContain('Not saved.');
    await client.click('Submit');
    expect(client.text()).toContain('Not submitted yet');
    await client.click('Try again');
    expect(client.text()).toContain('Saved');
  });

  it('stores the newest text, however slowly the server answers', async () => {
    const client = await open('/b2b/xrq/newproduct/ENQ2001/1');
    const path = xrq.SaveEnquiryFormFieldValue;
    // The first saving succeeds but is held back by 60 ms. If the two savings overtook each other,
    // the older 'Hin' would be stored last and win.
    client.world.faults.push({ path, times: 1, status: 200, delay: 0, wait: 60 });
    await Promise.all([answer(client, 'called', 'Hin'), answer(client, 'called', 'Hinge')]);
    // Both answers can be on the screen before the server has them, so the store is read only
    // after the page has stopped saying that it saves.
    await expect.poll(() => client.text()).not.toContain('Saving');
    const enquiry = requestsOf(client.tenant).enquiries.find(
      (one) => one.EnquiryCode === 'ENQ2001',
    );
    expect([...(enquiry?.values.values() ?? [])][0]?.EnquiryFieldValue).toBe('Hinge');
  });

  it('stores nothing for whoever only reads it', async () => {
    const client = await open('/b2b');
    const { enquiries, forms } = requestsOf(client.tenant);
    // These values are written differently from what the form itself would send: '12.5' instead of
    // '12.50', and a day with a time. A field that tidies its value on display could take that for
    // a change and save it.
    const stored = {
      price: '12.5',
      needed: '2027-11-30T00:00:00',
      material: 'Bronze',
      finish: 'Raw',
    };
    for (const {
      FormCreatorFieldCode: code,
      FormCreatorFieldName: name,
    } of forms[0]?.sections.flatMap(({ fields }) => fields) ?? []) {
      // A field gets a stored value if its name contains one of the words. Other fields find
      // nothing, leave the value undefined and are skipped.
      const [, EnquiryFieldValue] =
        Object.entries(stored).find(([word]) => name.includes(word)) ?? [];
      if (EnquiryFieldValue)
        enquiries[0]?.values.set(code, fieldValue(code, { EnquiryFieldValue }));
    }
    await client.open('/b2b/xrq/newproduct/ENQ2001/1');
    // Goes through the pages up to the last, which asks for the e-mail, so that the prepared
    // fields are all shown once.
    for (let slide = 0; slide < 6; slide++) await client.click('Next');
    expect(client.text()).toContain('E-mail');
    // Leaving is part of the test: a field that saves when it is left would send its request here.
    await client.open('/b2b/xrq/managerequest');
    expect(location.pathname).toBe('/b2b/xrq/managerequest');
    expect(sent(client, xrq.SaveEnquiryFormFieldValue)).toEqual([]);
  });

  // The way back works because the history gets the number and the status in its query parameters
  // and builds the enquiry's address from both.
  it('leads to its history and back', async () => {
    const client = await open('/b2b/xrq/newproduct/ENQ2001/1');
    await client.click('History');
    expect(client.text()).toContain('Replies to enquiry ENQ2001');
    await client.click('Enquiry ENQ2001');
    expect(location.pathname).toBe('/b2b/xrq/newproduct/ENQ2001/1');
  });

  it('can be withdrawn though answers are missing, and then only read', async () => {
    const client = await open('/b2b/xrq/newproduct', 'pgm');
    // No question has been answered, so this shows that withdrawing skips the check that
    // submitting makes. The click on the dialog's button is a plain DOM click and needs settle()
    // before the results are read.
    await client.click('Withdraw');
    client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
    await client.settle();
    expect(requestsOf(client.tenant).enquiries[0]?.EnquiryStatus_Id).toBe(3);
    expect(client.text()).toContain('can only be read');
    expect(
      client.element().querySelector<HTMLInputElement>('app-request-field input')?.readOnly,
    ).toBe(true);
  });
});

// The role is kept in a service that outlives the page. Without a reset at signOut, the next user
// would start as PGM.
it('takes the role of one user away when the next signs in', async () => {
  const client = await open('/b2b/xrq', 'both');
  await client.click('As PGM');
  const service = client.get(XrqManageRequestService);
  expect(service.getUserType()).toBe('PGM');
  client.get(EventBus).publish('signOut');
  expect(service.getUserType()).toBe('CM');
});

describe('the list of enquiries', () => {
  const rows = (client: TestClient) => client.element().querySelectorAll('tbody tr').length;

  // A count takes effect with the click, whereas a ticked gateway waits for the button. Hence the
  // rows stay at 6 after the tick and change to 10 only when the filter is applied.
  it('narrows by counts at once, and by gateways when asked', async () => {
    const client = await open('/b2b/xrq');
    await client.click('Awaiting approval');
    expect(rows(client)).toBe(6);
    await client.tick('Withdrawn by CM');
    expect(rows(client)).toBe(6);
    await client.click('Filter by what is ticked (1)');
    expect(rows(client)).toBe(10);
    await client.click('Clear all filters');
    expect(client.element().querySelector('[aria-pressed=true].m-widget24')).toBeNull();
  });

  it('flags an enquiry only once the server has', async () => {
    const client = await open('/b2b/xrq');
    // Queries again on each use, because the list may have been drawn anew after a request.
    const flag = () => client.element().querySelectorAll<HTMLElement>('.flag')[1];
    const path = xrq.SaveEnquiryFlag;
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    flag()?.click();
    await client.settle();
    // The button must not run ahead: after the 500 it still shows the old state, and the second
    // click, which meets no fault, sets the flag.
    expect(flag()?.getAttribute('aria-pressed')).toBe('false');
    flag()?.click();
    await client.settle();
    expect(flag()?.getAttribute('aria-pressed')).toBe('true');
  });

  it('shows an enquiry that was created though no answer came', async () => {
    const client = await open('/b2b/xrq');
    const path = xrq.SaveNewProductEnquiry;
    // The creation succeeds on the server while its answer is lost. The enquiry can appear only if
    // the list is loaded again after the failure too.
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
    await client.click('New enquiry');
    const [created] = requestsOf(client.tenant).enquiries;
    expect(client.text()).toContain(created?.EnquiryCode);

    const lost = { times: 1, status: 504, delay: 0 };
    const list = { path: xrq.GetProductEnquiryByUser, ...lost };
    // This time the list's own request fails as well, so the page knows neither the new enquiry
    // nor the current list.
    client.world.faults.push({ path, ...lost, acts: true }, list);
    const counts = () => client.element().querySelector('.status-filter')?.textContent;
    const before = counts();
    await client.click('New enquiry');
    await client.click('Try again');
    expect(client.text()).toContain('could not be loaded');
    // A failed loading leaves the earlier counts in place instead of showing zeros.
    expect(counts()).toBe(before);
    // Flagging must end with the newest enquiry on the screen, although the loading before it had
    // failed.
    client.element().querySelector<HTMLElement>('.flag')?.click();
    await client.settle();
    expect(client.text()).toContain(requestsOf(client.tenant).enquiries[0]?.EnquiryCode);
  });

  // After a change of role the old counts belong to the other role. They have to disappear when
  // the new ones can't be loaded, and return with that role's own statuses.
  it('counts nothing that it couldn’t load', async () => {
    const client = await open('/b2b/xrq', 'both');
    const path = xrq.GetProductEnquiryByUser;
    client.world.faults.push({ path, times: 1, status: 504, delay: 60 });
    await client.click('As PGM');
    expect(client.element().querySelector('.status-filter')).toBeNull();
    await client.click('Try again');
    expect(client.element().querySelector('.status-filter')?.textContent).toContain('Draft of PGM');
  });

  it('shows the role chosen last, also when the other’s enquiries come late', async () => {
    const client = await open('/b2b/xrq', 'both');
    const path = xrq.GetProductEnquiryByUser;
    // The answer for PGM takes 60 ms. The pause of 20 ms lets that request go out before CM is
    // chosen, and the pause of 100 ms lets the late answer arrive, which must then be ignored.
    client.world.faults.push({ path, times: 1, status: 200, delay: 60 });
    // Gives the text of the rows here and not their number, since both roles could have equally
    // many enquiries.
    const rows = () => client.element().querySelector('tbody')?.textContent;
    const before = rows();
    const first = client.click('As PGM');
    await new Promise((resolve) => setTimeout(resolve, 20));
    await Promise.all([first, client.click('As CM')]);
    await new Promise((resolve) => setTimeout(resolve, 100));
    await client.settle();
    expect(rows()).toBe(before);
    // The types 2, 1 and 2 stand for CM, PGM and CM again. They prove that the second choice sent
    // a request of its own while the first was still open.
    expect(sent(client, path).map(({ UserType_Id }) => UserType_Id as number)).toEqual([2, 1, 2]);
  });

  // Covers a user without a role and two with a single other one. Without a role no user type may
  // be sent, the page says so, and no request can be started. The switch to PGM is missing for all
  // three.
  it.each([
    ['hcm', undefined],
    ['xrq', 3],
    ['supplier', 4],
  ])('asks for %s with the user type %s', async (user, userType) => {
    const client = await open('/b2b/xrq', user);
    const [request] = sent(client, xrq.GetProductEnquiryByUser) as { UserType_Id?: number }[];
    expect(request?.UserType_Id).toBe(userType);
    expect(client.text().includes('no role')).toBe(userType === undefined);
    expect(client.text().includes('New request')).toBe(userType !== undefined);
    expect(client.text()).not.toContain('As PGM');
  });
});

it('changes the role of somebody who has two, until the next sign-in', async () => {
  const client = await open('/b2b/newreqpage', 'both');
  await client.click('PGM');
  expect(location.pathname).toBe('/b2b/xrq/managerequest');
  // Takes the first request for the list, so it also fails if the list had been asked for in the
  // old role before the change took effect.
  const [request] = sent(client, xrq.GetProductEnquiryByUser) as { UserType_Id?: number }[];
  expect(request?.UserType_Id).toBe(1);
});

it('keeps what was added to an example while one looks at its other steps', async () => {
  const client = await open('/b2b/supplier');
  const find = (selector: string) => client.element().querySelector<HTMLInputElement>(selector);
  const press = async (selector: string) => {
    find(selector)?.click();
    await client.settle();
  };
  // Both selectors take the first match in the action bar. The second fits any button there, so it
  // depends on the way back standing before the way onward.
  const [onward, back] = ['dialog .action-bar .ant-btn-primary', 'dialog .action-bar .ant-btn'];
  await client.click('What the product must do');
  await press(onward);
  await press('dialog .level .ant-btn');
  // A function, because the input is removed with its step and created again later. A kept element
  // would still hold its text and prove nothing.
  const row = () => find('.requirements .ant-input');
  const added = row();
  await client.fill(added, 'Colour fast');
  await press(onward);
  // Makes sure that the step was really left; its text must then come from state outside the
  // input.
  expect(row()).toBeNull();
  await press(back);
  expect(row()?.value).toBe('Colour fast');
});

describe('checklist groups', () => {
  const openGroups = async () => {
    const client = new TestClient({ user: 'admin', tenant: 'calculator' });
    await client.openEntry('checklistgroups');
    return client;
  };
  // Returns the store's own array and no copy, so a test can also change it behind the page's
  // back.
  const groups = (client: TestClient) => requestsOf(client.tenant).groups;

  it('are switched, and keep their texts', async () => {
    const client = await openGroups();
    client.element().querySelector<HTMLElement>('[aria-label^="Deactivate"]')?.click();
    await client.settle();
    expect(groups(client)[0]).toMatchObject({
      IsActive: false,
      CheckListGroupName: 'Enquiry: papers',
    });
    expect(client.element().querySelector('tbody tr')?.textContent).toContain('Inactive');
    // The request carries just the code and the new state; the texts are empty and the sequence is
    // 0. The server must not write those over the group, which is why its name is checked as well.
    expect(sent(client, checkListgroup.activateDeactivateChecklistGroup)).toEqual([
      {
        objChecklistGroup: {
          CheckListGroupCode: '1',
          GatewayCode: '',
          CheckListGroupIdentifier: '',
          CheckListGroupSequence: 0,
          CheckListGroupName: '',
          IsActive: false,
        },
        UserCode: 'admin',
        UserType_Id: 0,
        Ref_Domain_ID: '20186',
        EnquiryCode: '',
        EnquiryStatus_Id: 0,
        IsTest: false,
      },
    ]);
  });

  it('get the next number, and no name twice', async () => {
    const client = await openGroups();
    await client.click('New checklist group');
    await client.choose('group-gateway', 'Review');
    await client.type('Name', 'Enquiry: papers');
    await client.click('Save');
    expect(client.text()).toContain('Another group has this name.');
    await client.type('Name', 'Tests');
    const path = checkListgroup.validateChecklistGroupName;
    // The check of the name fails once. The page can't tell then whether the name is free, so it
    // must stop before saving and ask for another try.
    client.world.faults.push({ path, times: 1, status: 504, delay: 0 });
    await client.click('Save');
    expect(client.text()).toContain('No answer came. Please try again.');
    await client.click('Save');
    // New groups are appended, unlike enquiries, which come first. The sequence 26 was never
    // typed: the group receives it in the course of saving.
    expect(groups(client).at(-1)).toMatchObject({
      CheckListGroupName: 'Tests',
      CheckListGroupSequence: 26,
      GatewayCode: 'GTW2',
    });
    expect(client.text()).toContain('The checklist group was saved.');
  });

  it('take their own new name again when the answer to it got lost', async () => {
    const client = await openGroups();
    await client.click('Enquiry: papers');
    await client.type('Name', 'Papers');
    const path = checkListgroup.saveChecklistGroup;
    // The new name is stored although the page sees a failure. On the second attempt 'Papers' is
    // already taken, but by this very group, and that must not count as a duplicate.
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
    await client.click('Save');
    expect(groups(client)[0]?.CheckListGroupName).toBe('Papers');
    await client.click('Save');
    expect(client.text()).toContain('The checklist group was saved.');
  });

  it('count as deleted when another tab has deleted them already', async () => {
    const client = await openGroups();
    const press = async (selector: string) => {
      client.element().querySelector<HTMLElement>(selector)?.click();
      await client.settle();
    };
    await press('[aria-label="Delete: Enquiry: papers"]');
    // Removes the group from the store while the dialog is open, as another tab would. Doing it
    // before the dialog opens would test something else.
    groups(client).shift();
    await press('dialog[open] .ant-btn-primary');
    // The aim of the user is reached either way, so the row goes, and a message tells that the
    // entry was gone already.
    expect(client.text()).not.toContain('Enquiry: papers');
    expect(client.text()).toContain('This entry is no longer in the list');
  });
});
