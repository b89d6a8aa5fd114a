import { bootstrapApplication } from '@angular/platform-browser';
import { Device } from '#core/device/device';
import { loadDevice } from '#core/device/load-device';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { loadPages } from './app/app.routes';

// The table of all pages beside the app, unless somebody only comes to sign in.
if (location.pathname !== '/login') void loadPages().catch(() => undefined); // asked for again

const page = document.documentElement.classList;

async function start(): Promise<void> {
  const [device] = await Promise.all([loadDevice(), stylesheets()]);
  void document.fonts.load('1em "IBM Plex Sans Variable"'); // the loader does without it
  if (page.contains('not-started')) return; // files are missing; the start page says so
  const providers = [...appConfig.providers, { provide: Device, useValue: device }];
  await bootstrapApplication(AppComponent, { providers });
  page.remove('starting');
}

/** They arrive beside the code; no page shows without them. */
function stylesheets(): Promise<unknown> {
  const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')];
  return Promise.all(
    links.map(async (link) => {
      if (!link.sheet) await new Promise((end) => (link.onload = link.onerror = end));
    }),
  );
}

start().catch((error: unknown) => {
  console.error(error);
  page.add('not-started');
});
