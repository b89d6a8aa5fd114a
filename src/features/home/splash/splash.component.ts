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

/**
 * Milliseconds during which a new page ignores clicks, so that the second half of a double click
 * doesn't answer it.
 */
const rest = 500;

/** The tenant's splash pages, which have to be answered before the home page shows. */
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

  /** The pages without an answer. */
  protected readonly data = linkedSignal(() => this.pages());
  /** The place of the page that shows. One may look at all before answering. */
  protected readonly place = linkedSignal({ source: this.data, computation: () => 0 });
  protected readonly page = computed(() => this.data()[this.place()]);
  private restsAt = 0;
  protected readonly hasEnded = signal(false);
  /** Whether the user can agree: if a page has a video, one of them must have been played. */
  protected readonly mayAgree = computed(
    () =>
      this.hasEnded() ||
      !this.pages().some(
        ({ SplashType, UploadType }) => UploadType === 'Video' && SplashType !== 'Information',
      ),
  );
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  /** Shows a page from its top. */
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

  /** Opens the dialog again, since older browsers close it when Escape is pressed twice. */
  protected stay(): void {
    if (this.page()) this.dialog().nativeElement.showModal();
  }

  protected fileOf({ FilePath = '' }: SplashRow): string {
    return this.domainUrl + FilePath.replace(/^\/?/, '/');
  }
}
