import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { injectSay } from '#core/say';
import { FailedLine } from '../load-failed/failed-line';
import { type TickChange, TickList } from '../tick-list/tick-list';
import type { LoadedChoices } from './choices-from';

export type ChoiceID = number | string;

export interface Choice {
  readonly id: ChoiceID;
  readonly text: string | null | undefined;
}

/**
 * The height of the open list, and the screen's width from which it stands at its field. On
 * narrower screens it fills the screen.
 */
const listHeight = 320;
const wide = 600;
/**
 * The priority for the phone's back button: above that of dialogs, in which the field may stand.
 */
const backPriority = 2001;

/**
 * A drop-down with a filter; a value that is a list takes several choices. What the form has stored
 * stays as it is until somebody chooses, though the list may come late, fail, or offer it no more.
 */
@Component({
  selector: 'app-choice-field',
  templateUrl: './choice-field.html',
  styleUrl: './choice-field.css',
  imports: [FailedLine, TickList, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { '[attr.id]': 'null', '(focusout)': 'leave($event)' }, // the id stands at the button
})
export class ChoiceField<
  Value extends ChoiceID | readonly ChoiceID[] | null,
> implements FormValueControl<Value> {
  private readonly device = inject(Device);
  private readonly document = inject(DOCUMENT);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly ticks = viewChild(TickList);

  readonly id = input.required<string>();
  readonly list = input.required<LoadedChoices | readonly Choice[]>();
  /** The text of no choice; without it a single choice can be changed, but not taken back. */
  readonly none = input('');
  /** The text of all choices, where several can be taken; their names unless given. */
  readonly all = input('');
  readonly disabled = input(false);
  readonly readonly = input(false);
  /** Asks the user before another choice deletes what he has entered for the present one. */
  readonly mayChange = input<(chosen: Value) => Promise<boolean>>();
  readonly value = model.required<Value>();
  readonly touch = output();

  /** A list from the server; undefined for one that the page has. */
  protected readonly loaded = computed(() => {
    const list = this.list();
    return 'reload' in list ? list : undefined;
  });
  private readonly choices = computed(() => {
    const list = this.list();
    return 'reload' in list ? list.value() : list;
  });
  private readonly byID = computed(
    () => new Map(this.choices().map((choice) => [String(choice.id), choice])),
  );
  protected readonly isSeveral = computed(() => Array.isArray(this.value()));
  /** Whether the list has an entry for no choice. Where it takes several, each is unticked. */
  private readonly canTakeBack = computed(() => Boolean(this.none()) && !this.isSeveral());
  /** Records say 0 or "" for no choice. */
  private readonly chosen = computed((): readonly ChoiceID[] => {
    const value = this.value();
    if (value === null || typeof value === 'object') return value ?? [];
    return Number(value) === 0 && !this.byID().has(String(value)) ? [] : [value];
  });
  protected readonly text = computed(() => {
    const chosen = this.chosen();
    if (this.all() && chosen.length === this.choices().length) return this.all();
    const names = chosen.map((id) => {
      const choice = this.byID().get(String(id));
      return choice ? choice.text : this.say('NO_LONGER_OFFERED', { id });
    });
    return names.join(', ') || this.none() || this.say('CHOOSE');
  });
  protected readonly entries = computed(() => {
    const entries = this.choices().map(({ id, text }) => ({ id: String(id), text }));
    return this.canTakeBack() ? [{ id: '', text: this.none() }, ...entries] : entries;
  });
  protected readonly ticked = computed(() => {
    const ids = this.chosen().map(String);
    return new Set(ids.length || !this.canTakeBack() ? ids : ['']);
  });
  protected readonly isOpen = signal(false);
  /** The field's label, which the list shows where it covers the field. */
  protected readonly label = signal('');

  constructor() {
    effect((end) => {
      if (!this.isOpen()) return;
      const stop = new AbortController();
      const options = { capture: true, passive: true, signal: stop.signal };
      const place = () => this.place();
      this.document.addEventListener('scroll', place, options);
      this.document.defaultView?.addEventListener('resize', place, options);
      // The focus may also leave by way of the browser's own buttons. The list would then cover where it is.
      this.document.addEventListener('focusin', (event) => this.giveWay(event), options);
      place();
      const release = this.device.onBack(backPriority, () =>
        this.panel().nativeElement.hidePopover(),
      );
      end(() => {
        stop.abort();
        release();
      });
    });
  }

  focus(): void {
    this.field().nativeElement.focus();
  }

  /** Opens the list by the keys that open browsers' own drop-downs. */
  protected open(event: Event): void {
    event.preventDefault(); // the page stays where it is
    if (!this.isOpen()) this.field().nativeElement.click();
  }

  protected turn(event: Event): void {
    this.isOpen.set((event as ToggleEvent).newState === 'open');
    this.label.set(this.document.getElementById(`${this.id()}-label`)?.textContent.trim() ?? '');
    const isWide = this.document.documentElement.clientWidth >= wide;
    const isTouched = this.document.defaultView?.matchMedia('(pointer: coarse)').matches;
    // On phones the keys that come with a text field would cover the list.
    const first = isTouched && !isWide ? 'li input' : 'input';
    const begin = () => this.panel().nativeElement.querySelector<HTMLElement>(first)?.focus();
    if (this.isOpen()) afterNextRender({ write: begin }, { injector: this.injector });
  }

  protected async choose({ value }: TickChange): Promise<void> {
    const ids = [...value].map((id) => this.idOf(id));
    const chosen: readonly ChoiceID[] | ChoiceID | undefined = this.isSeveral() ? ids : ids[0];
    if (!this.isSeveral()) this.panel().nativeElement.hidePopover();
    if (chosen === undefined || chosen === this.value()) return;
    const mayChange = this.mayChange();
    if (!mayChange || (await mayChange(chosen as Value))) this.value.set(chosen as Value);
  }

  /** Takes the entry that has the focus, or the first one that was found. */
  protected enter(event: Event): void {
    const target = event.target as HTMLInputElement;
    const [first] = this.ticks()?.shown() ?? [];
    if (/^(checkbox|radio)$/.test(target.type)) target.click();
    else if (target.value && first && !this.isSeveral())
      void this.choose({ value: new Set([first.id]), isAll: false });
    event.preventDefault();
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (!this.isAround(relatedTarget)) this.touch.emit();
  }

  private giveWay({ target }: FocusEvent): void {
    if (!this.isAround(target)) this.panel().nativeElement.hidePopover();
  }

  /** A press on the words of an entry gives the focus to whatever lies around the field. */
  private isAround(target: EventTarget | null): boolean {
    const next = target as Node | null;
    return this.host.contains(next) || Boolean(next?.contains(this.host));
  }

  /** The id as the record writes it, or else as the list does. */
  private idOf(id: string): ChoiceID {
    if (id === '' && this.none()) {
      const isZeroTaken = this.byID().has('0');
      return typeof this.value() === 'string' || isZeroTaken ? '' : 0;
    }
    return this.chosen().find((one) => String(one) === id) ?? this.byID().get(id)?.id ?? id;
  }

  /** Places the list below the field, or above it where there is more room. */
  private place(): void {
    const { clientHeight, clientWidth } = this.document.documentElement;
    const { top, bottom, left, width } = this.field().nativeElement.getBoundingClientRect();
    const isBelow = clientHeight - bottom > Math.min(listHeight, top);
    const { style } = this.panel().nativeElement;
    const listWidth = Math.max(width, 240);
    style.setProperty('--top', isBelow ? `${bottom + 4}px` : 'auto');
    style.setProperty('--bottom', isBelow ? 'auto' : `${clientHeight - top + 4}px`);
    style.setProperty('--left', `${Math.min(left, clientWidth - listWidth)}px`);
    style.setProperty('--width', `${listWidth}px`);
  }
}
