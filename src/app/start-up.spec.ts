import { TestClient } from '#testing/test-client';

describe('start', () => {
  it('says that the service cannot be reached, and starts afresh', async () => {
    const client = new TestClient();
    client.online = false;
    await client.open('/login');
    expect(client.text()).toContain('cannot be reached');

    client.online = true;
    await client.click('Try again');

    expect(client.text()).toContain('Sign in');
  });
});
