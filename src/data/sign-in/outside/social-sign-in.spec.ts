import { outsideOf } from '#demo-server/outside/memory';
import { firstValueFrom } from 'rxjs';
import { CommonService } from '#core/common.service';
import { answerPage } from '#demo-server/answer-page';
import { linkedIn } from '#protocol/sign-in/social-sign-in';
import { ProviderPage } from '#testing/provider-page';
import { TestClient } from '#testing/test-client';
import { SocialSignInService } from './social-sign-in.service';

const certificate = ['LMS', 'Cranes & hooks', '1 June', '90%', 'Ana Lindqvist', ''] as const;

async function signInToLinkedIn(name: string) {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/index');
  const page = new ProviderPage();
  const service = client.get(SocialSignInService);
  service.signIn('LinkedIn');
  const user = firstValueFrom(service.signInResponse());
  ProviderPage.handOver(page.leadBack(client.world, name));
  return { client, service, user: await user };
}

it.each([
  ['ana@mail.example', 'Ana Lindqvist'],
  ['sofia@mail.example', 'Sofia'],
])('tells who %s is', async (email, name) => {
  const { service, user } = await signInToLinkedIn(email);
  expect(user).toMatchObject({ email, name, provider: 'LINKEDIN' });
  expect([service.user, service.loggedIn]).toEqual([user, true]);
});

it('shows a certificate and posts it, or fails', async () => {
  const { client, service } = await signInToLinkedIn('ana@mail.example');
  const path = await firstValueFrom(service.getcertificateforpreview(...certificate));
  const picture = await client.get(CommonService).decryptUrlString(path);
  const url = `${location.origin}/${picture}`;
  const shown = answerPage(client.world, { method: 'GET', url, headers: {}, body: '' });
  expect(shown?.text).toContain('Cranes &amp; hooks');

  const share = () => service.shareCertificateOnLinkedIN('I did it', 'A', 'B', ...certificate);
  await expect(share()).resolves.toBe(true);
  const { pictures, posts } = outsideOf(client.world);
  expect([...pictures.values()]).toMatchObject([{ certificate: 'Ana Lindqvist: Cranes & hooks' }]);
  expect(posts).toMatchObject([{ author: 'urn:li:person:m-1', lifecycleState: 'PUBLISHED' }]);

  client.world.faults.push({ path: linkedIn.uploadAssets, times: 1, status: 500, delay: 0 });
  await expect(share()).rejects.toBeDefined();
  expect(posts).toHaveLength(1);
});
