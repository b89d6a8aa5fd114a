import { computed, inject, Injector } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { type Loaded, load } from '#core/load';
import type { DocumentEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';
import type { PathStepsService } from '../path-steps.service';

/** What an editor loads its lists with. */
export interface ListSource {
  readonly domainID: number;
  readonly service: PathStepsService;
  /** The component's name in the log of failures. */
  readonly component: string;
  /** Loads the library's documents, for editors with references. */
  readonly getdocument?: (domainID: number) => Observable<DocumentEntry[] | null>;
  /** Whether the lists that every path needs are loaded one after the other. */
  readonly asksInTurn?: boolean;
}

/** Loads a list as soon as there is a request for it. `name` is the operation in the log. */
export type LoadList = <Row>(
  name: string,
  request: (source: ListSource) => Observable<readonly Row[] | null> | undefined,
  isLogged?: boolean,
) => Loaded<readonly Row[]>;

export function injectLoadList(source: () => ListSource): LoadList {
  const injector = inject(Injector);
  return <Row>(
    name: string,
    request: (source: ListSource) => Observable<readonly Row[] | null> | undefined,
    isLogged = true,
  ) =>
    load<readonly Row[]>(
      isLogged ? () => ['addlearningpath', source().component, name] : 'unlogged',
      () => request(source())?.pipe(map((rows) => rows ?? [])),
      [],
      { injector },
    );
}

/**
 * The options of a drop-down, made from a list of the server. The drop-down shows that they load, and
 * offers another try after a failure.
 */
export const asChoices = <Row>(
  list: Loaded<readonly Row[]>,
  read: (rows: readonly Row[]) => readonly Choice[],
): Loaded<readonly Choice[]> => ({
  ...list,
  value: computed(() => read(list.value())),
  set: () => undefined,
});

/** The options of a drop-down, made from rows that have an option's id and text in these fields. */
export const choicesOf = <Row>(list: Loaded<readonly Row[]>, id: keyof Row, text: keyof Row) =>
  asChoices(list, (rows) =>
    rows.map((row) => ({ id: Number(row[id]), text: String(row[text] ?? '') })),
  );
