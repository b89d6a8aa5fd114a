/*
 * Shows the alert above a router outlet and follows how long its message lives across navigations.
 * The first two tests call `open`, which swaps in a small route tree before it navigates, then
 * write to the alert service and read the regions. The last one runs the app's own routes with a
 * failing rights request.
 */
import { Component } from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { AlertService } from '#core/alert.service';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';
import { AlertComponent } from './alert.component';

@Component({ template: '<app-alert /><router-outlet />', imports: [AlertComponent, RouterOutlet] })
class Frame {}

/**
 * It renders nothing, so an empty `client.text()` proves that no message is left.
 */
@Component({ template: '' })
class AnyPage {}

async function open() {
  const client = new TestClient();
  const router = client.get(Router);
  // The guard on `saved` returns a URL, so the router goes on to `/b2b/list`. That path must stand
  // before `**`, as the first match wins.
  const children = [
    { path: 'saved', canActivate: [() => router.parseUrl('/b2b/list')], component: AnyPage },
    { path: '**', component: AnyPage },
  ];
  router.resetConfig([{ path: 'b2b', component: Frame, children }]);
  await client.open('/b2b/form');
  return { client, alerts: client.get(AlertService) };
}

it('shows a message until the next page opens', async () => {
  const { client, alerts } = await open();
  alerts.error('Nothing was saved');
  await client.settle();
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain(
    'Nothing was saved',
  );

  await client.open('/b2b/list');
  expect(client.text()).toBe('');
});

it('keeps a message for one page, also when that sends on to another', async () => {
  const { client, alerts } = await open();
  // With `true` the message outlives the next navigation, and the redirect inside it must not use
  // that up.
  alerts.success('Course saved', true);
  await client.open('/b2b/saved');
  expect(client.element().querySelector('[role=status]')?.textContent).toContain('Course saved');

  await client.open('/b2b/form');
  expect(client.text()).toBe('');
});

it('offers another try where a page without list or form got no rights', async () => {
  const client = new TestClient({ user: 'admin' });
  const lost = { path: common.getUserMenuRoles, times: 3, status: 503, delay: 0 };
  client.world.faults.push(lost);
  await client.openEntry('communication/triggeraudience');
  expect(client.text()).toContain('Your account’s rights could not be loaded');
  await client.click('Try again');
  expect(client.text()).not.toContain('could not be loaded');
  expect(client.text()).toContain('Send');
});
