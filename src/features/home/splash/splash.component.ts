import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import type { SplashRow } from '#protocol/home/home-boxes';
import { enAppSession } from '#protocol/session-keys';
import { OpenDialog } from '#ui/dialog-frame/open-dialog';
import { OutsideLinks } from '#ui/outside-links';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';
import { Slider } from '../slider/slider';
import { SplashService } from './splash.service';

/** Milliseconds until a new page has come to rest: the second half of a double click isn't for it. */
const rest = 500;

/** Pages of the tenant that stand before the home page until each is answered. */
@Component({
  selector: 'app-widgets-splash-component',
  templateUrl: './splash.component.html',
  styleUrl: './splash.component.css',
  imports: [OpenDialog, OutsideLinks, SafeHtmlPipe, Slider, TranslatePipe],
})
export class SplashWidgetComponent extends BaseComponent {
  private readonly service = inject(SplashService);
  private readonly session = this._base._appSessionObject;
  private readonly domainUrl = this.session.text(enAppSession.domainUrl);

  readonly pages = input.required<readonly SplashRow[]>();
  readonly done = output();

  /** The pages that are still to answer. */
  protected readonly data = linkedSignal(() => this.pages());
  /** Which of them shows: they can be leafed through before any is answered. */
  protected readonly place = linkedSignal({ source: this.data, computation: () => 0 });
  protected readonly page = computed(() => this.data()[this.place()]);
  private restsAt = 0;
  protected readonly hasEnded = signal(false);
  /** A video that wants agreement must have been seen; any of them counts for all pages. */
  protected readonly mayAgree = computed(
    () =>
      this.hasEnded() ||
      !this.pages().some(
        ({ SplashType, UploadType }) => UploadType === 'Video' && SplashType !== 'Information',
      ),
  );
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  /** Each page begins at its title, however far the last one was read. */
  protected show(place: number): void {
    this.place.set(place);
    this.dialog().nativeElement.scrollTop = 0;
  }

  protected answer(operation: string): void {
    const page = this.page();
    if (!page || performance.now() < this.restsAt) return;
    this.restsAt = performance.now() + rest;
    const domainID = this.session.text(enAppSession.domainID);
    this.service.splashCount(domainID, page.SplashID).subscribe({
      error: (error: unknown) => {
        this._base._globalErrorHandler.logError(error, 'splash', 'splash.component', operation);
      },
    });
    this.data.update((pages) => pages.filter((one) => one !== page));
    this.show(0);
    if (this.page()) return;
    localStorage.setItem('SplashShowed', this._base._encryptedStorage.encrypt('YES'));
    this.dialog().nativeElement.close();
    this.done.emit();
  }

  /** Older browsers close a dialog all the same when Escape is pressed twice. */
  protected stay(): void {
    if (this.page()) this.dialog().nativeElement.showModal();
  }

  protected fileOf({ FilePath = '' }: SplashRow): string {
    return this.domainUrl + FilePath.replace(/^\/?/, '/');
  }
}
