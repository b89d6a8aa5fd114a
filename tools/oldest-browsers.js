import compat from '@mdn/browser-compat-data' with { type: 'json' };
import browserslist from 'browserslist';
import { transformSync } from 'esbuild';
import ts from 'typescript';

/** The oldest browsers that the client is built for, as `.browserslistrc` has them. */
const oldest = {};
for (const browser of browserslist(undefined, { path: import.meta.dirname })) {
  const [name, version] = browser.split(' ');
  oldest[name] = Math.min(oldest[name] ?? Infinity, parseFloat(version));
}
/** How browsers are called in the table of their features, and then in the build. */
const dataNames = { ios_saf: 'safari_ios' };
const target = Object.entries(oldest).map(([name, version]) => name.replace('_saf', '') + version);

/** The number of a version; Infinity for a feature that no release has. */
const numberOf = (version) => parseFloat(String(version || '').replace('≤', '')) || Infinity;

/** The oldest browsers that lack a feature. Those that have it `prefixed` may do, too. */
function lacking({ __compat: { support } }, prefixed = false) {
  const lack = Object.entries(oldest).filter(([name, version]) => {
    const releases = [support[dataNames[name] ?? name] ?? []].flat();
    return !releases.some(
      (one) =>
        !((one.prefix && !prefixed) || one.flags || one.alternative_name) &&
        numberOf(one.version_added) <= version &&
        numberOf(one.version_removed) > version,
    );
  });
  return lack.map((browser) => browser.join(' ')).join(', ');
}

const { builtins, regular_expressions: patterns } = compat.javascript;
const firstKnown = (...entries) => entries.find((entry) => entry?.__compat);

/**
 * Parts of regular expressions that older browsers may lack, each with the pattern that finds it.
 */
const patternParts = [
  [/\(\?[ims]*-?[ims]+:/, patterns.modifier],
  [/\(\?<(\w+)>.*\(\?<\1>/, patterns.named_capturing_group.duplicate_named_capturing_groups],
  [/\/\w*v\w*$/, builtins.RegExp.unicodeSets],
];

/** The names of each interface that a value has, the nearest first. */
function* interfacesOf(type, checker) {
  const parts = type.isUnionOrIntersection() ? type.types : [checker.getApparentType(type)];
  for (const part of parts) {
    const { name = '', declarations = [] } = part.symbol ?? {};
    // The type of a class itself has no name, but the variable that holds it has.
    const holder = declarations[0]?.parent;
    if (holder && ts.isVariableDeclaration(holder)) yield holder.name.text;
    else yield name.replace(/Constructor$|^Readonly|^\w+(?=Iterator$)|(?<=^Iterator)Object$/, '');
    if (part.isClassOrInterface()) {
      for (const base of checker.getBaseTypes(part)) yield* interfacesOf(base, checker);
    }
  }
}

/**
 * Lint rule: refuses what the oldest browsers lack, unless the code checks first that it is there.
 */
export const oldestBrowsers = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const { settings, sourceCode } = context;
    const { program, esTreeNodeToTSNodeMap: typed } = sourceCode.parserServices;
    const checker = program.getTypeChecker();

    /**
     * Whether the code checks for the feature, by `'name' in …` in the same function or by `?.`.
     */
    function isLookedFor(node) {
      const around = sourceCode.getAncestors(node).findLast(({ type }) => /Function/.test(type));
      const looks = around && sourceCode.getText(around).includes(`'${node.name}' in `);
      return looks || node.parent.optional || node.parent.parent?.optional;
    }

    function check(node, name, entry) {
      const browsers = entry && !settings.filledIn?.includes(name) && lacking(entry);
      if (browsers && !isLookedFor(node)) {
        context.report({ node, message: `The client is built for ${browsers} too: no ${name}.` });
      }
    }

    function checkMember(object, property) {
      const { declarations = [] } = checker.getSymbolAtLocation(typed.get(property)) ?? {};
      const files = declarations.map((one) => one.getSourceFile());
      if (!files.some((file) => program.isSourceFileDefaultLibrary(file))) return;
      const { name } = property;
      for (const holder of interfacesOf(checker.getTypeAtLocation(typed.get(object)), checker)) {
        const { [name]: own, [`${name}_static`]: ofClass } = compat.api[holder] ?? {};
        const entry = firstKnown(builtins[holder]?.[name], own, ofClass);
        if (entry) return check(property, `${holder}.${name}`, entry);
      }
    }

    return {
      'MemberExpression[computed=false]': ({ object, property }) => checkMember(object, property),
      'VariableDeclarator[init] > ObjectPattern > Property[computed=false]'({ key, parent }) {
        checkMember(parent.parent.init, key);
      },
      'Literal[regex]'(node) {
        for (const [part, entry] of patternParts) {
          if (part.test(node.raw)) check(node, `such pattern: ${node.raw}`, entry);
        }
      },
      'Program:exit'(node) {
        const [{ through, variables }] = sourceCode.scopeManager.scopes;
        const known = variables.filter(({ defs }) => !defs.length);
        const used = [...through, ...known.flatMap(({ references }) => references)];
        for (const { identifier, isValueReference } of used) {
          const { name } = identifier;
          const entry = firstKnown(builtins[name], compat.api[name], compat.api.Window[name]);
          if (isValueReference) check(identifier, name, entry);
        }
        // The build replaces newer syntax, but not in files that are served as they are.
        if (!context.filename.endsWith('.js')) return;
        const [written, lowered] = ['esnext', target].map(
          (goal) => transformSync(sourceCode.text, { target: goal }).code,
        );
        if (written !== lowered) {
          context.report({ node, message: `This has syntax that ${target.join(', ')} may lack.` });
        }
      },
    };
  },
};

/** Styles that older browsers may lack, since pages work and look well without them. */
const ornaments = [
  ...['content-visibility', 'cursor', 'field-sizing', 'forced-color-adjust', 'interpolate-size'],
  ...['page', 'print-color-adjust', 'resize', 'scrollbar-color', 'scrollbar-gutter'],
  ...['scrollbar-width', 'size', 'text-wrap: pretty', 'word-break: auto-phrase'],
];

/** What browsers have to know of a stylesheet, each with its name and place. */
function* stylesIn(css) {
  const { 'at-rules': rules, properties, selectors, types } = compat.css;
  for (const { 1: name, index } of css.matchAll(/@([a-z-]+)/g)) yield [name, rules[name], index];
  for (const { 1: name, index } of css.matchAll(/:([a-z][a-z-]+)/g)) {
    yield [name, selectors[name], index];
  }
  for (const { 1: name, index } of css.matchAll(/([a-z-]+)\(/g)) {
    yield [`${name}()`, types[name] ?? types.color[name], index];
  }
  for (const { 1: name, 2: value, index } of css.matchAll(/([a-z-]+): ([^;{}]+);/g)) {
    const known = properties[name];
    if (!known || ornaments.includes(name)) continue;
    yield [name, known, index];
    for (const word of value.split(/[\s,()]+/)) yield [`${name}: ${word}`, known[word], index];
  }
}

/** Lint rule: refuses styles that the oldest browsers lack. The build adds their prefixes. */
export const oldestStyles = {
  meta: { type: 'problem', schema: [] },
  create({ filename, report, sourceCode }) {
    function check({ range: [start, end] }) {
      for (const [name, entry, index] of stylesIn(sourceCode.text.slice(start, end))) {
        const browsers = entry?.__compat && !ornaments.includes(name) && lacking(entry, true);
        if (!browsers) continue;
        const message = `The client is built for ${browsers} too: no ${name}.`;
        report({ loc: sourceCode.getLocFromIndex(start + index), message });
      }
    }
    return filename.endsWith('.css')
      ? { Program: check }
      : { 'Property[key.name="styles"] > TemplateLiteral': check }; // of a component
  },
};

/** Reads a stylesheet as a program without code, for that rule. */
export const stylesheet = {
  parse({ length }) {
    const start = { line: 1, column: 0 };
    const parts = { body: [], comments: [], tokens: [], range: [0, length] };
    return { type: 'Program', ...parts, loc: { start, end: start } };
  },
};
