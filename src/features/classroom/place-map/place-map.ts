import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { type FormValueControl, transformedValue } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { FormRow } from '#ui/form-row/form-row';
import { isLeft } from '#ui/form-row/is-left';
import type { DrawnPlace } from './draw-place';
import { noPlace, type Place, Places, positionOf } from './places';

/** Milliseconds without a key until places are offered. */
const pause = 300;

/**
 * The field for a place, which is found by its address, by its position, or by dragging a pin. If
 * the map service doesn't answer, it can still be typed.
 */
@Component({
  selector: 'app-place-map',
  templateUrl: './place-map.html',
  styleUrl: './place-map.css',
  imports: [FormRow, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'fields', '[attr.id]': 'null', '(focusout)': 'isLeft($event) && touch.emit()' },
})
export class PlaceMap implements FormValueControl<Place> {
  private readonly device = inject(Device);
  private readonly places = inject(Places);
  private readonly say = injectSay();
  private readonly room = viewChild.required<ElementRef<HTMLElement>>('map');

  readonly id = input.required<string>();
  readonly value = model<Place>(noPlace);
  /** The radius of the circle in metres. */
  readonly meters = input<number | string>(0);
  /** The address to show while the place has no position. */
  readonly start = input('');
  /** Whether there is a button for the user's own position. */
  readonly locates = input(false, { transform: booleanAttribute });
  readonly touch = output();
  /** Called with the place of `start`, which the user hasn't chosen himself. */
  readonly begun = output<Place>();

  /** Whether a place is on its way that somebody wants to see. The form waits, or it would save the one before. */
  private readonly isComing = transformedValue(this.value, {
    parse: (isComing: boolean) =>
      isComing ? { error: { kind: 'place', message: 'PLACE_COMING' } } : {},
    format: () => false,
  });
  protected readonly isLeft = isLeft;
  protected readonly parts = [
    { name: 'latitude', label: 'LATITUDE' },
    { name: 'longitude', label: 'LONGITUDE' },
  ] as const;
  protected readonly offered = signal<readonly Place[]>([]);
  protected readonly news = signal('');
  /** Counts the changes, so that late replies for an earlier place are ignored. */
  private turn = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  private readonly drawing = load<typeof import('./draw-place') | undefined>(
    ['maps', 'PlaceMap', 'drawPlace'],
    () => import('./draw-place'),
    undefined,
  );
  protected readonly position = computed(() => positionOf(this.value()), {
    equal: (one, other) => one?.join() === other?.join(),
  });
  private drawn: DrawnPlace | undefined;

  constructor() {
    afterRenderEffect(() => {
      const at = this.position();
      const meters = Number(this.meters()) || 0;
      const drawing = this.drawing.value();
      if (!drawing || !at) return;
      this.drawn ??= untracked(() =>
        drawing.drawPlace(
          this.room().nativeElement,
          this.places,
          this.say,
          (latitude, longitude) => {
            this.moveTo(latitude, longitude);
          },
        ),
      );
      this.drawn.show(at, meters);
    });
    effect((end) => {
      const start = this.start().trim();
      const isEmpty = untracked(() => !this.position() && !this.value().address.trim());
      if (start && isEmpty) void this.begin(start);
      end(() => this.turn++);
    });
    effect((end) =>
      end(() => {
        clearTimeout(this.timer);
        this.drawn?.remove();
      }),
    );
  }

  focus(): void {
    document.getElementById(this.id())?.focus();
  }

  private async begin(address: string): Promise<void> {
    const place = await this.find(address);
    if (place) this.begun.emit(place);
  }

  /** Shows the place with this address. */
  protected async onEnter(address: string): Promise<void> {
    this.isComing.set(true);
    await this.find(address);
    this.isComing.set(false);
  }

  private async find(address: string): Promise<Place | undefined> {
    if (!address.trim()) return undefined;
    const found = await this.ask(() => this.places.find(address));
    if (!found) return undefined;
    const [place] = found;
    if (place) this.value.set(place);
    else this.news.set('PLACE_NOT_FOUND');
    return place;
  }

  /** Finds the address for a typed position, or for that of the dragged pin. */
  protected async setAddress(): Promise<void> {
    if (!this.position()) return;
    const { latitude, longitude } = this.value();
    const address = await this.ask(() => this.places.nameOf(latitude, longitude));
    if (address) this.value.update((place) => ({ ...place, address }));
  }

  protected async setCurrentPosition(): Promise<void> {
    const at = await this.ask(() => this.device.position(), 'PLACE_HERE_UNKNOWN');
    if (at) this.moveTo(at.latitude, at.longitude);
  }

  protected put(part: keyof Place, text: string): void {
    this.turn++;
    this.news.set('');
    this.value.update((place) => ({ ...place, [part]: text }));
  }

  protected type(address: string): void {
    this.put('address', address);
    clearTimeout(this.timer);
    const chosen = this.offered().find((place) => place.address === address);
    if (chosen) {
      this.value.set(chosen);
      return;
    }
    if (this.position()) this.news.set('PIN_STAYS');
    if (address.trim().length > 2) this.timer = setTimeout(() => void this.offer(address), pause);
  }

  private async offer(address: string): Promise<void> {
    // The user can go on typing without it.
    const found = await this.places.find(address).catch(() => []);
    if (this.value().address === address) this.offered.set(found);
  }

  /** Sends a request. Resolves with undefined if that fails, or the place has changed meanwhile. */
  private async ask<Answer>(
    request: () => Promise<Answer>,
    fault = 'PLACE_UNANSWERED',
  ): Promise<Answer | undefined> {
    const turn = ++this.turn;
    this.news.set('');
    try {
      const answer = await request();
      return turn === this.turn ? answer : undefined;
    } catch {
      if (turn === this.turn) this.news.set(fault);
      return undefined;
    }
  }

  private moveTo(latitude: number, longitude: number): void {
    const text = (degrees: number) => String(Number(degrees.toFixed(6)));
    this.put('latitude', text(latitude));
    this.put('longitude', text(longitude));
    void this.setAddress();
  }
}
