import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  inject,
  input,
  type InputSignal,
  type Type,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { CalcTopic } from '#protocol/fittings/records';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BomCalHelper, codeOf } from '../data/bom-cal-helper';
import { BomCalService } from '../data/bom-cal.service';
import { isGuest } from '../data/guest';
import { BomBreadcrumbComponent } from './bom-breadcrumb.component';
import { TopicLinks } from './topic-links';
import { TopicTiles } from './topic-tiles';
import { WaitingTiles } from './waiting-tiles';

/** A calculator, which is a topic without others below it. */
export interface Calculator {
  readonly id: number;
  readonly name: string;
  /** The name without blanks, in capitals. */
  readonly code: string;
  /** The names of its topics from the top, as wish list and reports have them. */
  readonly path: string;
  readonly mayOrder: boolean;
}

/** The form of a calculator, with its questions and results. */
export interface CalculatorForm {
  readonly calculator: InputSignal<Calculator>;
}

/** The page of a topic: the topics below it, or the calculator if there are none. */
@Component({
  selector: 'app-topic-page',
  templateUrl: './topic-page.html',
  imports: [
    BomBreadcrumbComponent,
    EmptyState,
    LoadFailed,
    NgComponentOutlet,
    TopicTiles,
    WaitingTiles,
  ],
})
export class TopicPage extends BaseComponent {
  private readonly calculators = inject(BomCalService);
  protected readonly links = inject(TopicLinks);
  protected readonly page = openPage('kitchenfitting');

  /** The word of the page in its address, which the topics below share. */
  readonly word = input.required<string>();
  /**
   * The code of the calculator that shows if the address names no topic; by default the one with
   * the page's word.
   */
  readonly code = input('');
  /** Whether the page also shows the topics above, so that the trail has links to them. */
  readonly isBranch = input(true);
  /** Returns the form for a calculator's code. */
  readonly formOf = input.required<(code: string) => Type<CalculatorForm>>();

  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });
  protected readonly topics = this.page.load(
    'getTopicJSON',
    () => defer(() => this.calculators.getTopicJSON(this.page.visitor.domainID)),
    [],
  );
  private readonly topic = computed(() => {
    const topics = this.topics.value();
    const isCoded = ({ name }: CalcTopic) => codeOf(name) === this.code();
    const coded = this.code() ? topics.find(isCoded) : undefined;
    const params = { topicID: coded?.topicID, ...this.params() };
    return BomCalHelper.checkTopicIDAndGetData(topics, params, this.word());
  });
  protected readonly trail = computed(() => this.topic().bredcrumData);
  protected readonly below = computed(() => this.topic().data);
  protected readonly calculator = computed((): Calculator | undefined => {
    const id = this.trail().at(-1)?.ID;
    if (id === undefined || this.below().length > 0) return undefined;
    const name = BomCalHelper.getTopicName(this.topics.value(), id);
    return {
      id,
      name,
      code: codeOf(name),
      path: BomCalHelper.createHierarchyTopic(this.trail()),
      mayOrder: !isGuest(this._base._appSessionObject),
    };
  });
  protected readonly inputs = computed(() => ({ calculator: this.calculator() }));

  constructor() {
    super();
    const { domainID, id } = this.page.visitor;
    // Only its number shows here.
    void this.calculators.getWishList(domainID, id).catch(() => undefined);
    const arrived = computed(() => this.calculator()?.id ?? 0);
    effect(() => {
      // Recorded once for each visit, not again when the network or the list of topics changes.
      if (arrived()) untracked(() => this.recordUsage(this.trail().at(-1)?.label ?? ''));
    });
  }

  private recordUsage(name: string): void {
    const { domainID, id } = this.page.visitor;
    const platform = this._base._commonService.devicePlatform;
    this.calculators
      .calculatorUsageByUser(domainID, id, name, '', platform)
      .catch((error: unknown) => this.page.report(error, 'calculatorUsageByUser'));
  }
}
