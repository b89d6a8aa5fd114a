import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import type { FileRule } from '#core/file-rule';
import { Helpers } from '#core/helpers';
import { isUnchanged } from '#core/is-unchanged';
import { Entered, Leaving } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';
import { FileField } from '../file-field/file-field';
import { FailedLine } from '../load-failed/failed-line';
import { type MessageLine, MessageLines } from '../message-lines/message-lines';
import { Mark, Tally } from '../progress/progress';
import type { ImportStep } from './import-step';

const workbooks: FileRule = {
  moduleName: '',
  types: ['application/vnd.ms-excel'],
  extensions: ['xlsx', 'xls'],
  otherType: 'ONLYEXCELFILEALLOW',
};

/**
 * Takes a spreadsheet in through named steps. Each has its button, which shows when the step before
 * has passed; a new file starts over. What the import needs to know stands between the tags.
 */
@Component({
  selector: 'app-sheet-import',
  templateUrl: './sheet-import.html',
  styleUrl: './sheet-import.css',
  imports: [FailedLine, FileField, Mark, MessageLines, Tally, TranslatePipe],
})
export class SheetImport {
  private readonly domainUrl = inject(AppSessionObject).text(enAppSession.domainUrl);
  private readonly leaving = inject(Leaving);

  readonly page = input.required<PageVisit>();
  readonly steps = input.required<readonly ImportStep[]>();
  /** The template's path below the tenant's address. */
  readonly template = input('');
  /** For a template that is made when it is asked for. */
  readonly makesTemplate = input(false, { transform: booleanAttribute });
  /** What has to be chosen before a file; "" when one may be. */
  readonly missing = input('');
  /** What one reads who goes on without a file; unless given, there is no button before it. */
  readonly noFile = input('');
  readonly rule = input(workbooks);
  /** Whether the first step runs as soon as a file is chosen. */
  readonly atOnce = input(false, { transform: booleanAttribute });
  /** What is entered between the tags, and imported with the file. */
  readonly beside = input<unknown>();
  readonly lines = model<readonly MessageLine[]>([]);
  readonly templateAsked = output();

  /** Some templates lie below two slashes, which stay; behind the tenant's name they name no host. */
  protected readonly address = computed(() => {
    const path = this.template();
    const isBelow = this.domainUrl && path.startsWith('/');
    return isBelow ? this.domainUrl + path : tenantFile(this.domainUrl, path);
  });
  /** What the field shows. The steps have the file of the last choice. */
  protected readonly shown = signal<File | string>('');
  private file?: File;
  /** All that were sent: browsers make a new object of a file that is chosen again. */
  private readonly known: File[] = [];
  private isRunning = false;
  /** The step that is offered, by its place; none before a file is chosen and after the last. */
  protected readonly at = signal(-1);
  /** Why no file can be chosen. Whoever may only view takes none in. */
  protected readonly obstacle = computed(() => {
    const page = this.page();
    return page.can('view') && !page.can('edit') ? 'VIEW_ONLY' : this.missing();
  });
  protected readonly failedRights = computed(() => {
    const { rights } = this.page();
    return rights?.error() && rights;
  });
  protected readonly step = computed(() => {
    if (this.obstacle() || !this.page().can('edit')) return undefined;
    const [first] = this.steps();
    return this.steps()[this.at()] ?? (this.noFile() ? first : undefined);
  });
  protected readonly progress = signal<{ done: number; count: number } | undefined>(undefined);

  private readonly entered = new Entered(
    () => this.page().can('edit') && [this.steps()[this.at()] && this.file, this.beside()],
  );

  constructor() {
    // A file that was chosen before the rights were known waits for them.
    effect(() => {
      const step = this.step();
      if (this.atOnce() && step && this.shown()) untracked(() => void this.run(step));
    });
  }

  /** For pages where a file belongs to what was chosen before it. */
  startOver(): void {
    this.choose('');
  }

  /** For pages where what was read depends on what has changed since: the same file begins anew. */
  repeat(): void {
    if (this.at() > 0 && this.steps()[this.at()] && this.file) this.choose(this.file);
  }

  protected choose(file: File | string): void {
    this.shown.set(file);
    this.lines.set([]);
    if (file instanceof File) this.file = file;
    this.at.set(file instanceof File ? 0 : -1);
  }

  /** What stands for this file, however often it was chosen. */
  private firstOf(file: File): File {
    const isSame = ({ lastModified, name, size }: File) =>
      name === file.name && size === file.size && lastModified === file.lastModified;
    const found = this.known.find(isSame);
    if (!found) this.known.push(file);
    return found ?? file;
  }

  protected async run(step: ImportStep): Promise<void> {
    if (this.isRunning) return; // pressed twice
    this.isRunning = true;
    await this.take(step).finally(() => (this.isRunning = false));
  }

  private async take(step: ImportStep): Promise<void> {
    const file = this.steps()[this.at()] && this.file;
    if (!file) {
      this.lines.set([{ text: this.noFile(), isRefusal: true }]);
      return;
    }
    if (!this.at() && !(await isUnchanged(file))) {
      this.lines.set([{ text: 'FILE_CHANGED', isRefusal: true }]);
      this.shown.set('');
      this.at.set(-1);
      return;
    }
    this.lines.set([]);
    const isLast = this.at() === this.steps().length - 1;
    const takeBack = this.entered.remember();
    if (step.goesOn) this.entered.forget();
    // Whatever goes on elsewhere still ends with the window.
    const release = step.goesOn && this.leaving.warnWhile(() => true);
    const progress = (done: number, count: number) => {
      Helpers.setLoading(false); // this says more than the page's loader
      this.progress.set({ done, count });
    };
    const result = await this.page().run(step.name, () => step.run(file, progress), {
      adding: isLast && this.firstOf(file),
      failure: { type: 'error', text: step.failure },
      says: (text) => this.lines.set([{ text, isRefusal: true }]),
    });
    if (release) release();
    this.progress.set(undefined);
    if (result) this.lines.set(result.lines);
    const outcome = !result ? 'failed' : result.isPassed ? 'passed' : 'refused';
    if (outcome === 'passed' && isLast) this.entered.forget();
    else takeBack();
    const { staysWhen } = step;
    const stays = staysWhen === 'not passed' ? outcome !== 'passed' : staysWhen === outcome;
    if (staysWhen === 'always' || (stays && !result?.needsFile)) return;
    this.shown.set('');
    this.at.update((at) => (outcome === 'passed' ? at + 1 : -1));
  }
}
