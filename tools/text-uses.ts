import { type AST, parseTemplate } from '@angular/compiler';
import * as ts from 'typescript';

/** A text in the code, and the place where it stands. */
export interface TextUse {
  readonly place: string;
  readonly key: string;
}

interface Found {
  /** Words that templates hold directly, so that they can't be translated. */
  readonly bare: TextUse[];
  /** Texts that are translated where they stand. */
  readonly shown: TextUse[];
  /** Texts that stand under a name: an attribute, a property, a field of a component. */
  readonly named: (TextUse & { readonly name: string })[];
  /** Names whose value is translated somewhere, so that all texts under them need a translation. */
  readonly textNames: Set<string>;
}

/** Names that hold texts for people in one place and words for the server in another. */
const ambiguous = ['action', 'code', 'key', 'name', 'status', 'type', 'value'];
/** The parts of an entry in the event log, which are translated before it is written. */
const loggedNames = ['module', 'section', 'message', 'result'];
/** A whole sentence is its own key: without a translation it shows in English. */
const sentence = /^\p{Lu}\S* .*\p{Ll}{2}/u;
const speaking =
  /(alerts?|modal|translat\w*?)(Service)?\.(success|error|warning|exception|instant)$|\bsay$/i;

/**
 * Finds every text that people read: in front of the translate pipe, in calls that show a text, and
 * under each name whose value is translated elsewhere, such as a control's `label`.
 */
export function textUses(files: Iterable<readonly [path: string, content: string]>): {
  readonly keys: readonly TextUse[];
  readonly bare: readonly TextUse[];
} {
  const found: Found = { bare: [], shown: [], named: [], textNames: new Set(loggedNames) };
  for (const [path, content] of files) {
    if (path.endsWith('.html')) readTemplate(path, content, found);
    else readCode(path, content, found);
  }
  for (const name of ambiguous) found.textNames.delete(name);
  const named = found.named.filter(
    ({ name, key }) =>
      found.textNames.has(name) && (/^[A-Z][A-Z0-9_]{2,}$/.test(key) || sentence.test(key)),
  );
  return { keys: [...found.shown, ...named], bare: found.bare };
}

function readTemplate(
  place: string,
  template: string,
  { bare, shown, named, textNames }: Found,
): void {
  const visit = (node: unknown): void => {
    if (!node || typeof node !== 'object') return;
    if (Array.isArray(node)) {
      node.forEach(visit);
      return;
    }
    const { constructor, name, value, exp, strings } = node as Record<string, unknown> & AST;
    const kind = constructor.name;
    if (/Span|Location|SourceFile/.test(kind)) return;
    if (kind === 'BindingPipe' && name === 'translate') {
      const { literals, names } = outcomes(exp as AST);
      shown.push(...literals.map((key) => ({ place, key })));
      for (const read of names) textNames.add(read);
    }
    const words = kind === 'Text' ? [value] : kind === 'Interpolation' ? strings : [];
    for (const text of words as string[]) {
      if (/\p{L}{4,}/u.test(text)) bare.push({ place, key: text.trim() });
    }
    if (kind === 'TextAttribute' && typeof value === 'string') {
      named.push({ place, name: String(name), key: value });
    }
    if (kind === 'BoundAttribute') {
      const { literals } = outcomes((value as { ast: AST }).ast);
      named.push(...literals.map((key) => ({ place, name: String(name), key })));
    }
    Object.values(node).forEach(visit);
  };
  visit(parseTemplate(template, place).nodes);
}

/** The texts that an expression of a template may result in, and the names that it reads. */
function outcomes(node: AST): { literals: string[]; names: string[] } {
  const part = node as AST &
    Record<string, AST> & { name?: string; value?: unknown; operation?: string };
  const either = (...parts: (AST | undefined)[]) => {
    const all = parts.filter((one) => one !== undefined).map(outcomes);
    return {
      literals: all.flatMap(({ literals }) => literals),
      names: all.flatMap(({ names }) => names),
    };
  };
  switch (node.constructor.name) {
    case 'LiteralPrimitive':
      return { literals: typeof part.value === 'string' ? [part.value] : [], names: [] };
    case 'PropertyRead':
    case 'SafePropertyRead':
      return { literals: [], names: [part.name ?? ''] };
    case 'Call':
      return either(part['receiver']);
    case 'ParenthesizedExpression':
      return either(part['expression']);
    case 'Conditional':
      return either(part['trueExp'], part['falseExp']);
    case 'Binary':
      return ['??', '||'].includes(part.operation ?? '')
        ? either(part['left'], part['right'])
        : either();
    default:
      return either();
  }
}

function readCode(path: string, content: string, found: Found): void {
  const file = ts.createSourceFile(path, content, ts.ScriptTarget.Latest, true);
  const placeOf = (node: ts.Node) =>
    `${path}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1}`;
  const visit = (node: ts.Node): void => {
    ts.forEachChild(node, visit);
    if (ts.isCallExpression(node) && speaking.test(node.expression.getText())) {
      for (const literal of literalsOf(node.arguments[0])) {
        found.shown.push({ place: placeOf(literal), key: literal.text });
      }
    }
    if (
      !ts.isPropertyAssignment(node) &&
      !ts.isPropertyDeclaration(node) &&
      !ts.isBindingElement(node)
    ) {
      return;
    }
    const name = node.name.getText();
    const isTemplate = name === 'template' && /^Component\(/.test(node.parent.parent.getText());
    if (isTemplate && node.initializer && ts.isStringLiteralLike(node.initializer)) {
      readTemplate(placeOf(node), node.initializer.text, found);
      return;
    }
    for (const literal of literalsOf(node.initializer)) {
      found.named.push({ place: placeOf(literal), name, key: literal.text });
    }
  };
  visit(file);
}

/** The texts that a piece of code may result in. */
function literalsOf(node: ts.Expression | undefined): ts.StringLiteralLike[] {
  if (!node) return [];
  if (ts.isStringLiteralLike(node)) return [node];
  if (ts.isParenthesizedExpression(node)) return literalsOf(node.expression);
  if (ts.isConditionalExpression(node)) {
    return [...literalsOf(node.whenTrue), ...literalsOf(node.whenFalse)];
  }
  // A component's field: input('KEY'), signal('KEY')
  if (ts.isCallExpression(node) && /^(input|signal)$/.test(node.expression.getText())) {
    return literalsOf(node.arguments[0]);
  }
  return [];
}
