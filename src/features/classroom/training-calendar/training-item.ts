/*
 * Shows one entry as a link with its name, time, place and status, and below it the buttons that
 * suit the role. The link's address and the buttons are computed from the inputs, so they follow
 * when the entry, the role or `isPast` changes. Nothing is carried out here: the link and the
 * buttons only emit an action through `acted`, and the parent acts on it.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LearningLink } from '#data/learning-link';
import type { OwnAnswer, TrainingRole } from '#protocol/classroom/trainings';
import { numberOf } from '#protocol/number-of';
import { PageLink } from '#ui/page-link';
import { Mark } from '#ui/progress/progress';
import type { TrainingAction } from '../training-actions/training-actions';
import { openAnswers } from '../own-answer';
import type { CalendarItem } from './day-groups';

/** An action on an entry. "open" opens its agenda, or the course. */
export type ItemAction = OwnAnswer | TrainingAction | 'feedback' | 'open';

/** An entry of the list, with its actions. */
@Component({
  selector: 'app-training-item',
  template: `
    <a [appLink]="place().address" (followed)="acted.emit('open')">
      <span>
        <strong>{{ item().name }}</strong>
        {{ item().about }}
        @if (item().status; as status) {
          <em class="state">
            @if (status.progress; as progress) {
              <app-mark [of]="progress" />
            }
            {{ status.text | translate }}
          </em>
        }
      </span>
    </a>
    @if (actions().length) {
      <p>
        @for (action of actions(); track action.does) {
          <button
            class="link"
            type="button"
            attr.aria-label="{{ action.text | translate: action }}: {{ item().name }}"
            (click)="acted.emit(action.does)"
          >
            {{ action.text | translate: action }}
          </button>
        }
      </p>
    }
  `,
  styleUrl: './training-item.css',
  imports: [Mark, PageLink, TranslatePipe],
})
export class TrainingItem {
  private readonly learningLink = inject(LearningLink);

  readonly item = input.required<CalendarItem>();
  readonly role = input.required<TrainingRole>();
  /**
   * Set by the parent. It takes away answers, requests and nominations, but leaves the list of
   * participants and the trainer's other buttons.
   */
  readonly isPast = input.required<boolean>();
  readonly acted = output<ItemAction>();

  /**
   * `TrainingCalenderComponent.open` builds its link from the same IDs and role. Change both
   * together, or the address shown and the page opened will differ.
   */
  protected readonly place = computed(() => {
    const { isCourse, row } = this.item();
    return isCourse
      ? this.learningLink.course(row.CourseID ?? 0, row.TopicID ?? 0)
      : this.learningLink.agenda(row.BatchID ?? 0, this.role());
  });

  protected readonly actions = computed(
    (): readonly {
      /**
       * The template tracks the buttons by this value, so it must be unique within a list.
       */
      readonly does: ItemAction;
      readonly text: string;
      /**
       * The template hands the whole action to the translate pipe as parameters, so the text can
       * include this number.
       */
      readonly count?: number;
    }[] => {
      const { isCourse, row } = this.item();
      // With an empty list the template leaves out the whole paragraph of buttons.
      if (isCourse) return [];
      const participants = { does: 'participants', text: 'LISTOFPARTICIPANTS' } as const;
      if (this.role() === 'MANAGER') {
        const count = numberOf(row.Requests);
        const requests = { does: 'requests', text: 'REQUESTS_WITH_COUNT', count } as const;
        const nominate = { does: 'nominate', text: 'NOMINATE_STAFF' } as const;
        // A manager has three buttons for a coming session, and only the participants for a past
        // one.
        return [...(this.isPast() ? [] : [requests, nominate]), participants];
      }
      const answers = this.isPast() ? [] : openAnswers(row, this.role());
      // Learners get nothing but their answers, so a past session leaves them without buttons.
      if (this.role() === 'USER') return answers;
      return [
        ...answers,
        participants,
        { does: 'attendance', text: 'MARKATTENDANCE' },
        { does: 'codes', text: 'SESSIONQRCODE' },
        { does: 'feedback', text: 'INITIATE_FEEDBACK' },
      ];
    },
  );
}
