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
import { enAppSession } from '#protocol/session-keys';
import type { UserRecord } from '#protocol/sign-in/user-record';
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
import {
  failureText,
  hopelessIn,
  isRepeatable,
  isUnanswered,
  lastingReason,
  NotThere,
  TakenOver,
} from './refusal';
import { type PageLog, readReply, type Replies, type ReplyMeaning } from './reply-table';
import { readVisitor, type Visitor } from './visitor';

export interface PageOptions {
  /** What failures name as the component; the page's name unless given. */
  readonly component?: string;
  /** Whether the rights of the menu entry apply, as they do in the administration. */
  readonly menuRights?: boolean;
}

/** Where a failure is logged: the name of an action on this page, or a place of its own. */
export type Operation = string | LogPlace;

export interface PageVisit {
  readonly visitor: Visitor;
  /** The page's life: for what has to stop when the page closes. */
  readonly end: DestroyRef;
  /** Whether an action of the page is under way. */
  readonly busy: Signal<boolean>;
  /** The user's rights for this menu entry; undefined on pages without such rights. */
  readonly rights?: Loaded<readonly MenuRole[]> | undefined;
  /** False until the rights are known. */
  can(right: 'edit' | 'view' | 'delete'): boolean;
  /**
   * Whether a visitor has done something on another page, or another part of it, since he has acted
   * here. He may have taken another way in there, so an answer that comes late signs nobody in here.
   * Fails with `TakenOver` if another tab has signed in somebody else than this user since.
   */
  isOvertaken(user: Pick<UserRecord, 'id'>): boolean;
  /**
   * Runs an action of the page, such as a save, behind the loader. Refuses it while another one
   * runs, and when the user isn't signed in any more. Resolves with the action's result, or with
   * undefined after a failure, which is logged and shown to the user.
   */
  run<Result>(
    name: Operation,
    action: () => Promise<Result>,
    options?: {
      /** Shows no message for a failure. A function is asked once the action has failed. */
      quiet?: boolean | (() => boolean);
      /** Shows the server's own words for a failure, if it has sent any. */
      reasons?: boolean;
      /** Replaces the general message for a failure. */
      failure?: ReplyMeaning | undefined;
      /**
       * For what a second try would store twice: the open form, or an object that stays the same.
       * If no answer comes, the user reads that it may have worked, and is asked before he sends it
       * again.
       */
      adding?: object | false | undefined;
      /** Shows the text of a failure elsewhere, as in a dialog. */
      says?: (text: string) => unknown;
    },
  ): Promise<Result | undefined>;
  /**
   * Loads data for the page, and again when a signal that the request reads has changed. Failures
   * are logged; the page offers another try by `reload`.
   */
  load<Value>(
    name: string,
    request: () => ObservableInput<Value> | undefined,
    empty: NoInfer<Value>,
  ): Loaded<Value>;
  /** Shows the user what the server's reply means, and returns whether it was a success. */
  tell(reply: unknown, replies: Replies): boolean;
  /** Like `tell`, but in a dialog; resolves when the user has closed that. */
  tellInDialog(reply: unknown, replies: Replies): Promise<boolean>;
  /** Writes an entry of the event log. */
  log(entry: PageLog): void;
  /** Logs a failure without a message for the user. */
  report(error: unknown, operation: Operation): void;
  /** A timer that ends with the page. */
  after(milliseconds: number, action: () => void): void;
}

/**
 * New entries that were sent and got no answer, with their form's values. The server may have
 * stored them, so the user is asked before he sends them again. Known by `adding`, so also after
 * the dialog was closed.
 */
const unsure = new WeakMap<object, string>();

/**
 * Called by every page as it opens: gives it the user, his rights, and ways to load and act. `name`
 * is what failures are logged under, or the texts of an entry that the event log gets now.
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
  /** The user's stored id as the last action began. Salted anew, it differs after each sign-in. */
  let storedID: string | null;
  const readID = () => localStorage.getItem(String(enAppSession.id));
  /** Whether the page belongs to a signed-in user. Those to sign in or out don't. */
  const isOwned = visitor.isSignedIn && isForUsers(route.snapshot);
  /**
   * Why an action may not run now: another tab has signed the user out, or somebody else in. What
   * he has entered stays on the page until he is back.
   */
  function goneText(): string | undefined {
    const now = readVisitor(base._appSessionObject);
    const isThere = !isOwned || (now.isSignedIn && now.id === visitor.id);
    return isThere ? undefined : base._appSessionObject.absence();
  }
  /**
   * The text for a request that failed because the service doesn't know the user any more: his
   * password was changed, or his session has ended. Also that for a sign-in that came too late.
   */
  function strangeText(error: unknown): string | undefined {
    const reason = hopelessIn(error);
    const isStrange = isOwned && reason?.startsWith('DEVICE_');
    return isStrange || error instanceof TakenOver ? reason : undefined;
  }

  const { _alertService: alerts, _commonService: common } = base;
  const ownRights = common.getDefaultPageRole();
  const menuID = Number(route.snapshot.params['menuID'] ?? 0) || 0;
  /** The rights of the menu entry that the address names. */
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
    isOvertaken({ id }) {
      const session = base._appSessionObject;
      if (!isOwned && session.lastUsed !== page) return true;
      const isNew = session.isSignedIn() && readID() !== storedID;
      if (isNew && session.text(enAppSession.id) !== String(id)) throw new TakenOver();
      return false;
    },
    async run(operation, action, { quiet, reasons, failure, adding, says } = {}) {
      if (busy()) return undefined;
      const gone = goneText();
      const attempt = `${component}: ${String(operation)}`;
      if (gone) {
        if (says) says(gone);
        else alerts.failOf(attempt, undefined, gone);
        return undefined;
      }
      busy.set(true);
      if (!isOwned) base._appSessionObject.lastUsed = page;
      storedID = readID();
      const wasOnline = navigator.onLine;
      const held = leaving.held();
      try {
        const mayBeThere = adding && unsure.get(adding) === held();
        if (mayBeThere && !(await dialogs.confirm('DO_ONCE_MORE', { button: 'TRYAGAIN' }))) {
          return undefined;
        }
        Helpers.setLoading(true, true);
        alerts.clearOf(attempt); // the new try may show its result in another place
        const result = await action();
        // A form that still holds its input wasn't accepted, so the doubt about it remains.
        if (adding && !held()) unsure.delete(adding);
        return result;
      } catch (error) {
        const isLost = wasOnline && isUnanswered(error);
        const mayHaveWorked = isLost && adding && !isRepeatable(error);
        if (mayHaveWorked) unsure.set(adding, held());
        /** Whether people read the error's own words; those of `NotThere` are for the log. */
        const tellsWhy = reasons && !isLost && !(error instanceof NotThere);
        const reason = strangeText(error) ?? (tellsWhy && reasonOf(error));
        const isBarred = rights && lastingReason(error) === 'NO_ACCESS_TO_THIS';
        const known = isBarred ? 'NO_ACCESS_TEXT' : failureText(error, failure?.text, wasOnline);
        const text = reason || (mayHaveWorked ? 'MAY_HAVE_WORKED' : known);
        if (says) says(text);
        else if (!(typeof quiet === 'function' ? quiet() : quiet)) {
          page.tell('', { '*': { type: 'error', ...failure, text } });
          alerts.tellsOf(attempt);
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
        else if (error) alerts.failOf(rights, error, 'RIGHTS_FAILED', () => rights.reload());
        else alerts.clearOf(rights);
      });
    });
  }
  const isInFront = !route.snapshot.firstChild; // a page inside this one logs its own entry
  if (typeof name !== 'string' && isInFront) page.log(name);
  return page;
}

/**
 * What a reply means, with the text that the user reads. An empty reply is a failure unless the
 * page's table has a text for it; the text "" shows no message.
 */
function toldBy(reply: unknown, replies: Replies): ReplyMeaning & { readonly text: string } {
  const { word, meaning } = readReply(reply, replies);
  const { keep, text = word || undefined } = meaning;
  return text === undefined
    ? { type: 'error', text: 'SOMETHING_WENT_WRONG', keep }
    : { ...meaning, text };
}
