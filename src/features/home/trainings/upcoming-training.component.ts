import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { EventLog } from '#core/event-log';
import type { Loaded } from '#core/load';
import { injectSay } from '#core/say';
import { LearningLink } from '#data/learning-link';
import type { TrainingRow } from '#protocol/home/home-boxes';
import { HomeBox } from '#ui/home-box/home-box';
import { Mark } from '#ui/progress/progress';
import { answerOf, groupBatches, readDay, type TrainingBatch } from './training-batches';

const monthOnly = { month: 'short' } as const;

/** The next classroom trainings, as the home page has fetched them. */
@Component({
  selector: 'app-widgets-upcomingtraining-component',
  templateUrl: './upcoming-training.component.html',
  styleUrl: './upcoming-training.component.css',
  imports: [HomeBox, Mark, TranslatePipe],
})
export class UpcomingTrainingWidgetComponent extends BaseComponent {
  private readonly learningLink = inject(LearningLink);
  private readonly say = injectSay();
  private readonly translate = inject(TranslateService);

  protected readonly answerOf = answerOf;

  readonly trainings = input.required<Loaded<readonly TrainingRow[]>>();

  protected readonly batches = computed(() => groupBatches(this.trainings().value()));

  constructor() {
    super();
    inject(EventLog).write({
      module: 'UPCOMINGDETAILS',
      section: 'WIDGETSMODULE',
      action: 'TRAININGLODE',
      message: 'TRAINGSUCCESS',
    });
  }

  protected goToClassroomtraining(): void {
    void this._base._navigation.navigate(['classroomtraining']);
  }

  protected redirectToAgenda({ BatchID, UserType = 'User' }: TrainingBatch): void {
    const module = this.say('UPCOMINGTRAININGS');
    const about = `Redirect to Agenda BatchID ${BatchID} as Type${UserType}`;
    const log = this._base._loggingService;
    log.setEventlog(module, module, 'Redirect To Agenda', about, '', this.say('SUCCESS'));
    void this.learningLink.openAgenda(BatchID, UserType);
  }

  protected dayOf({ SessionDate }: TrainingRow): { date: number; month: string } | undefined {
    const day = readDay(SessionDate);
    const language = this.translate.getCurrentLang()?.replace('_', '-');
    return day && { date: day.getDate(), month: day.toLocaleDateString(language, monthOnly) };
  }

  /** The first session's day stands beside the entry. */
  protected aboutOf(session: TrainingRow, isFirst: boolean): string {
    const { SessionDate, SessionTime, Venue } = session;
    const date = isFirst && readDay(SessionDate) ? '' : SessionDate;
    return [date, SessionTime, Venue].filter(Boolean).join(', ');
  }
}
