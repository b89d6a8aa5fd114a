/*
 * Checks a table of navigations in two steps: first that targetAddress turns the words a page
 * navigates by into the expected address, then that the router opens the expected page at that
 * address. Rows from the JSON file are spread over the business models and have their placeholders
 * filled before any test runs. The second test repeats this for three tenants and adds plain
 * addresses and the prefixless ones of the older administration page. Misses are gathered, so one
 * run names them all.
 */
import { reflectComponentType, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type ActivatedRouteSnapshot, Router, type Routes } from '@angular/router';
import { MultiTenancy } from '#core/multi-tenancy';
import { targetAddress } from '#core/target-address';
import { TestClient } from '#testing/test-client';
import { routes } from './app.routes';
import { pages } from './pages';
import table from './navigations.cases.json';

/** Encrypted ids; by chance one holds a business model. */
const ids: Record<string, string> = {
  $id1: 'VTJGc2RHVmtYMTg1N1NMTnRNUCtRYi9oT1NPMVk1S3lWNlc2TVFQQStuAz0=',
  $id2: 'VTJGc2RHVmtYMTg1N1NMTnRNUCtRYi9oT1NPMVk1S3lWNlc2TVFQQStuBz0=',
  $id3: 'VTJGc2RHVmtYMTg1N1NMTnRNUCtRYi9oT1NPMVk1S3lWNlc2TVFQQStuCz0=',
  $idWithB2c: 'VTJGc2RHVmtYMTg1N1NMTnRNUCtRYi9oT1NPMVk1S3lWNlc2TVFQQSb2cMz0=',
};
/**
 * A row with ":model" in it is run once for each of these.
 */
const models = ['b2b', 'b2c'] as const;

type Word = string | number;

interface Navigation {
  readonly model: string;
  readonly from: string;
  readonly words: readonly Word[];
  readonly address: string;
  /**
   * A class name or selector, with a parameter and its encoded value behind it where that matters,
   * as in "Name:id=5".
   */
  readonly page: string;
}

/**
 * Ids are encoded because they stand for a single segment of an address: their "=" becomes "%3D".
 * A name that ids doesn't know is kept and encoded as it is.
 */
function filled(text: string, model = ''): string {
  const withIds = text.replace(/\$\w+/g, (name) => encodeURIComponent(ids[name] ?? name));
  return withIds.replace(':model', model);
}

/** "A|B" names the pages of the two business models. */
function pageOf(pages: string, model: string): string {
  // Without a bar both models share the page: "A" gives b2b "A", and b2c falls back to it.
  const [b2b = '', b2c = b2b] = pages.split('|');
  return model === 'b2c' ? b2c : b2b;
}

/**
 * Ids among the words stay unencoded, as a page would pass them on; written encodes them later. In
 * the address they are encoded already, so the two can be compared.
 */
const navigations = table.navigations.flatMap(({ from, model, rows }) =>
  (from.includes(':model') ? models : [model ?? 'b2b']).flatMap((own) =>
    (rows as [Word[], string, string][]).map(([words, address, pages]): Navigation => ({
      model: own,
      from: filled(from, own),
      words: words.map((word) => (typeof word === 'string' ? (ids[word] ?? word) : word)),
      address: filled(address, own),
      page: pageOf(pages, own),
    })),
  ),
);

const addresses = table.addresses.flatMap(([address = '', pages = '']) =>
  (address.includes(':model') ? models : ['b2b' as const]).map((model) => ({
    model,
    from: '/b2b/clearhistory',
    address: filled(address, model),
    page: filled(pageOf(pages, model)),
  })),
);

/** Inside the older administration page the same words come without a prefix. */
const framed = navigations
  .filter(({ from }) => from.startsWith('/admin'))
  .map((row) => ({ ...row, address: written(row.words) }));

/**
 * Only a first word may hold several segments; a slash in a later one is part of its value.
 * "/a/b", 5 and "x/y" give "/a/b/5/x%2Fy".
 */
function written(segments: readonly Word[]): string {
  const words = segments.flatMap((one, i) =>
    i === 0 && typeof one === 'string' ? one.split('/').filter(Boolean) : [one],
  );
  return `/${words.map((word) => encodeURIComponent(String(word))).join('/')}`;
}

/** A page's names: its class without the ending, and its selector. */
function namesOf(page: Type<unknown>): string[] {
  // Takes off a leading underscore and a number behind the ending, so "_FaqComponent2" is "Faq",
  // too.
  const name = page.name.replace(/^_|Component\d*$/g, '');
  return [name, reflectComponentType(page)?.selector ?? ''];
}

/** All pages that exist so far. */
async function load(table: Routes): Promise<Type<unknown>[]> {
  // Loaders run in an injection context, as they may call inject. Children are loaded by the same
  // function, and a route with neither adds nothing.
  const pages = table.map(async ({ loadComponent, children = [] }) => [
    ...(loadComponent
      ? [(await TestBed.runInInjectionContext(loadComponent)) as Type<unknown>]
      : []),
    ...(await load(children)),
  ]);
  return (await Promise.all(pages)).flat();
}

describe('navigations that pages make', () => {
  it('lead to these addresses', () => {
    const found = navigations.map(({ model, from, words }) =>
      written(targetAddress(words, { model, path: from, isFramed: false }) as Word[]),
    );
    expect(found).toEqual(navigations.map(({ address }) => address));
  });

  it.each([
    { tenant: 'b2b', model: 'b2b' },
    { tenant: 'b2c', model: 'b2c' },
    { tenant: 'coaching', model: 'quenby' },
  ] as const)('open these pages at a $tenant tenant', async ({ tenant, model }) => {
    const client = new TestClient({ user: 'admin', tenant });
    const existing = new Set((await load([...routes, ...pages])).flatMap(namesOf));
    const signIns = ['Auth', 'B2cLoginPopup', 'Proxy'];
    // Left in, they would be reported as missed, since another page opens in their place.
    for (const page of signIns) existing.delete(page); // signed-in users go home
    await client.get(MultiTenancy).initMultiTenancy();
    const router = client.get(Router);
    const missed: string[] = [];

    for (const row of [...navigations, ...framed, ...addresses]) {
      // "Name:id=5" splits into the page and its parameter; the value isn't needed here, as the
      // whole text is compared below.
      const [page = '', parameter = ''] = row.page.split(/[:=]/);
      // Rows of the other models are left out, and so are those whose page isn't among the loaded
      // ones. For quenby only groups that name this model remain.
      if (row.model !== model || !existing.has(page)) continue;
      // The starting page matters: an address without a prefix is completed by the side of the
      // application one stands on.
      await router.navigateByUrl(row.from);
      await router.navigateByUrl(row.address);
      const { component, params } = deepest(router.routerState.snapshot.root);
      const names = namesOf(component as Type<unknown>);
      const value = encodeURIComponent(String(params[parameter]));
      // Either of a page's names may stand in the table; if neither is the expected one, the class
      // name goes into the message.
      const opened = names.includes(page) ? page : String(names[0]);
      const found = parameter ? `${opened}:${parameter}=${value}` : opened;
      if (found !== row.page) missed.push(`${row.address} opened ${found}, not ${row.page}`);
    }

    expect(missed).toEqual([]);
  });
});

/**
 * The outer routes hold only the frame, so the page and its parameters are read from the innermost
 * one.
 */
function deepest(route: ActivatedRouteSnapshot): ActivatedRouteSnapshot {
  return route.firstChild ? deepest(route.firstChild) : route;
}
