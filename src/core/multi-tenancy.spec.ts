import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { MultiTenancy } from './multi-tenancy';

it('lets a phone speak only with the server whose certificate fits', async () => {
  const phone = new TestPhone();
  const tenancy = new TestClient({ device: phone }).get(MultiTenancy);

  phone.answers.certificate = 'CONNECTION_NOT_SECURE';
  await expect(tenancy.initMultiTenancy()).rejects.toThrow('SSL pinning mismatch');

  phone.answers.certificate = 'CONNECTION_SECURE';
  await tenancy.initMultiTenancy();
  expect(tenancy.domainID).toBe('20184');
});
