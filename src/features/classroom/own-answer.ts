/*
 * Works out which answers to a training invitation are still open, and sends the chosen one.
 * openAnswers decides from the two statuses and the role alone. OwnAnswers.give opens a dialog
 * that asks for a reason and whose act callback posts the answer through the page. The reply's
 * message is kept in a variable of give, which reads it once the dialog has resolved to pick the
 * notice.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { ModalService } from '#core/modal.service';
import type { PageVisit } from '#core/open-page';
import { readStatus } from '#data/courses/status';
import {
  emptyAction,
  nominationTypes,
  type OwnAnswer,
  type TrainingRole,
} from '#protocol/classroom/trainings';
import type { TrainingRow } from '#protocol/home/home-boxes';
import { TrainingCalenderService } from './training-calender.service';

interface Invitation {
  readonly batchID: number | string;
  readonly name: string;
  readonly role: string;
}

/**
 * The answers that somebody can still give to an invitation. Learners have none if their manager
 * has declined.
 */
export function openAnswers(
  { ManagerStatus, UserStatus = '' }: Pick<TrainingRow, 'ManagerStatus' | 'UserStatus'>,
  role: TrainingRole,
): { readonly does: OwnAnswer; readonly text: string }[] {
  // Only the role USER is stopped by the manager's status; other roles go on to their own status.
  if (role === 'USER' && readStatus(ManagerStatus).progress === 'missed') return [];
  const word = UserStatus.toUpperCase();
  if (word === 'ACCEPTED') return [{ does: 'CANCEL', text: 'CANCEL_TRAINING' }];
  const accept = { does: 'ACCEPT', text: 'ACCEPT' } as const;
  // A status of "Rejected" leaves only ACCEPT, while an absent or unknown one offers both ACCEPT
  // and REJECT.
  return word === 'REJECTED' ? [accept] : [accept, { does: 'REJECT', text: 'DECLINE' }];
}

/**
 * Keyed by the action sent, with the same labels as in openAnswers, so REJECT shows as DECLINE.
 */
const buttons = { ACCEPT: 'ACCEPT', CANCEL: 'CANCEL_TRAINING', REJECT: 'DECLINE' } as const;

/** Sends the answers of learners and trainers to invitations. */
export class OwnAnswers {
  private readonly alerts = inject(AlertService);
  private readonly confirmDialog = inject(ConfirmDialogService);
  private readonly modal = inject(ModalService);
  private readonly service = inject(TrainingCalenderService);

  constructor(private readonly page: PageVisit) {}

  /** Sends an answer. Resolves with whether the server may have stored it: answers get lost. */
  async give(action: OwnAnswer, { batchID, name, role }: Invitation): Promise<boolean> {
    const isTrainer = role.toUpperCase() === 'TRAINER';
    let message = '';
    let isTried = false;
    const send = async (reason: string): Promise<true> => {
      // Set before the request, so that a failure on the way still counts as an answer that may be
      // stored.
      isTried = true;
      const record = {
        ...emptyAction(),
        domainID: this.page.visitor.domainID,
        trainingBatch_ID: batchID,
        actionBy: role.toUpperCase(),
        action,
        nominationType: isTrainer ? nominationTypes.trainerAnswers : nominationTypes.userAnswers,
        reason,
      };
      const reply = await firstValueFrom(
        this.service.postAcceptRejectCancelbyUserManagerTrainer(record),
      );
      // Without a row or message in the reply this stays empty, which give treats as success.
      message = reply?.[0]?.message ?? '';
      return true;
    };
    const isSent = await this.confirmDialog.confirm('ANSWER_TRAINING', {
      params: { name },
      button: buttons[action],
      reason: 'REASON',
      act: (reason) => this.page.run('answerTraining', () => send(reason)),
    });
    // False if the dialog ended before send began, true if a request was started but not
    // confirmed.
    if (!isSent) return isTried;
    // A full batch arrives as an ordinary reply and not as an exception, so it's told apart by
    // this exact text.
    if (message === 'CAPACITY EXCEED') await this.modal.error('BATCHCAPACITYEXCEED');
    else this.alerts.success('ANSWER_SENT');
    return true;
  }
}
