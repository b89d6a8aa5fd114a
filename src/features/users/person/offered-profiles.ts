import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { lastingReason } from '#core/refusal';
import type { AuthorityRow } from '#protocol/users/paths';
import { idsOf } from './person-rows';

/** The rights profiles that an administrator can give. */
export interface OfferedProfiles {
  readonly choices: readonly { readonly id: string; readonly text: string }[];
  /** Whether he may not see them; what people have stays then. */
  readonly isHidden: boolean;
}

export const noProfiles: OfferedProfiles = { choices: [], isHidden: false };

export function offeredProfiles(
  request: Observable<readonly AuthorityRow[] | null>,
): Observable<OfferedProfiles> {
  return request.pipe(
    map((rows) => ({
      choices: (rows ?? []).map(({ AuthorityID, AuthorityName }) => ({
        id: String(AuthorityID),
        text: AuthorityName,
      })),
      isHidden: false,
    })),
    catchError((error: unknown) =>
      lastingReason(error) === 'NO_ACCESS_TO_THIS'
        ? of({ ...noProfiles, isHidden: true })
        : throwError(() => error),
    ),
  );
}

/** What a server tells of somebody's profiles. */
interface OwnProfiles {
  /** Joined by ",". Some servers don't tell them, or write nothing for none. */
  readonly ids: string | null | undefined;
  readonly accessLevel?: string | undefined;
}

/** What is ticked in a form's profiles; `stored` is undefined for a new user. */
export function profileTicks(
  offered: Signal<OfferedProfiles>,
  stored: Signal<OwnProfiles | undefined>,
) {
  const dialogs = inject(ConfirmDialogService);
  const isUntold = computed(() => {
    const own = stored();
    return own !== undefined && (own.ids ?? undefined) === undefined;
  });
  const named = computed(() => {
    const level = isUntold() && stored()?.accessLevel;
    return level ? offered().choices.filter(({ text }) => text === level) : [];
  });
  return {
    ticked: linkedSignal<ReadonlySet<string>>(
      () => new Set([...idsOf(stored()?.ids), ...named().map(({ id }) => id)]),
    ),
    /** Whether a save leaves only what is ticked, since nobody knows what he has. */
    isUntold,
    /** The profiles that are called like his access level, where his own ones aren't told. */
    named,
    /** Asks before a save that would take all that he has, unseen. Most people have none. */
    maySave: async () =>
      !isUntold() ||
      !offered().isHidden ||
      (await dialogs.confirm('PROFILES_MAY_GO', { button: 'SAVE', isDanger: true })),
  };
}
