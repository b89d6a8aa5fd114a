import { demoPassword } from '#demo-server/demo-accounts';
import { loginModule } from '#protocol/sign-in';
import { addmodifyuser } from '#protocol/users';
import { TestClient } from '#testing/test-client';

async function chooseSite(client: TestClient, host: string): Promise<void> {
  const site = client.element().querySelector('select#site') as HTMLSelectElement;
  site.value = host;
  site.dispatchEvent(new Event('change'));
  await client.settle();
}

async function signIn(client: TestClient): Promise<void> {
  await client.type('Username', 'learner');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
}

it('signs in at the country site that was chosen', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  await chooseSite(client, '127.0.0.6');
  expect(client.text()).toContain('Foundry');
  await signIn(client);
  const sent = client.requests.find(({ url }) => url.endsWith(loginModule.signIn));
  expect(sent?.body).toMatchObject({ DomainID: 20186 });
});

it('stays at the present site when another one can’t be reached', async () => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  client.online = false;
  await chooseSite(client, '127.0.0.6');
  expect(client.text()).toContain('Something went wrong');
  client.online = true;
  await signIn(client);
  const sent = client.requests.find(({ url }) => url.endsWith(addmodifyuser.loginProcess));
  expect(sent?.body).toMatchObject({ domainID: 20185, domainurl: '127.0.0.7' });
});
