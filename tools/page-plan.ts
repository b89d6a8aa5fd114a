import { globSync, readFileSync } from 'node:fs';
import type { Texts } from '#tools/join-texts';

/**
 * The tables of routes that a page can stand in, each with a user who opens it and the path above
 * it.
 */
export const sides = {
  admin: { user: 'admin', above: '' },
  learner: { user: 'learner', above: '/b2b/' },
  entry: { user: undefined, above: '/' },
} as const;

/** The kinds of fields, with the type of their values. */
export const kinds = {
  text: 'string',
  number: 'number',
  date: 'string',
  html: 'string',
  tick: 'boolean',
} as const;

export interface PlannedField {
  readonly name: string;
  readonly kind: keyof typeof kinds;
}

/**
 * A request: the name of its operation, and its path as the catalogue names it, such as
 * bannerModule.bannerList.
 */
export interface PlannedRequest {
  readonly operation: string;
  readonly path: string;
}

/** A complete call of `npm run new-page`. The help shows it, and the checks run it. */
export const example = `communication service-managers \\
    --load getManagers=Communication.GetServiceManagersDetails \\
    --save saveManager=Communication.ManageServiceManager \\
    --fields Key_ID,Name,Start:date,Count:number,IsActive:tick,Text:html \\
    --address services/managers --title 'Service managers' --menu Communication`;

/** What the arguments of `npm run new-page` say about the page. */
export interface PagePlan {
  readonly feature: string;
  readonly folder: string;
  readonly side: keyof typeof sides;
  readonly className: string;
  readonly address: string;
  readonly selector: string;
  readonly title: string;
  /** The folder of the demo's menu in which the page gets its entry. */
  readonly menu: string;
  /** The fields of a row. The first identifies it, the second names it. */
  readonly fields: readonly PlannedField[];
  readonly load: PlannedRequest;
  /** The request that saves a row; a list without it has no form. */
  readonly save?: PlannedRequest | undefined;
  /** Whether the list can be filled from a spreadsheet. */
  readonly hasImport: boolean;
}

export function dashed(name: string): string {
  return name.replace(/(?<=[a-z0-9])(?=[A-Z])/g, '-').toLowerCase();
}

export function camel(name: string): string {
  return name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());
}

export function capital(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}

/** "Language_Name" and "bannerHeader" as people would write them. */
export function inWords(name: string): string {
  return capital(dashed(name).replace(/[-_]+/g, ' '));
}

/** The file of `protocol` that has this request's catalogue, without its ending. */
export function homeOf({ path }: PlannedRequest): string {
  const [catalogue = '', key = ''] = path.split('.');
  const entry = new RegExp(`^export const ${catalogue} = {$(?:\\n(?!}).*)*\\n  ${key}:`, 'm');
  const file = globSync('src/protocol/**/*.ts').find((name) =>
    entry.test(readFileSync(name, 'utf8')),
  );
  if (!file) throw new Error(`No "${path}" in src/protocol: add it to a subject's paths.ts first`);
  return file.replace('src/protocol/', '').replace('.ts', '');
}

/** The import of the catalogues that these requests need. */
export function catalogues(...requests: readonly (PlannedRequest | undefined)[]): string {
  const homes = new Map<string, Set<string>>();
  for (const request of requests) {
    if (!request) continue;
    const names = homes.get(homeOf(request)) ?? new Set();
    homes.set(homeOf(request), names.add(request.path.split('.')[0] ?? ''));
  }
  return [...homes]
    .map(([home, names]) => `import { ${[...names].join(', ')} } from '#protocol/${home}';`)
    .join('\n');
}

/** The file in `protocol` for the type of the page's rows, without its ending. */
export function rowFile({ load, className }: PagePlan): string {
  return homeOf(load).replace(/[^/]+$/, dashed(className));
}

/** The name of the function by which the demo server reaches the page's rows. */
export function rowsOf({ className }: PagePlan): string {
  return `${className.charAt(0).toLowerCase()}${className.slice(1)}Of`;
}

export function titleKey({ className }: PagePlan): string {
  return dashed(className).replaceAll('-', '_').toUpperCase();
}

export function fieldKey(plan: PagePlan, { name }: PlannedField): string {
  return `${titleKey(plan)}_${name.toUpperCase()}`;
}

export function pageTexts(plan: PagePlan): Texts {
  const key = titleKey(plan);
  const fields = plan.side === 'admin' ? plan.fields.slice(1) : [];
  const names = fields.map((field) => [fieldKey(plan, field), inWords(field.name)]);
  const form = { [`NEW_${key}`]: 'New entry', [`CHANGE_${key}`]: 'Change the entry' };
  return {
    [key]: plan.title,
    ...(Object.fromEntries(names) as Texts),
    ...(plan.hasImport ? { [`IMPORT_${key}`]: 'Add entries from a spreadsheet' } : {}),
    ...(plan.save ? { ...form, [`${key}_SAVED`]: 'Saved' } : {}),
  };
}
