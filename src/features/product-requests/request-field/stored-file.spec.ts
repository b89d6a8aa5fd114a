/*
 * Signs in to the demo server, stores three different paths as the answer to a file question, and
 * checks which link the form shows for each.
 */
import { fieldValue } from '#demo-server/subjects/product-requests/demo-enquiries';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { TestClient } from '#testing/test-client';

it('lets a reviewer open the file that came with an enquiry, and no other address', async () => {
  const client = new TestClient({ user: 'xrq', tenant: 'calculator' });
  const { enquiries, forms } = requestsOf(client.tenant);
  const enquiry = enquiries.find((one) => one.EnquiryStatus_Id === 9);
  const question = forms[0]?.sections
    .flatMap(({ fields }) => fields)
    .find(({ fieldControlTypeInfo: type }) => type.ControlTypeName === 'typeFileUpload');
  const code = question?.FormCreatorFieldCode ?? '';
  const links = [];
  for (const path of ['', 'Download/ProductRequest/1/hinge.pdf', 'https://other.example/a.pdf']) {
    // The path is stored before the enquiry is opened, so that the form loads with it.
    enquiry?.values.set(code, fieldValue(code, { EnquiryFieldValue: path }));
    await client.open('/b2b/xrq/managerequest');
    await client.open(`/b2b/xrq/newproduct/${enquiry?.EnquiryCode ?? ''}/9`);
    // A slide's fields aren't in the page before it opens, so the link is looked up after these
    // steps.
    for (let slide = 0; slide < 6; slide++) await client.click('Next');
    links.push(client.element().querySelector<HTMLAnchorElement>('app-request-field a')?.href);
  }
  const own = new URL('/', document.baseURI).href;
  // An empty answer gives no link. A full address is appended to the app's own origin as a path,
  // so it doesn't lead to the other host.
  expect(links).toEqual([
    undefined,
    `${own}Download/ProductRequest/1/hinge.pdf`,
    `${own}https://other.example/a.pdf`,
  ]);
});
