import { catchError, map, type Observable, of } from 'rxjs';
import type { GlobalErrorHandler } from '#core/global-error-handler';
import type { Say } from '#core/say';
import type { DefinitionWire, WireRecord } from '#protocol/users/definitions';
import { saysNo } from '#protocol/says-no';
import type { ListAction } from '#ui/list-page/list-actions';
import { namesIn } from '#ui/list-page/names-in';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { stateOf, textOf } from './definition-record';
import type { DefinitionKind, DescribedSubject } from './definition-subject';

/** A master or a field in a list. */
export interface DefinitionRow {
  readonly id: string;
  readonly name: string;
  readonly kind: DefinitionKind;
  readonly control: string;
  readonly state: string;
}

export function definitionRow(row: WireRecord, { rows }: DefinitionWire): DefinitionRow {
  return {
    id: textOf(row[rows.id]),
    name: textOf(row[rows.name]),
    kind: textOf(row[rows.kind]).toLowerCase().endsWith('master') ? 'masters' : 'fields',
    control: textOf(row['typeOfView']),
    state: stateOf(row),
  };
}

/** What can be done to ticked rows; `contents` is the text key of what they are. */
export function offeredActions(
  { asks }: DescribedSubject,
  contents: string,
  say: Say,
): ListAction[] {
  const question = (key: string) => (asks ? say(key, { contentType: say(contents) }) : undefined);
  /** Values alone are asked about as in any list. */
  const goes = contents === 'MASTERS' ? 'DELETE_DEFINITIONS' : undefined;
  return [
    { flag: 'ACTIVATE', question: question('ACTIVATECONTENTCONFIRMATION') },
    { flag: 'DEACTIVATE', question: question('DEACTIVATECONTENTCONFIRMATION') },
    { flag: 'DELETE', question: question('DELETECONTENTCONFIRMATION') ?? goes, right: 'delete' },
  ];
}

interface ResultWay {
  readonly errors: GlobalErrorHandler;
  /** What the request was for. */
  readonly rows: readonly { readonly id: string; readonly name: string }[];
  readonly say: Say;
}

/** What became of each row. A request that failed is a refusal too: another one may have passed. */
export function resultLines(
  reply: Observable<readonly WireRecord[] | null>,
  kind: keyof DefinitionWire['bulk'],
  { wire, word, managing }: DescribedSubject,
  { errors, rows: acted, say }: ResultWay,
): Observable<readonly MessageLine[]> {
  const names = wire.bulk[kind];
  return reply.pipe(
    map((rows) =>
      (rows ?? [])
        .filter((row) => textOf(row[names.ids]))
        .map((row) => {
          const said = textOf(row[names.word]) || 'SOMETHING_WENT_WRONG';
          const strong = namesIn(
            textOf(row[names.ids]),
            acted.map(({ id, name }) => [id, name]),
          );
          return {
            strong,
            text: `${strong}: ${say(said, { type: say(word) })}`,
            isRefusal: said.toUpperCase().endsWith('MAPPED') || saysNo(said),
          };
        }),
    ),
    catchError((error: unknown) => {
      errors.logError(error, ...managing);
      return of([{ text: 'SOMETHING_WENT_WRONG', isRefusal: true }]);
    }),
  );
}
