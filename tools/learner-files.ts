import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import * as ts from 'typescript';

/** The names in tables of routes that only lead to the administration. */
const forAdministrators = /^admin/i;

/** The path of an imported file; undefined for a package. */
function fileOf(from: string, source: string): string | undefined {
  const path = source.startsWith('#')
    ? source.replace(/^#/, source.startsWith('#demo') ? '' : 'src/')
    : source.startsWith('.')
      ? join(dirname(from), source)
      : '';
  return [`${path}.ts`, path].find((file) => path && existsSync(file) && file.endsWith('.ts'));
}

/** The imports of a piece of code, and the names that it uses. */
function usesIn(node: ts.Node): { sources: string[]; names: Set<string> } {
  const sources: string[] = [];
  const names = new Set<string>();
  const visit = (one: ts.Node): void => {
    if (ts.isIdentifier(one)) names.add(one.text);
    if (ts.isCallExpression(one) && one.expression.kind === ts.SyntaxKind.ImportKeyword) {
      const [source] = one.arguments;
      if (source && ts.isStringLiteral(source)) sources.push(source.text);
    }
    ts.forEachChild(one, visit);
  };
  visit(node);
  return { sources, names };
}

/** The imports of a file, but for those that only routes to the administration need. */
function importsOf(path: string): string[] {
  const file = ts.createSourceFile(path, readFileSync(path, 'utf8'), ts.ScriptTarget.Latest, true);
  const isRouteTable = /\.routes\.ts$|app\/(pages|page-tables|features)\.ts$/.test(path);
  const used = new Set<string>();
  const sources: string[] = [];
  // Read from the end, so that it is known what later statements use.
  for (const statement of [...file.statements].reverse()) {
    if (ts.isImportDeclaration(statement)) {
      const { text } = statement.moduleSpecifier as ts.StringLiteral;
      if (statement.importClause?.phaseModifier !== ts.SyntaxKind.TypeKeyword) sources.push(text);
      continue;
    }
    if (ts.isExportDeclaration(statement) && statement.moduleSpecifier) {
      sources.push((statement.moduleSpecifier as ts.StringLiteral).text);
    }
    const declared = ts.isVariableStatement(statement)
      ? statement.declarationList.declarations.map(({ name }) => name.getText())
      : [];
    const isExported = statement.getText().startsWith('export');
    const isNeeded = declared.some(
      (name) => !forAdministrators.test(name) && (isExported || used.has(name)),
    );
    if (isRouteTable && declared.length && !isNeeded) continue;
    const uses = usesIn(statement);
    for (const name of uses.names) used.add(name);
    sources.push(...uses.sources);
  }
  return sources.flatMap((source) => fileOf(path, source) ?? []);
}

/** The files of the client but for those that only the administration uses. */
export function learnerFiles(start = 'src/main.ts'): ReadonlySet<string> {
  const found = new Set([start]);
  for (const path of found) for (const next of importsOf(path)) found.add(next);
  return found;
}
