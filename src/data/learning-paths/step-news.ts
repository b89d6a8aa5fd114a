import { type DestroyRef, inject, Service } from '@angular/core';
import { concatMap, from, type Observable, toArray } from 'rxjs';
import type { Visitor } from '#core/visitor';
import { keep, nameOf, type News } from '#protocol/course-run/waiting-progress';
import type { PathNews } from '#protocol/learning-paths/paths';
import { LearningPathService, type PathNewsBody } from './learning-path.service';

/** A path that counts its share anew, and what has moved it on. */
interface Recount extends Omit<PathNews, 'action'> {
  readonly pathID: number | string;
  readonly body?: PathNewsBody;
}

/** What the paths around a step have to hear once it has ended, the innermost first. */
export interface StepEnd {
  readonly kind: 'ASSESSMENT' | 'ELEARNING';
  readonly id: number | string;
  readonly recounts: readonly Recount[];
}

/**
 * Keeps on the device which paths have to count anew, from the launch of a step until the server has
 * done so: the page that follows the step may be closed before, or the network be gone.
 */
@Service()
export class StepNews {
  private readonly paths = inject(LearningPathService);
  /** The names of those that an open page tells itself. */
  private readonly followed = new Set<string>();

  /**
   * Called when a step is launched: notes that its paths have to count anew when it ends. The page
   * does that, or the outbox if the page has closed.
   */
  owe(end: StepEnd, visitor: Visitor, page: DestroyRef): void {
    const news = newsOf(end, visitor);
    const name = nameOf(news);
    keep(news);
    this.followed.add(name);
    if (page.destroyed) this.leave(name);
    else page.onDestroy(() => this.leave(name));
  }

  /**
   * Called when the page has let the paths count, or has tried to: from now on the outbox does it.
   */
  leave(name: string): void {
    this.followed.delete(name);
  }

  isFollowed(name: string): boolean {
    return this.followed.has(name);
  }

  /** One after the other, since the outer path counts the share of the inner one. */
  request({ recounts }: StepEnd, domainID: string): Observable<unknown> {
    return from(recounts).pipe(
      concatMap(({ body, moduleID, moduleName, pathID }) =>
        this.paths.updateStatus(domainID, pathID, 'Percentage', moduleName, moduleID, body),
      ),
      toArray(),
    );
  }
}

export function newsOf(end: StepEnd, { domainID, userCode }: Visitor): News {
  return {
    kind: 'paths',
    owner: { domainID: String(domainID), userCode },
    of: [end.recounts[0]?.pathID, end.kind, end.id].join(' '),
    text: JSON.stringify(end),
    context: {},
  };
}
