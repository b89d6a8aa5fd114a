import { catchError, map, type Observable, of } from 'rxjs';
import type { GlobalErrorHandler } from '#core/global-error-handler';
import type { Say } from '#core/say';
import type { DefinitionWire, WireRecord } from '#protocol/users/definitions';
import { saysNo } from '#protocol/says-no';
import type { ListAction } from '#ui/list-page/list-actions';
import { namesIn } from '#ui/list-page/names-in';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { rowFailure } from '#ui/sheet-import/import-step';
import { stateOf, textOf } from './definition-record';
import type { DefinitionKind, DescribedSubject } from './definition-subject';

/** A master or field as a row of the list. */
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

/** The actions on ticked rows. `contents` is the text key for what the rows are. */
export function offeredActions(
  { asks }: DescribedSubject,
  contents: string,
  say: Say,
): ListAction[] {
  const question = (key: string) => (asks ? say(key, { contentType: say(contents) }) : undefined);
  /** The question before a deletion. Values of masters have the usual one. */
  const goes = contents === 'MASTERS' ? 'DELETE_DEFINITIONS' : undefined;
  return [
    { flag: 'ACTIVATE', question: question('ACTIVATECONTENTCONFIRMATION') },
    { flag: 'DEACTIVATE', question: question('DEACTIVATECONTENTCONFIRMATION') },
    { flag: 'DELETE', question: question('DELETECONTENTCONFIRMATION') ?? goes, right: 'delete' },
  ];
}

interface ResultWay {
  readonly errors: GlobalErrorHandler;
  /** The rows in the request. */
  readonly rows: readonly { readonly id: string; readonly name: string }[];
  readonly say: Say;
}

/**
 * The results as messages, one for each row. If a request has failed, its rows count as refused,
 * since others may have succeeded.
 */
export function resultLines(
  reply: Observable<readonly WireRecord[] | null>,
  kind: keyof DefinitionWire['bulk'],
  { wire, word, managing }: DescribedSubject,
  { errors, rows: acted, say }: ResultWay,
): Observable<readonly MessageLine[]> {
  const names = wire.bulk[kind];
  const wasOnline = navigator.onLine;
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
      return of([{ text: rowFailure(error, wasOnline), isRefusal: true }]);
    }),
  );
}
