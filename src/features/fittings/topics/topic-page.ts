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
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BomCalHelper, codeOf } from '../data/bom-cal-helper';
import { BomCalService } from '../data/bom-cal.service';
import { BomCalSync } from '../data/bom-cal-sync';
import { isGuest } from '../data/guest';
import { BomBreadcrumbComponent } from './bom-breadcrumb.component';
import { TopicLinks } from './topic-links';
import { TopicTiles } from './topic-tiles';
import { WaitingTiles } from './waiting-tiles';

/** The calculator that a topic without others below it stands for. */
export interface Calculator {
  readonly id: number;
  readonly name: string;
  /** The name without blanks, in capitals. */
  readonly code: string;
  /** The names of the topics down to it, as the wish list and reports know it. */
  readonly path: string;
  readonly mayOrder: boolean;
}

/** What a calculator's questions and results are shown by. */
export interface CalculatorForm {
  readonly calculator: InputSignal<Calculator>;
}

/** A branch of the topics: what lies below a topic to choose from, or the calculator at its end. */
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
  private readonly sync = inject(BomCalSync);
  protected readonly links = inject(TopicLinks);
  protected readonly page = openPage('kitchenfitting');

  /** The word of the page in its address; topics below open in it too. */
  readonly word = input.required<string>();
  /** The calculator that shows where the address names no topic; else that is the word's own. */
  readonly code = input('');
  /** Whether the page also shows the topics above, so that the trail can lead there. */
  readonly isBranch = input(true);
  /** Which calculator, by its code, has which form. */
  readonly formOf = input.required<(code: string) => Type<CalculatorForm>>();

  private readonly params = toSignal(inject(ActivatedRoute).paramMap);
  protected readonly topics = this.page.load(
    'getTopicJSON',
    () => defer(() => this.calculators.getTopicJSON(this.page.visitor.domainID)),
    [],
  );
  /** Without an id the word itself names the topic. */
  private readonly id = computed(() => {
    const asked = this.params()?.get('topicID');
    if (asked) return Number(asked) || 0;
    const topics = this.topics.value();
    if (!this.code()) return BomCalHelper.getTopicID(topics, this.word());
    return Number(topics.find(({ name }) => codeOf(name) === this.code())?.topicID ?? 0);
  });
  protected readonly trail = computed(() =>
    BomCalHelper.getHierarchyTopicData(this.topics.value(), this.id()),
  );
  protected readonly below = computed(() =>
    BomCalHelper.filterData(this.topics.value(), this.id()),
  );
  protected readonly calculator = computed((): Calculator | undefined => {
    const name = this.trail().at(-1)?.label;
    if (name === undefined || this.below().length > 0) return undefined;
    return {
      id: this.id(),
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
    void this.calculators.getWishList(domainID, id).catch(() => undefined); // only its count
    const arrived = computed(() => this.calculator()?.id ?? 0);
    effect(() => {
      // Neither the network nor a new list of topics makes it another arrival.
      if (arrived()) untracked(() => this.recordUsage(this.trail().at(-1)?.label ?? ''));
    });
  }

  private recordUsage(name: string): void {
    const { domainID, id } = this.page.visitor;
    const platform = this._base._commonService.devicePlatform;
    this.sync
      .calculatorUsageByUser(domainID, id, name, '', platform)
      .catch((error: unknown) => this.page.report(error, 'calculatorUsageByUser'));
  }
}
