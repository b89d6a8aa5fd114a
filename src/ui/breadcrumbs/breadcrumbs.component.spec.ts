/*
 * Opens a small tree of routes in a demo tenant and checks where the breadcrumbs lead, by link, by
 * Back button and by the phone's back button. The pages enter themselves into the real
 * BreadcrumbService as they are created, so the trail grows through navigation as in the app.
 * open() starts three levels deep and returns helpers that press something, wait for the client to
 * settle and tell the address reached. The last test uses the service alone, to check what it
 * stores.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, RouterOutlet, type Routes } from '@angular/router';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { BrowserDevice } from '#core/device/browser-device';
import { askBeforeLeaving, Leaving } from '#core/leaving';
import { newWorld } from '#demo-server/new-world';
import { TestClient } from '#testing/test-client';
import { BreadcrumbsComponent } from './breadcrumbs.component';

@Component({
  template: '<app-base-breadcrumbs /><router-outlet />',
  imports: [BreadcrumbsComponent, RouterOutlet],
})
class Frame {}

/** A page that enters itself into the trail, and may have others below it. */
@Component({ template: '<router-outlet />', imports: [RouterOutlet] })
class Page {
  /**
   * The trail is entered on creation, so a page that stays alive above its children doesn't enter
   * itself again. Pages without a trail in their data, such as index, add nothing.
   */
  constructor() {
    const { trail } = inject(ActivatedRoute).snapshot.data as { trail?: [string, string, boolean] };
    if (!trail) return;
    const [label, url, isRoot] = trail;
    inject(BreadcrumbService).add(label, url, 'E-learning', 'elearn', '', isRoot, isRoot);
  }
}

/**
 * The children key is left out altogether when there are none, so that a leaf route has no such
 * property.
 */
const page = (path: string, trail?: [string, string, boolean], children?: Routes) => ({
  path,
  component: Page,
  data: { trail },
  ...(children && { children }),
});
/** The course is called like the key of a text. */
const courses = page(
  'courses/:id',
  ['Cranes', 'courses/7', false],
  [page('details/:id', ['SAVE', 'details/8', false])],
);
/**
 * The clearhistory page is the empty stop that navigateBack() makes on the learner's side. Without
 * this route the steps back would fail there.
 */
const pages: Routes = [
  page('index'),
  page('clearhistory'),
  page('elearn', ['E-learning', '/elearn/', true], [courses]),
];
const routes: Routes = [{ path: 'b2b', component: Frame, children: pages }];

/**
 * Changes the first tenant's settings before the client is made, then opens the deepest page. The
 * device is a real BrowserDevice except for onBack, which hands the component's handler to the
 * test.
 */
async function open(settings: Record<string, string> = {}) {
  const world = newWorld();
  Object.assign(world.tenants[0]?.settings ?? {}, settings);
  let pressBackButton = (): void => undefined;
  const onBack = (_priority: number, handler: () => void) => {
    pressBackButton = handler;
    return () => undefined;
  };
  const client = new TestClient({ world, device: Object.assign(new BrowserDevice(), { onBack }) });
  const router = client.get(Router);
  router.resetConfig(routes);
  await client.open('/b2b/elearn/courses/7/details/8');
  const links = () => [...client.element().querySelectorAll('.breadcrumb1 a')];
  return {
    client,
    // Reads the variable at the time of the press, so it calls the handler registered last.
    pressBackButton: () => pressBackButton(),
    trail: () => links().map((link) => link.textContent),
    press: async (name: string) => {
      // A name that no link has, such as "Back", falls through to the button.
      const link = links().find(({ textContent }) => textContent === name);
      const back = client.element().querySelector('.breadcrumb1 button');
      ((link ?? back) as HTMLElement).click();
      await client.settle();
      return router.url;
    },
  };
}

it('leads back step by step, and home at the end', async () => {
  const { trail, press } = await open();
  expect(trail()).toEqual(['E-learning', 'Cranes', 'SAVE']);

  // Three ways of going back in turn: openEntry() for the entry before, gotoMain() for the
  // module's page, and the home path once the trail has no entries of its own.
  expect(await press('Back')).toBe('/b2b/elearn/courses/7');
  expect(trail()).toEqual(['E-learning', 'Cranes']);
  expect(await press('Back')).toBe('/b2b/elearn');
  expect(trail()).toEqual(['E-learning']);
  expect(await press('Back')).toBe('/b2b/index');
  expect(trail()).toEqual([]);
});

it('still leads back for whoever was asked and stays', async () => {
  const { client, press, trail } = await open();
  // An open page keeps the route config it was matched with, so the wrapped routes are set first
  // and the page is opened after that.
  client.get(Router).resetConfig(askBeforeLeaving(routes));
  await press('E-learning');
  const release = client.get(Leaving).askWith(() => 'LEAVE_UNSAVED');
  const { questions } = client.get(ConfirmDialogService);
  // Twice, because the first refusal must leave the trail fit for another step back.
  for (let time = 0; time < 2; time++) {
    const pressed = press('Back'); // it waits for the answer
    await expect.poll(questions).toHaveLength(1);
    questions()[0]?.answer(false);
    expect(await pressed).toBe('/b2b/elearn');
    expect(trail()).toEqual(['E-learning']);
  }
  release();
  expect(await press('Back')).toBe('/b2b/index');
  expect(trail()).toEqual([]);
});

it('opens any page of the trail', async () => {
  const { press } = await open();
  // SAVE is the page that shows already, so navigatePage() does nothing and the address stays.
  expect(await press('SAVE')).toBe('/b2b/elearn/courses/7/details/8');
  expect(await press('Cranes')).toBe('/b2b/elearn/courses/7');
  expect(await press('E-learning')).toBe('/b2b/elearn');
});

it('reads the trail that routes tell of themselves', async () => {
  const { client } = await open();
  const router = client.get(Router);
  const children = [{ path: 'details/:id', component: Page, data: { breadcrumb: 'Details' } }];
  const course = { path: 'course/:id', component: Page, data: { breadcrumb: 'Course' }, children };
  router.resetConfig([{ path: 'b2b', component: Frame, children: [course] }]);
  await client.open('/b2b/course/7/details/8');
  // Made without its template, since only getBreadcrumbs() is wanted; inject() still needs a
  // context. The route b2b has no breadcrumb, so its segment is missing from the addresses below.
  const trail = TestBed.runInInjectionContext(() => new BreadcrumbsComponent());
  expect(trail.getBreadcrumbs(router.routerState.root)).toMatchObject([
    { label: 'Course', url: '/course/7', params: { id: '7' } },
    { label: 'Details', url: '/course/7/details/8', params: { id: '8' } },
  ]);
});

it('stays on the list of a tenant that has a single topic', async () => {
  const { press } = await open({
    rbtCompleteVersionOfLMS: 'No',
    ddlTopicStructure: 'Single Topic Multiple LI',
  });
  expect(await press('Back')).toBe('/b2b/elearn/courses/7');
  // One entry is left in the trail by now, so isFixed() holds and the step back ends before it
  // navigates.
  expect(await press('Back')).toBe('/b2b/elearn/courses/7');
});

it('follows the phone’s back button, unless the page does', async () => {
  const { client, pressBackButton } = await open();
  const trail = client.get(BreadcrumbService);
  trail.isGoback = false;
  pressBackButton();
  await client.settle();
  // Two entries for the three links seen above: the module's own page is shown as a link but isn't
  // counted among the breadcrumbs.
  expect(trail.breadcrumbs).toHaveLength(2);

  trail.isGoback = true;
  pressBackButton();
  await client.settle();
  expect(trail.breadcrumbs).toHaveLength(1);
});

it('lets the phone’s back button close the header’s search first', async () => {
  const { client, pressBackButton } = await open();
  const search = document.createElement('form');
  search.className = 'search open';
  client.element().append(search);
  // Closing the search uses up the press, so goback() isn't reached and both entries remain.
  pressBackButton();
  await client.settle();
  expect(client.get(BreadcrumbService).breadcrumbs).toHaveLength(2);
});

it('stores the trails of the newest addresses only, and of none from before', () => {
  const client = new TestClient({ stored: { [`${location.origin}/b2b/old`]: '[]' } });
  for (let id = 0; id < 30; id++) {
    // Trails are stored under the full address, so changing it without the router is enough to get
    // thirty different keys.
    history.replaceState(null, '', `/b2b/elearn/courses/${id}`);
    client.get(BreadcrumbService).add(`Topic ${id}`, `courses/${id}`, '', 'elearn', '', true);
  }
  const kept = Object.keys(localStorage).filter((key) => key.startsWith(location.origin));
  expect(kept).toHaveLength(10);
  expect(JSON.parse(localStorage.getItem(location.href) ?? '')).toEqual([
    expect.objectContaining({ label: 'Topic 29', url: 'courses/29', isRoot: false }),
  ]);
});
