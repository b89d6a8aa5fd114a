import { PercentPipe } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { type FormValueControl, transformedValue } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { fileName, tenantFile } from '#core/file-address';
import { type FileRule, limitsOf, mediaTypes } from '#core/file-rule';
import { FileStore, type StoredFile } from '#core/file-store';
import { typeName } from '#core/file-type';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { failureText } from '#core/refusal';
import { enAppSession } from '#protocol/session-keys';
import { Tally } from '../progress/progress';
import { FileDropDirective } from './file-drop.directive';

interface FileState {
  /** The last file that was taken. */
  readonly file: File | string;
  /** Files chosen since, in their order, while they are checked or sent at once. */
  readonly coming: readonly File[];
  /** What was refused last, until somebody chooses another file or closes the message. */
  readonly refused?: { readonly name: string; readonly reason: string } | undefined;
}

type TakenFile = StoredFile | { readonly path: File; readonly refusal?: undefined };

/**
 * One file of a form: the path of the stored one, or a new one that the page leaves with the
 * `FileStore` when it saves. With `atOnce` it is sent when it is chosen. After a file that isn't taken
 * the form waits until another one is chosen, or somebody has closed what is said of it.
 */
@Component({
  selector: 'app-file-field',
  templateUrl: './file-field.html',
  styleUrl: './file-field.css',
  imports: [FileDropDirective, NzIconModule, PercentPipe, Tally, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null' }, // the control inside has the id, for its label
})
export class FileField implements FormValueControl<File | string> {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly fileStore = inject(FileStore);
  private readonly button = viewChild<unknown, ElementRef<HTMLElement>>('button', {
    read: ElementRef<HTMLElement>,
  });

  readonly id = input.required<string>();
  readonly rule = input.required<FileRule>();
  readonly atOnce = input(false, { transform: booleanAttribute });
  /** Whether a refused file also removes the one that was in the field before. */
  readonly forgets = input(false, { transform: booleanAttribute });
  readonly readonly = input(false);
  /** Whether there may be no file again; else it can only be replaced. */
  readonly removable = input(true);
  readonly value = model.required<File | string>();
  /** A file that was sent at once, just before the value is its path. */
  readonly sent = output<File>();
  /** Somebody has chosen a file that isn't taken. */
  readonly fileRefused = output<File>();
  /** The user has closed the message about a refused file, or chosen another file in its place. */
  readonly refusalClosed = output();

  /** What the field shows. The form waits while a file is checked or sent at once. */
  private readonly state = transformedValue(this.value, {
    parse: ({ coming, file, refused }: FileState) => {
      const message = coming.length ? 'UPLOAD_RUNNING' : refused && 'FILE_REFUSED';
      return { value: file, ...(message && { error: { kind: 'upload', message } }) };
    },
    format: (file): FileState => ({ file, coming: [] }),
  });
  /** Whether no file is on its way or refused. */
  readonly isSettled = computed(() => !this.state.parseErrors().length);
  protected readonly shown = computed(() => this.state().coming.at(-1) ?? this.state().file);
  protected readonly refused = computed(() => this.state().refused);
  protected readonly title = computed(() => {
    const file = this.shown();
    return file instanceof File ? file.name : fileName(file);
  });
  protected readonly upload = computed(() =>
    this.fileStore.uploads().find(({ file }) => file === this.shown()),
  );
  protected readonly picture = signal('');
  protected readonly limits = computed(() => limitsOf(this.rule()));
  protected readonly typeNames = computed(() => {
    const { extensions = [], types = [] } = this.rule();
    const names = [...types.map(typeName), ...extensions.map((one) => one.toUpperCase())];
    return [...new Set(names)].join(', ');
  });
  /** The file types that the browser's dialog offers. */
  protected readonly accept = computed(() => {
    const { extensions = [] } = this.rule();
    return [...mediaTypes(this.rule()), ...extensions.map((one) => `.${one}`)].join();
  });

  constructor() {
    effect((end) => {
      const file = this.shown();
      if (typeof file === 'string') {
        const isPicture = /\.(bmp|gif|jpe?g|png|svg|webp)$/i.test(file);
        const domainUrl = this.appSessionObject.text(enAppSession.domainUrl);
        this.picture.set(isPicture ? tenantFile(domainUrl, file) : '');
        return;
      }
      const address = file.type.startsWith('image/') ? URL.createObjectURL(file) : '';
      this.picture.set(address);
      end(() => URL.revokeObjectURL(address));
    });
  }

  focus(): void {
    this.button()?.nativeElement.focus();
  }

  /**
   * The last file that is taken counts, however late an earlier one comes. One that the rule or the
   * server refuses leaves the field as it was, unless that `forgets`.
   */
  protected async choose(chosen: File | undefined): Promise<void> {
    if (!chosen || this.readonly()) return;
    if (this.refused()) this.forget();
    const { coming: earlier, file } = this.state();
    this.state.set({ file, coming: [...earlier, chosen] });
    const { path, refusal } = await this.take(chosen);
    const { coming, ...state } = this.state();
    const place = coming.indexOf(chosen);
    if (place < 0) return; // it has given way to a later one
    const later = coming.slice(place + 1);
    if (path !== undefined) {
      // Nobody needs the files any more that were chosen before, and pages would wait for them.
      for (const { cancel, file: one } of this.fileStore.uploads()) {
        if (earlier.includes(one)) cancel();
      }
      if (this.atOnce()) this.sent.emit(chosen);
      this.state.set({ ...state, file: path, coming: later });
    } else if (later.length) {
      // Whoever has chosen another one since needn't hear of it.
      this.state.set({ ...state, coming: coming.toSpliced(place, 1) });
    } else {
      this.state.set({
        file: this.forgets() ? '' : state.file,
        coming: coming.slice(0, place),
        refused: { name: chosen.name, reason: refusal },
      });
      this.fileRefused.emit(chosen);
    }
  }

  protected remove(): void {
    this.state.set({ file: '', coming: [] });
  }

  protected forget(): void {
    this.state.update(({ coming, file }) => ({ coming, file }));
    this.refusalClosed.emit();
  }

  /** What the field holds for a chosen file, or why that isn't taken. */
  private async take(file: File): Promise<TakenFile> {
    const rule = this.rule();
    const refusal = await this.fileStore.check(file, rule);
    if (refusal !== undefined) return { refusal };
    if (!this.atOnce()) return { path: file };
    const { logPlace = ['FileField', rule.moduleName, 'store'] as const } = rule;
    const wasOnline = navigator.onLine;
    return this.fileStore.store(file, rule).catch((error: unknown) => {
      this.errorHandler.logError(error, ...logPlace);
      return { refusal: failureText(error, undefined, wasOnline) };
    });
  }
}
