import {
  DestroyRef,
  effect,
  inject,
  Injector,
  type Signal,
  signal,
  untracked,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ObservableInput } from 'rxjs';
import type { MenuRole } from '#protocol/tenant-settings/paths';
import { BaseHelper } from './base.component';
import { ConfirmDialogService } from './confirm-dialog.service';
import { EventLog } from './event-log';
import { isForUsers } from './guards';
import { Helpers } from './helpers';
import { Leaving } from './leaving';
import { load, type Loaded, type LogPlace } from './load';
import { foldRoles } from './menu-rights';
import { pageSide } from './page-address';
import { reasonOf } from './reason-of';
import { failureText, hopelessIn, isRepeatable, isUnanswered, refusalIn } from './refusal';
import { type PageLog, readReply, type Replies, type ReplyMeaning } from './reply-table';
import { readVisitor, type Visitor } from './visitor';

export interface PageOptions {
  /** What failures name as the component; the page's name unless given. */
  readonly component?: string;
  /** Whether the rights of the menu entry apply, as they do in the administration. */
  readonly menuRights?: boolean;
}

/** What failures are logged under: a name on the page, or a place of its own. */
export type Operation = string | LogPlace;

export interface PageVisit {
  readonly visitor: Visitor;
  /** When the page ends. */
  readonly end: DestroyRef;
  /** Whether an action of the page is under way. */
  readonly busy: Signal<boolean>;
  /** The rights of the menu entry, which can be asked for again; nothing where none apply. */
  readonly rights?: Loaded<readonly MenuRole[]> | undefined;
  /** False until the rights are known. */
  can(right: 'edit' | 'view' | 'delete'): boolean;
  /**
   * Runs one action; refuses a second one meanwhile, and any for a user who isn't signed in any
   * more. Ends the loader and reports a failure.
   * A quiet one shows no message for it, others that of `failure` or a general one, with `reasons`
   * what the server says first; `says` shows it elsewhere, as in a dialog. Whoever is `adding` or
   * sending what a second try would double, such as what an open form holds, reads that it may have
   * worked though no answer came, and is asked before the same leaves again.
   * Gives what the action gives, undefined when it failed.
   */
  run<Result>(
    name: Operation,
    action: () => Promise<Result>,
    options?: {
      quiet?: boolean;
      reasons?: boolean;
      failure?: ReplyMeaning | undefined;
      adding?: object | false | undefined;
      says?: (text: string) => unknown;
    },
  ): Promise<Result | undefined>;
  /**
   * Asks for what the page shows, and again when a signal that the request reads has changed.
   * A failure is logged; the page offers another try with `reload`.
   */
  load<Value>(
    name: string,
    request: () => ObservableInput<Value> | undefined,
    empty: NoInfer<Value>,
  ): Loaded<Value>;
  /** Tells the user what the server said, and the page whether that was a success. */
  tell(reply: unknown, replies: Replies): boolean;
  /** Tells it in the dialog, and goes on when the user has closed that. */
  tellInDialog(reply: unknown, replies: Replies): Promise<boolean>;
  /** Writes an entry of the event log. */
  log(entry: PageLog): void;
  /** Writes a failure that the user needn't hear of. */
  report(error: unknown, operation: Operation): void;
  /** A timer that ends with the page. */
  after(milliseconds: number, action: () => void): void;
}

/**
 * What every page knows, and how it acts. `name` is what failures are logged under, or the
 * texts of an entry that the log gets when the page opens.
 */
export function openPage(name: string | PageLog, options: PageOptions = {}): PageVisit {
  const base = inject(BaseHelper);
  const dialogs = inject(ConfirmDialogService);
  const eventLog = inject(EventLog);
  const injector = inject(Injector);
  const leaving = inject(Leaving);
  const route = inject(ActivatedRoute);
  const end = inject(DestroyRef);

  const module = typeof name === 'string' ? name : name.module;
  const component = options.component ?? (typeof name === 'string' ? name : name.section);
  const visitor = readVisitor(base._appSessionObject);
  const busy = signal(false);
  /** What the last failure was, and what the user was told of it. */
  let failed: { readonly operation: string; readonly told: unknown } | undefined;
  /** What may have been added though no answer came, and what its form held then. */
  const unsure = new Map<object, string>();

  /** Other pages sign people in and out themselves, or serve them without a session. */
  const isOwned = visitor.isSignedIn && isForUsers(route.snapshot);
  /**
   * Why nothing leaves in his name: another tab has signed him out, or somebody else in. What he has
   * entered waits here until he is back.
   */
  function goneText(): string | undefined {
    const now = readVisitor(base._appSessionObject);
    const isThere = !isOwned || (now.isSignedIn && now.id === visitor.id);
    return isThere ? undefined : base._appSessionObject.absence();
  }
  /** His password has changed since he signed in here, or his session has ended. */
  function strangeText(error: unknown): string | undefined {
    const reason = hopelessIn(error);
    return isOwned && reason?.startsWith('DEVICE_') ? reason : undefined;
  }

  const { _alertService: alerts, _commonService: common } = base;
  const ownRights = common.getDefaultPageRole();
  const menuID = Number(route.snapshot.params['menuID'] ?? 0) || 0;
  /** Those of the menu entry in the address. */
  const rights =
    (options.menuRights ?? pageSide() === 'admin')
      ? load<readonly MenuRole[]>(
          [module, component, 'getUserMenuRoles'],
          () => (menuID > 0 ? common.getUserMenuRoles(visitor.domainID, menuID) : [[]]),
          [],
          { injector, retries: 2 },
        )
      : undefined;

  const page: PageVisit = {
    visitor,
    end,
    busy: busy.asReadonly(),
    rights,
    can(right) {
      const [role] = rights ? foldRoles(rights.value()) : ownRights;
      const allowed = { edit: role?.allowEdit, view: role?.allowView, delete: role?.allowDelete };
      return Boolean(allowed[right]);
    },
    async run(operation, action, { quiet, reasons, failure, adding, says } = {}) {
      if (busy()) return undefined;
      const gone = goneText();
      if (gone) {
        if (says) says(gone);
        else {
          alerts.error(gone);
          failed = { operation: String(operation), told: alerts.latest() };
        }
        return undefined;
      }
      busy.set(true);
      const wasOnline = navigator.onLine;
      const held = leaving.held();
      try {
        const mayBeThere = adding && unsure.get(adding) === held();
        if (mayBeThere && !(await dialogs.confirm('DO_ONCE_MORE', { button: 'TRYAGAIN' }))) {
          return undefined;
        }
        Helpers.setLoading(true, true);
        // Another try may tell how it ends elsewhere, and the old failure would stand beside that.
        if (failed?.operation === String(operation) && failed.told === alerts.latest())
          alerts.clear();
        const result = await action();
        // A form that still holds the same wasn't taken, as when its file was refused.
        if (adding && !held()) unsure.delete(adding);
        return result;
      } catch (error) {
        const isLost = wasOnline && isUnanswered(error);
        const mayHaveWorked = isLost && adding && !isRepeatable(error);
        if (mayHaveWorked) unsure.set(adding, held());
        const reason = strangeText(error) ?? (reasons && !isLost && reasonOf(error));
        const isBarred = rights && refusalIn(error) === 'NO_ACCESS_TO_THIS';
        const known = isBarred ? 'NO_ACCESS_TEXT' : failureText(error, failure?.text, wasOnline);
        const text = reason || (mayHaveWorked ? 'MAY_HAVE_WORKED' : known);
        if (says) says(text);
        else if (!quiet) {
          page.tell('', { '*': { type: 'error', ...failure, text } });
          failed = { operation: String(operation), told: alerts.latest() };
        }
        const named = typeof operation === 'string';
        page.report(error, named ? [module, component, operation] : operation);
        return undefined;
      } finally {
        busy.set(false);
        Helpers.setLoading(false);
      }
    },
    load: (operation, request, empty) =>
      load([module, component, operation], request, empty, { injector }),
    tell(reply, replies) {
      const { type, text, keep, log, next, stays } = toldBy(reply, replies);
      alerts[type](text, keep);
      const told = alerts.latest();
      if (stays) page.after(stays, () => alerts.latest() === told && alerts.clear());
      if (log) page.log(log);
      if (next && !end.destroyed) void base._navigation.navigate(next); // else he is busy elsewhere
      return type === 'success';
    },
    async tellInDialog(reply, replies) {
      const { type, text } = toldBy(reply, replies);
      await base._modalService[type === 'success' ? 'success' : 'error'](text);
      return type === 'success';
    },
    log: (texts) => eventLog.write(texts),
    report(error, operation) {
      const place: LogPlace =
        typeof operation === 'string' ? [module, component, operation] : operation;
      base._globalErrorHandler.logError(error, ...place);
    },
    after(milliseconds, action) {
      const timer = setTimeout(action, milliseconds);
      if (!end.destroyed) end.onDestroy(() => clearTimeout(timer));
    },
  };

  common.showMainUI(true);
  if (rights) {
    const { router } = base._navigation;
    effect(() => {
      const error = rights.error();
      const isBarred = rights.isReady() && !page.can('view');
      untracked(() => {
        if (isBarred) void router.navigateByUrl('/admin/noaccess', { skipLocationChange: true });
        else if (error) alerts.failOf(rights, error, 'RIGHTS_FAILED');
        else alerts.retry(rights);
      });
    });
  }
  const isInFront = !route.snapshot.firstChild; // else another page shows
  if (typeof name !== 'string' && isInFront) page.log(name);
  return page;
}

/** What the user reads. Silence is no success, unless the page has words for it; "" shows none. */
function toldBy(reply: unknown, replies: Replies): ReplyMeaning & { readonly text: string } {
  const { word, meaning } = readReply(reply, replies);
  const { keep, text = word || undefined } = meaning;
  return text === undefined
    ? { type: 'error', text: 'SOMETHING_WENT_WRONG', keep }
    : { ...meaning, text };
}
