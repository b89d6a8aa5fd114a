import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import {
  type Answer,
  arrange,
  arranged,
  choose,
  drop,
  droppedIn,
  hasTargets,
  isAnswered,
  isCorrect,
  isOptionRight,
  isTarget,
  sharesOptions,
  takeBack,
} from '#data/assessments/quiz';
import { type OptionRecord, questionKinds, type QuestionRecord } from '#protocol/assessments/quiz';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { playedLook } from '../document-dialog/document-look';
import { OutsideLinks } from '../outside-links';
import { plainText } from '../rich-text/plain-text';
import { SafeHtmlPipe } from '../rich-text/safe-html.pipe';
import { QuestionPlayer } from './question-player';

/**
 * One question with its pictures, films and options. What can be dragged can also be picked by a click,
 * and placed by the next one. It never changes the question.
 */
@Component({
  selector: 'app-question-view',
  templateUrl: './question-view.html',
  hostDirectives: [OutsideLinks],
  styleUrl: './question-view.css',
  imports: [NgTemplateOutlet, QuestionPlayer, SafeHtmlPipe, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'question' },
})
export class QuestionView {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly session = inject(AppSessionObject);

  readonly question = input.required<QuestionRecord>();
  readonly answer = input<Answer>([]);
  /** Whether it can be answered, only read, or shows what was chosen and what is right. */
  readonly mode = input<'answer' | 'read' | 'judged'>('answer');
  /** Whether an answer leads on at once: then the arrow keys only look around. */
  readonly leadsOn = input(false);
  readonly answered = output<Answer>();

  protected readonly plainText = plainText;
  protected readonly look = computed(() => {
    const { questionTypeId: kind } = this.question();
    if (hasTargets(this.question())) return 'targets';
    return kind === questionKinds.sequence ? 'sequence' : 'choice';
  });
  /** What the author says of the answer, once it is judged. */
  protected readonly feedback = computed(() => {
    const [question, answer] = [this.question(), this.answer()];
    if (this.mode() !== 'judged' || !isAnswered(answer)) return undefined;
    const { correctAnsweredFeedback, inCorrectAnsweredFeedback } = question;
    return isCorrect(question, answer) ? correctAnsweredFeedback : inCorrectAnsweredFeedback;
  });
  protected readonly isSingle = computed(
    () => this.question().questionTypeId === questionKinds.single,
  );
  protected readonly options = computed(() => this.question().options ?? []);
  protected readonly sequence = computed(() => arranged(this.question(), this.answer()));
  protected readonly targets = computed(() => this.options().filter(isTarget));
  private readonly movable = computed(() => this.options().filter((one) => !isTarget(one)));
  /** The options that can be placed: those in no target yet, and those that may lie in several. */
  protected readonly loose = computed(() =>
    this.movable().filter(
      ({ id }) =>
        sharesOptions(this.question()) ||
        !this.targets().some((target) => droppedIn(this.answer(), target).includes(String(id))),
    ),
  );
  /** The id of what the next click places. */
  protected readonly picked = signal<string | undefined>(undefined);
  /** What was placed last, and where: the focus is at the next entry by then. */
  protected readonly placed = linkedSignal({ source: this.question, computation: () => '' });
  /** The target that it is dragged out of. */
  private from?: OptionRecord | undefined;

  protected readonly playedLook = playedLook;

  protected fileAt(path: string): string {
    return tenantFile(this.session.text(enAppSession.domainUrl), path);
  }

  /** Names an option to whoever looks at elements; the ids of question and option follow. */
  protected mark({ id }: OptionRecord): string {
    return `zdata|${this.question().id}|${id}`;
  }

  protected isChosen({ id }: OptionRecord): boolean {
    return this.answer().some((one) => String(one.id) === String(id));
  }

  protected isAnswer({ isAnswer }: OptionRecord): boolean {
    return isOn(isAnswer);
  }

  protected isRight(option: OptionRecord): boolean {
    return isOptionRight(this.question(), this.answer(), option);
  }

  protected choose(option: OptionRecord): void {
    this.tell(choose(this.question(), this.answer(), option));
  }

  /** Whether Tab stops here: as with all radio buttons, only at the chosen one or the first. */
  protected isStop(option: OptionRecord): boolean {
    const chosen = this.options().find((one) => this.isChosen(one));
    return option === (chosen ?? this.options()[0]);
  }

  /** From one single answer to the next, which is chosen thereby unless that would lead on. */
  protected walk(event: KeyboardEvent): void {
    const isMirrored = getComputedStyle(this.host).direction === 'rtl';
    const onward = ['ArrowDown', isMirrored ? 'ArrowLeft' : 'ArrowRight'];
    const isShortcut = event.altKey || event.ctrlKey || event.metaKey; // such as back in the browser
    if (!this.isSingle() || isShortcut || !/^Arrow/.test(event.key)) return;
    event.preventDefault();
    const step = onward.includes(event.key) ? 1 : -1;
    const buttons = [...this.host.querySelectorAll<HTMLElement>('[role=radio]')];
    const at = buttons.indexOf(event.target as HTMLElement);
    const next = buttons.at((at + step) % buttons.length);
    next?.focus();
    if (!this.leadsOn()) next?.click();
  }

  protected pick({ id }: OptionRecord, { detail }: Pick<UIEvent, 'detail'>): void {
    if (this.mode() !== 'answer') return;
    this.picked.update((picked) => (picked === String(id) ? undefined : String(id)));
    const isByKey = !detail;
    if (isByKey && this.picked()) this.focusNext('.here');
  }

  /** Within a sequence: the picked option takes this place. */
  protected pickOrPlace(option: OptionRecord): void {
    const picked = this.picked();
    if (picked === undefined || picked === String(option.id)) this.pick(option, { detail: 1 });
    else this.placeAt(option);
  }

  protected placeAt({ id }: OptionRecord): void {
    const picked = this.sequence().find((one) => String(one.id) === this.picked());
    if (!picked) return;
    const place = this.sequence().findIndex((one) => String(one.id) === String(id));
    const others = this.sequence().filter((one) => one !== picked);
    this.tell(arrange(others.toSpliced(place, 0, picked)));
    this.focusNext(this.selectorOf(picked)); // moved in the document, it loses the focus
  }

  /** An order that is right as it stands is an answer too. */
  protected keepOrder(): void {
    this.tell(arrange(this.sequence()));
  }

  /** Begins to drag an option. Some browsers want data for that. */
  protected lift({ dataTransfer }: DragEvent, { id }: OptionRecord, from?: OptionRecord): void {
    dataTransfer?.setData('text/plain', String(id));
    this.picked.set(String(id));
    this.from = from;
  }

  /** Whatever is dropped elsewhere stays where it was. */
  protected release(): void {
    this.picked.set(undefined);
    this.from = undefined;
  }

  protected dropIn(target: OptionRecord): void {
    const picked = this.picked();
    if (picked === undefined) return;
    const rest = this.from ? takeBack(this.answer(), picked, this.from) : this.answer();
    const option = this.movable().find(({ id }) => String(id) === picked);
    this.tell(drop(this.question(), rest, picked, target));
    this.placed.set([option, target].map((one) => plainText(one?.name)).join(': '));
    // The pressed button goes: on to the next entry, or to the one that lies there now.
    this.focusNext('.loose button, .lying');
  }

  /** Called when an option was dragged out of its target and dropped outside of all. */
  protected takeOut(): void {
    const picked = this.picked();
    if (picked !== undefined && this.from) {
      this.tell(takeBack(this.answer(), picked, this.from));
    }
  }

  protected takeBack(moved: OptionRecord, target: OptionRecord): void {
    this.tell(takeBack(this.answer(), String(moved.id), target));
    this.focusNext(this.selectorOf(moved));
  }

  protected lyingIn(target: OptionRecord): readonly OptionRecord[] {
    const ids = droppedIn(this.answer(), target);
    return this.movable().filter(({ id }) => ids.includes(String(id)));
  }

  /** The options that belong into the target. */
  protected belonging({ answer }: OptionRecord): readonly OptionRecord[] {
    const ids = String(answer).split(/\s*,\s*/);
    return this.movable().filter(({ id }) => ids.includes(String(id)));
  }

  private selectorOf(option: OptionRecord): string {
    return `.${CSS.escape(this.mark(option))}`;
  }

  /** Moves the focus on, since the pressed element disappears with the change. */
  private focusNext(selector: string): void {
    const focus = () => this.host.querySelector<HTMLElement>(selector)?.focus();
    afterNextRender(focus, { injector: this.injector });
  }

  private tell(answer: Answer): void {
    this.release();
    this.placed.set('');
    if (this.mode() === 'answer') this.answered.emit(answer);
  }
}
