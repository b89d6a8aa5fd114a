import { PercentPipe } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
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
import { FileStore } from '#core/file-store';
import { typeName } from '#core/file-type';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { enAppSession } from '#protocol/session-keys';
import { Tally } from '../progress/progress';
import { FileDropDirective } from './file-drop.directive';

interface FileState {
  readonly file: File | string;
  readonly isReady: boolean;
  /** Why the form can't be saved yet, unless a file is just being uploaded. */
  readonly fault?: string;
}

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
  /** The user has closed the message about a refused file, and goes on without it. */
  readonly refusalClosed = output();

  /** What the field shows. The form waits while a file is checked or sent at once. */
  private readonly state = transformedValue(this.value, {
    parse: ({ fault = 'UPLOAD_RUNNING', file, isReady }: FileState) =>
      isReady ? { value: file } : { error: { kind: 'upload', message: fault } },
    format: (file): FileState => ({ file, isReady: true }),
  });
  /** Whether no file is on its way or refused. */
  readonly isSettled = computed(() => !this.state.parseErrors().length);
  protected readonly shown = computed(() => this.state().file);
  /** What was refused last, until another file is in the field. */
  protected readonly refused = linkedSignal<
    File | string,
    { name: string; reason: string } | undefined
  >({ source: this.value, computation: () => undefined });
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

  /** A file that the rule or the server refuses leaves the field as it was, unless that `forgets`. */
  protected async choose(file: File | undefined): Promise<void> {
    if (!file || this.readonly()) return;
    this.state.set({ file: this.value(), isReady: false });
    const reason = await this.fileStore.check(file, this.rule());
    this.refused.set(undefined);
    if (reason !== undefined) {
      this.refuse(file, reason);
    } else if (this.atOnce()) {
      this.state.set({ file, isReady: false });
      await this.send(file);
    } else {
      this.put(file);
    }
  }

  protected remove(): void {
    this.refused.set(undefined);
    this.put('');
  }

  protected forget(): void {
    this.refused.set(undefined);
    this.put(this.value());
    this.refusalClosed.emit();
  }

  private refuse(file: File, reason: string): void {
    if (this.forgets()) this.put('');
    this.refused.set({ name: file.name, reason });
    this.fileRefused.emit(file);
    this.state.set({ file: this.value(), isReady: false, fault: 'FILE_REFUSED' });
  }

  private put(file: File | string): void {
    this.state.set({ file, isReady: true });
  }

  private async send(file: File): Promise<void> {
    const rule = this.rule();
    const { logPlace = ['FileField', rule.moduleName, 'store'] as const } = rule;
    const answer = await this.fileStore.store(file, rule).catch((error: unknown) => {
      this.errorHandler.logError(error, ...logPlace);
      return { path: undefined, refusal: 'SOMETHING_WENT_WRONG' };
    });
    if (this.shown() !== file) return; // another one was dropped here meanwhile
    if (answer.path === undefined) {
      this.refuse(file, answer.refusal);
      return;
    }
    this.sent.emit(file);
    this.put(answer.path);
  }
}
