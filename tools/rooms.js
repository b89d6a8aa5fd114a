import { dirname, join, relative } from 'node:path';

/** The rooms that each room may import from beside itself. */
const rooms = {
  protocol: [],
  core: ['protocol'],
  data: ['protocol', 'core'],
  ui: ['protocol', 'core', 'data'],
  features: ['protocol', 'core', 'data', 'ui'],
  app: ['protocol', 'core', 'data', 'ui', 'features'],
  launch: ['protocol'],
  'demo-server': ['protocol'],
  tools: ['protocol', 'demo-server'],
  testing: ['protocol', 'core', 'data', 'ui', 'app', 'demo-server', 'tools'],
  e2e: ['protocol', 'core', 'app', 'demo-server', 'testing', 'tools'],
};
/** Rooms that all tests may import from as well. */
const forTests = ['testing', 'demo-server', 'tools'];
/** Rooms that Node runs without a build, so that imports must begin with "#". */
const runByNode = ['protocol', 'demo-server', 'tools'];
/** Rooms that must not import Angular. */
const plain = ['protocol', 'demo-server', 'launch'];

/** The room of a path, and in `features` the subject too. */
function placeOf(path) {
  const [room, subject] = path.replace(/^src\//, '').split('/');
  return { room, subject: room === 'features' ? subject : undefined };
}

/** What is wrong with an import, or undefined. `file` is the importing file's path in the project. */
function faultOf(file, source) {
  const from = placeOf(file);
  const isTest = file.endsWith('.spec.ts');
  if (!(from.room in rooms)) return undefined;
  if (!/^[.#]/.test(source)) {
    const isAngular = /^(@angular|@ngx-translate|ng-zorro-antd|rxjs)\b/.test(source);
    return isAngular && plain.includes(from.room) && !isTest
      ? `"${from.room}" does without Angular.`
      : undefined;
  }
  const isNamed = source.startsWith('#');
  const path = isNamed ? source.slice(1) : join(dirname(file), source);
  const to = placeOf(path);
  if (to.room !== from.room) {
    if (!isNamed) return `Import from another room by its name, "#${to.room}/…".`;
    if (to.room === 'features' && from.room === 'app' && !path.endsWith('.routes')) {
      return '"app" reaches pages through the route files of "features".';
    }
    const open = [...rooms[from.room], ...(isTest ? forTests : [])];
    return open.includes(to.room) ? undefined : `"${from.room}" may not use "${to.room}".`;
  }
  if (to.subject !== from.subject) return 'Features may not use each other.';
  if (to.subject && path.endsWith('.routes')) return 'Only "app" uses the route files.';
  if (isNamed && !runByNode.includes(to.room)) return 'Import inside a room by "./" or "../".';
  if (!isNamed && runByNode.includes(to.room)) return `Import by its name, "#${to.room}/…".`;
  return undefined;
}

/** Lint rule: lets rooms import only what `rooms` allows them, in any form of import. */
export const walls = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const file = relative(context.cwd, context.filename).replaceAll('\\', '/');
    const check = ({ source }) => {
      const message = typeof source?.value === 'string' && faultOf(file, source.value);
      if (message) context.report({ node: source, message });
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      TSImportType: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
    };
  },
};
