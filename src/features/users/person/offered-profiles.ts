import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { lastingReason } from '#core/refusal';
import type { AuthorityRow } from '#protocol/users/paths';
import { idsOf } from './person-rows';

/** The rights profiles that the administrator can assign. */
export interface OfferedProfiles {
  readonly choices: readonly { readonly id: string; readonly text: string }[];
  /** Whether he may not see them. People then keep theirs. */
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

/** A person's profiles in the server's reply. */
interface OwnProfiles {
  /** The ids, joined by ",". Some servers never send them, others only if there are any. */
  readonly ids: string | null | undefined;
  readonly accessLevel?: string | undefined;
}

/** The ticked profiles of a form. `stored` is undefined for a new user. */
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
    /**
     * Whether the server hasn't sent the user's profiles, so that a save leaves only the ticked
     * ones.
     */
    isUntold,
    /** The profiles with the name of the user's access level, if his own ones weren't sent. */
    named,
    /** Asks before a save that would remove profiles which the administrator can't see. */
    maySave: async () =>
      !isUntold() ||
      !offered().isHidden ||
      (await dialogs.confirm('PROFILES_MAY_GO', { button: 'SAVE', isDanger: true })),
  };
}
