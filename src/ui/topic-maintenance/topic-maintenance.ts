/*
 * Keeps a tree of topics beside a form, with the state in three signals: the ticks, the way to
 * tick, and what the form has open. Setting `opened` refills the form, and clearing it closes the
 * form. Steps that would drop typed input first ask `entered.mayLeave()` and stop if that is
 * refused. Saving and acting both run through the page's `run`, have their reply told by the page,
 * and then bring ticks, form and tree into line with the outcome.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { firstValueFrom, from, type ObservableInput } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';
import { Entered } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { repeatable } from '#core/refusal';
import { renewShown, whenBack } from '#core/when-back';
import { lastingRows } from '../admin-grid/grid-rows';
import { overLatest } from '../edit-form/over-latest';
import { FileField } from '../file-field/file-field';
import { showFirstFault } from '../form-row/first-fault';
import { FormRow } from '../form-row/form-row';
import { Lock } from '../form-row/lock';
import { needed } from '../form-row/needed';
import type { ListAction } from '../list-page/list-actions';
import { injectLatestRow, rowToSave } from '../lists/latest-row';
import { changeTicks, ticksAmong } from '../lists/ticks';
import { FailedLine } from '../load-failed/failed-line';
import { LoadFailed } from '../load-failed/load-failed';
import { PickTree } from '../pick-tree/pick-tree';
import { injectWayTo } from '../way-to';
import { ticksAfterSearch, type Topic, topicWords, type TopicWork } from './topics';

/** A page that keeps a tree of topics: adds and changes them in a form, and acts on ticked ones. */
@Component({
  selector: 'app-topic-maintenance',
  templateUrl: './topic-maintenance.html',
  imports: [
    FailedLine,
    FileField,
    FormField,
    FormRow,
    LoadFailed,
    Lock,
    NzButtonModule,
    PickTree,
    TranslatePipe,
  ],
  styles: `
    @layer page {
      form {
        margin-top: var(--s4);
      }
      h2 {
        margin-bottom: var(--s2);
      }
    }
  `,
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class TopicMaintenance {
  private readonly alertService = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly fileStore = inject(FileStore);
  private readonly injector = inject(Injector);
  private readonly latestRow = injectLatestRow();
  private readonly leadTo = injectWayTo();
  private readonly tree = viewChild(PickTree);
  private readonly editor = viewChild<ElementRef<HTMLElement>>('editor');

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  readonly topics = input.required({ transform: lastingRows<Topic> });
  readonly work = input.required<TopicWork>();

  protected readonly words = computed(() => this.work().words ?? topicWords);
  /**
   * Undefined until the topics are ready, so an empty list means that there are none.
   */
  protected readonly rows = computed(() =>
    this.topics().status() === 'ready'
      ? this.topics()
          .value()
          .map(({ id, name, parent }) => ({ id, text: name, parent }))
      : undefined,
  );
  protected readonly ticked = ticksAmong(() =>
    this.topics()
      .value()
      .map(({ id }) => id),
  );
  /**
   * The first tick in the order of the set; further ticks don't count. When a new topic is saved,
   * this is the one it goes below.
   */
  protected readonly chosen = computed(() => {
    const [id] = this.ticked();
    return this.topics()
      .value()
      .find((topic) => topic.id === id);
  });
  /** Whether the user has chosen to tick several topics at once. */
  protected readonly several = signal(false);
  /**
   * `every` holds for an empty list too, hence the check of the length. Ticks outside the found
   * topics make no difference.
   */
  protected readonly hasAll = computed(() => {
    const found = [...(this.tree()?.found() ?? [])];
    return found.length > 0 && found.every((id) => this.ticked().has(id));
  });
  /**
   * An action without a `right` of its own needs the right to edit.
   */
  protected readonly offered = computed(() => {
    const { actions, severalOnly = [] } = this.work();
    return actions.filter(({ flag, right = 'edit' }) => {
      return this.page().can(right) && (this.several() || !severalOnly.includes(flag));
    });
  });

  /** What the form is about: a topic as it was then, or a new one; undefined while it is closed. */
  protected readonly opened = signal<{ readonly topic?: Topic } | undefined>(undefined);
  /**
   * Typing writes into the linked signal, and each new object in `opened` computes it afresh.
   * `picture` is the stored path until the user chooses a file, which `save` tells apart by its
   * type.
   */
  protected readonly form = form(
    linkedSignal<{ name: string; description: string; picture: File | string }>(() => {
      const { name = '', description = '', image = '' } = this.opened()?.topic ?? {};
      return { name, description, picture: image };
    }),
    (field) => needed(field.name, 'TOPIC_NAME_MISSING'),
    { submission: { action: () => this.save() } },
  );

  private readonly entered = new Entered(() => this.opened() && this.form().value());

  /**
   * While the form is open the tree isn't renewed on coming back.
   */
  constructor() {
    // The form begins with what the tree has, and others may have changed that.
    whenBack(() => this.opened() || renewShown(this.topics()));
  }

  /**
   * Opens the form for `old`, or for a new topic without it. The row is fetched before anything
   * changes, so if it can't be had, the form stays as it was.
   */
  protected async open(old?: Topic): Promise<void> {
    if (!(await this.entered.mayLeave())) return;
    const topic = old && (await this.latestRow(old, this.page(), this.topics(), 'id'));
    if (old && !topic) return;
    this.alertService.clear();
    this.opened.set(topic ? { topic } : {});
    // Clears only the touched and dirty marks; the values already come from `opened`.
    this.form().reset();
    // The editor is looked up inside the callback, since a closed form has to be rendered first.
    this.leadTo(() => {
      const editor = this.editor()?.nativeElement;
      editor?.querySelector('input')?.focus({ preventScroll: true });
      return editor;
    });
  }

  protected async cancel(): Promise<void> {
    if (!(await this.entered.mayLeave())) return;
    this.close();
    this.topics().reload();
  }

  /**
   * Drops the ticks as well, unlike the places that only clear `opened`.
   */
  private close(): void {
    this.opened.set(undefined);
    this.ticked.set(new Set());
  }

  /**
   * The browser has switched the box before this runs, so a refusal has to switch it back by hand.
   */
  protected async changeMode(box: HTMLInputElement): Promise<void> {
    const { closesWithMode, severalOnly } = this.work();
    const several = box.checked;
    if (closesWithMode && !(await this.entered.mayLeave())) {
      box.checked = !several;
      return;
    }
    this.several.set(several);
    if (closesWithMode) this.opened.set(undefined);
    // With `severalOnly` given, even as an empty list, every change drops the ticks. Otherwise
    // only going back to single ticks does, and only from two or more: three ticks are all
    // dropped, a single one stays.
    if (severalOnly || (!several && this.ticked().size > 1)) this.ticked.set(new Set());
  }

  /**
   * Replaces the ticks instead of adding to them: those outside the found topics go as well.
   */
  protected tickAll(isOn: boolean): void {
    void this.handleChecking(new Set(isOn ? this.tree()?.found() : []));
  }

  /**
   * The ticks change at once and are put back if the user would rather keep the typed input. Only
   * the form of an existing topic closes here; one for a new topic stays open without ticks.
   */
  protected async handleChecking(ticked: ReadonlySet<string>): Promise<void> {
    const before = this.ticked();
    this.ticked.set(ticked);
    const closes = !ticked.size && this.opened()?.topic && this.work().closesWithTicks;
    if (!closes) return;
    if (await this.entered.mayLeave()) this.opened.set(undefined);
    else this.ticked.set(before);
  }

  protected endSearch(): void {
    if (this.several()) this.ticked.set(ticksAfterSearch(this.topics().value(), this.ticked()));
  }

  /**
   * `submit` calls the form's action, which is `save`, only if the fields are valid.
   */
  protected async send(): Promise<void> {
    this.alertService.clear(); // what the last try has said
    if (!(await this.entered.send(() => submit(this.form)))) showFirstFault(this.form);
  }

  /**
   * Work, values and topic are read once before `run`, so what changes in the signals meanwhile
   * can't mix into this save. A refused picture or a vanished row ends it before anything is sent,
   * and the form stays open.
   */
  private async save(): Promise<void> {
    const work = this.work();
    const rule = work.picture;
    const { picture, ...texts } = this.form().value();
    const opened = this.opened();
    const before = opened?.topic;
    /** The topic itself, or the one above a new one. */
    const known = before ?? this.chosen();
    const save = async () => {
      const isNew = rule && picture instanceof File;
      const stored = isNew ? await this.fileStore.store(picture, rule) : undefined;
      if (stored?.refusal !== undefined) {
        this.alertService.error(stored.refusal);
        return;
      }
      // Fetched after the upload, which may take long, so that the row is as fresh as possible. A
      // new topic at the top has no known row and skips the check.
      const latest =
        known && (await repeatable(rowToSave(known, this.topics(), 'id', this.injector)));
      if (known && !latest) {
        this.alertService.error(before ? 'ROW_GONE' : 'PLACE_GONE');
        return;
      }
      const topic = before && latest;
      // Changing "a" below "top" keeps the parent "top"; a new topic with "a" ticked gets the
      // parent "a"; without a tick it gets none.
      const parent = before ? latest?.parent : latest?.id;
      const change = {
        ...(topic ? overLatest<typeof texts>(texts, before, topic) : texts),
        ...(topic && { topic }),
        ...(parent !== undefined && { parent }),
        ...(stored && { picture: stored.path }),
      };
      const reply = await this.answerTo(work.save(change));
      // A refused change leaves the form open with its texts, while the tree reloads either way.
      if (this.page().tell(reply, work.saveReplies)) this.close();
      this.topics().reload();
    };
    await this.page().run('saveAddTopic', save, { adding: !before && opened });
    window.scrollTo({ top: 0 });
  }

  protected async ask(action: ListAction): Promise<void> {
    const { whenNone } = this.work();
    // A copy, so that the question, its names and the action concern the same topics even if ticks
    // change meanwhile.
    const ids = [...this.ticked()];
    if (!ids.length) {
      if (whenNone) this.alertService.error(whenNone);
      return;
    }
    // Asked beforehand, because `act` closes the form without asking once it is done.
    if (this.work().closesWithAct && !(await this.entered.mayLeave())) return;
    const { flag, question, text = flag, right } = action;
    const act = () => this.act(ids, action);
    if (!question) await act();
    else {
      const params = { count: ids.length, names: this.names(ids) };
      await this.dialogs.confirm(question, {
        params,
        button: text,
        isDanger: right === 'delete',
        act,
      });
    }
  }

  /**
   * Gives true once the reply has been handled, even if that was a refusal; `isDone` tells the two
   * apart.
   */
  private act(ids: readonly string[], { flag, right }: ListAction): Promise<boolean | undefined> {
    const work = this.work();
    return this.page().run('activeDeactiveDeleteTopic', async () => {
      const reply = await this.answerTo(work.act(ids, flag));
      const isDone = this.page().tell(reply, work.actReplies);
      if (isDone || !work.keepsRefused) {
        this.ticked.update((ticked) => changeTicks(ticked, ids, false)); // those set meanwhile stay
      }
      // Of several the server may have refused one only.
      if (isDone || !work.refusesWhole) this.topics().reload();
      // A deletion closes the form only if the form's own topic was among those deleted.
      const isGone = right === 'delete' && ids.includes(this.opened()?.topic?.id ?? '');
      if (isDone && (isGone || work.closesWithAct)) this.opened.set(undefined);
      return true;
    });
  }

  /** Without an answer it may be done all the same, and the tree has to tell. */
  private answerTo(request: ObservableInput<unknown>): Promise<unknown> {
    // The error is thrown on, so callers skip their handling of replies. A request that completes
    // without a value ends here too.
    return firstValueFrom(from(request)).catch((error: unknown) => {
      this.topics().reload();
      throw error;
    });
  }

  /**
   * Names ten topics at most: of twelve, the first ten and then "…". A topic no longer in the tree
   * appears by its id.
   */
  private names(ids: readonly string[]): string {
    const topics = this.topics().value();
    const names = ids.map((id) => `“${topics.find((topic) => topic.id === id)?.name ?? id}”`);
    return names.length > 10 ? `${names.slice(0, 10).join(', ')}, …` : names.join(', ');
  }
}
