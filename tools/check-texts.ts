import { globSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { readCoachingTexts, readTexts, type Texts } from '#tools/join-texts';
import { learnerFiles } from '#tools/learner-files';
import { textUses } from '#tools/text-uses';

/** All texts that stand in a language's own files, without English for what is missing. */
const textsOf = (language: string) => ({
  ...readTexts(language),
  ...readCoachingTexts(language),
});

/** What is wrong in the languages: keys that English doesn't have, and texts that lack a value. */
function foreignFaults(english: Texts): string[] {
  const values = (text: string) =>
    (text.match(/{{.*?}}/g) ?? [])
      .map((value) => value.replace(/\s/g, ''))
      .sort()
      .join();
  return readdirSync('texts').flatMap((language) =>
    Object.entries(textsOf(language)).flatMap(([key, text]) => {
      const original = english[key];
      if (original === undefined) return `texts/${language}: "${key}" is missing in English`;
      return values(text) === values(original)
        ? []
        : `texts/${language}: "${key}" needs ${values(original) || 'no values'}`;
    }),
  );
}

/** Keys that the code doesn't use, neither whole nor by their beginning ("MONTH_" + number). */
function unusedKeys(keys: string[], code: string): string[] {
  const words = new Set(code.match(/[\w-]+/g));
  const beginnings = [...code.matchAll(/['"`]([\w-]+[_-])(?:['"`]|\$\{)/g)].map(
    ([, word]) => word ?? '',
  );
  return keys.filter(
    (key) =>
      !words.has(key) &&
      !beginnings.some((beginning) => key.startsWith(beginning)) &&
      (/^[\w-]+$/.test(key) || !code.includes(key.replaceAll("'", "\\'"))),
  );
}

/** The code that learners see, with its templates, by path. */
function learnersCode(): ReadonlyMap<string, string> {
  const paths = [...learnerFiles(), ...globSync('launch/*.ts')].filter(
    (path) => path !== 'src/protocol/environment.ts', // holds the company's own words
  );
  return new Map(
    paths.flatMap((path) => {
      const written = readFileSync(path, 'utf8');
      const [, template] = /templateUrl: '(.+)'/.exec(written) ?? [];
      const own = [path, written] as const;
      if (!template) return [own];
      const beside = join(dirname(path), template);
      return [own, [beside, readFileSync(beside, 'utf8')] as const];
    }),
  );
}

/** Languages whose missing texts are listed in full, named by `--lacks de`. */
const asked = process.argv.slice(3);

/** What a language lacks of the texts that learners read; the administration stays English. */
function untranslated(texts: Texts, code: string): [language: string, keys: string[]][] {
  const others = new Set(unusedKeys(Object.keys(texts), code));
  // A language that `--lacks` names may have no folder yet.
  return [...new Set([...readdirSync('texts'), ...asked])]
    .filter((language) => !language.startsWith('en'))
    .map((language): [string, string[]] => {
      const known = textsOf(language);
      return [language, Object.keys(texts).filter((key) => !others.has(key) && !(key in known))];
    })
    .filter(([, lacks]) => lacks.length > 0);
}

const read = (patterns: string[]) =>
  globSync(patterns, { exclude: ['**/*.spec.ts', 'src/index.html'] }).map(
    (path) => [path, readFileSync(path, 'utf8')] as const,
  );

const english = textsOf('en');
const client = read(['src/**/*.{ts,html}', 'launch/**/*.{ts,html}']);
// Texts that only the server says are translated too. The demo server's code has them.
const code = [...client, ...read(['demo-server/**/*.ts'])].map(([, content]) => content).join('\n');
const { keys, bare } = textUses(client);
const learners = learnersCode();
const lacking = untranslated(english, [...learners.values()].join('\n'));
const faults = [
  ...bare.map(({ place, key }) => `${place}: "${key}" is not translated`),
  // A whole sentence is its own English text. It needs a translation only if learners read it.
  ...keys
    .filter(({ key, place }) => key && (!/\s/.test(key) || learners.has(place.split(':')[0] ?? '')))
    .filter(({ key }) => !(key in english))
    .map(({ place, key }) => `${place}: "${key}" has no English text`),
  ...foreignFaults(english),
  ...unusedKeys(Object.keys(english), code).map((key) => `texts/en: nobody uses "${key}"`),
  ...lacking.map(
    ([language, keys]) =>
      `texts/${language} lacks ${keys.length} texts that learners read: ${keys.slice(0, 9).join(', ')}`,
  ),
];
for (const fault of faults) console.error(fault);
if (faults.length) process.exitCode = 1;
else console.log(`${Object.keys(english).length} texts`);
for (const name of asked) {
  console.log(JSON.stringify(lacking.find(([language]) => language === name)?.[1] ?? []));
}
