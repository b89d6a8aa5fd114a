/*
 * Runs the sign-in through ADFS against the demo server, up to the claims in the token, and checks
 * what is turned away: a code with a wrong state, and tokens that hold no claims. The tests that
 * need a code share a helper, which ends with the page on the address that the sign-in page
 * answered with.
 */
import { firstValueFrom } from 'rxjs';
import { answerPage } from '#demo-server/answer-page';
import { demoPassword } from '#demo-server/demo-accounts';
import { outsideUrl } from '#demo-server/tenants';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { ADFSTokenService } from './adfs-token.service';
import { EncryptedStorage } from './encrypted-storage';
import { MultiTenancy } from './multi-tenancy';

/** Leaves for the company's sign-in, fills it in, and comes back to the address it names. */
async function signInAtAdfs(client: TestClient): Promise<ADFSTokenService> {
  await client.get(MultiTenancy).initMultiTenancy();
  const storage = client.get(EncryptedStorage);
  // Host and client have to be stored before `authorize`, which copies them into its configuration
  // first.
  storage.set(enAppSession.adfsHostURL, outsideUrl(client.tenant, location.origin));
  storage.set(enAppSession.adfsClientID, 'demo-client-of-northline');
  const adfs = client.get(ADFSTokenService);
  await adfs.authorize();
  const body = new URLSearchParams({ name: 'learner', password: demoPassword }).toString();
  const url = client.left[0] ?? '';
  const reply = answerPage(client.world, { method: 'POST', url, headers: {}, body });
  // The service takes code and state from `location.search` unless they are given.
  history.replaceState(null, '', reply?.headers?.['location']);
  return adfs;
}

it('brings the claims of the one who signed in there', async () => {
  const adfs = await signInAtAdfs(new TestClient({ tenant: 'external' }));
  expect(location.pathname).toBe('/home');

  const reply = await firstValueFrom(adfs.fetchTokenUsingAuthCodeFlowMobile());

  const { access_token: token } = JSON.parse(reply) as { access_token: string };
  expect(adfs.validateAccessToken(token)).toMatchObject({
    email: 'ana.lindqvist@northline.example',
  });
});

// Only the state is wrong here: "" is refused as empty, "another" because it differs from the
// stored one. The refusal comes through the Observable, not as a throw of the call.
it.each(['', 'another'])('refuses a code that comes back with the state "%s"', async (state) => {
  const adfs = await signInAtAdfs(new TestClient({ tenant: 'external' }));
  const reply = adfs.fetchTokenUsingAuthCodeFlowMobile(adfs.getAuthCode(), state);
  await expect(firstValueFrom(reply)).rejects.toThrow('belongs to no sign-in');
});

// The last token's middle part parses, but to the number 5, so the check for an object drops it.
it.each(['', 'no token', 'a.b.c', `a.${btoa('5')}.c`])('reads no claims from "%s"', (token) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect(new TestClient().get(ADFSTokenService).validateAccessToken(token)).toBeUndefined();
  expect(warn).toHaveBeenCalledWith('Dropping unverified accessToken');
  warn.mockRestore();
});
