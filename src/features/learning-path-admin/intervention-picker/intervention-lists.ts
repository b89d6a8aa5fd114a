/*
 * Turns a kind of learning into a loaded list, either once a condition holds or, through the
 * injectable class, without waiting for one. The picker takes its lists from the class where a
 * page provides it, and calls the function itself for the rest.
 */
import { inject, Injectable } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { load, type Loaded } from '#core/load';
import { readVisitor } from '#core/visitor';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import {
  type InterventionKind,
  interventionKinds,
  type InterventionKindName,
  type NamedIntervention,
} from './intervention-kinds';

type Rows = Loaded<readonly NamedIntervention[]>;

/** Loads all things of a kind, once they are wanted. */
export function loadKind(kind: InterventionKind, isWanted: () => boolean): Rows {
  // `inject` needs an injection context, so call this while a class is being constructed, as both
  // callers do.
  const service = inject(LearningInterventionGroupService);
  const { domainID } = readVisitor(inject(AppSessionObject));
  const operation = kind.kind === 'document' ? 'Document' : 'AddLearningInterventionGroup';
  return load(
    ['LearningInterventionModule', 'LearningIntervention', operation],
    () => (isWanted() ? kind.load(service, domainID) : undefined),
    [],
  );
}

/** The lists of all kinds, for pages that load them before anybody chooses. */
@Injectable()
export class InterventionLists {
  private readonly rows = new Map(
    interventionKinds
      .filter(({ isForShow }) => !isForShow)
      .map((kind) => [kind.kind, loadKind(kind, () => true)]),
  );

  /**
   * Undefined for kinds that are only for show, such as `batch`; the picker then loads them
   * itself.
   */
  rowsOf(kind: InterventionKindName): Rows | undefined {
    return this.rows.get(kind);
  }
}
