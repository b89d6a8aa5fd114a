import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { readVisitor } from '#core/visitor';
import { dayMinuteText } from '#protocol/dates';
import type { DueDiligenceRow } from './due-diligence-row';
import { exampleRows } from './example-rows';
import type { FormValues, Questionnaire } from './questionnaire';

/** The fields of a new request that lists show. */
export type NewRequest = Pick<
  DueDiligenceRow,
  'thirdPartyName' | 'country' | 'mulItem' | 'projectNO'
>;

interface Kept {
  /** The user whose data these are, since his session may have ended without a sign-out. */
  readonly owner: string;
  readonly requests: readonly { readonly row: DueDiligenceRow; readonly values: FormValues }[];
  /** Questionnaires by the numbers of their requests. */
  readonly answers: Readonly<Record<string, Questionnaire>>;
  /** The number of the request that was opened last. */
  readonly opened: string;
}

/**
 * Due-diligence requests, for lists, counts and the map. No service has them yet: these are
 * examples, and requests that the user submits himself, which lie encrypted on his device until he
 * signs out. When there is a service, only this class has to change.
 */
@Service()
export class DueDiligenceRequests {
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);

  /** All requests: the user's own first, newest first, then the examples. */
  rows(): readonly DueDiligenceRow[] {
    const examples = exampleRows(readVisitor(this.session).fullName);
    return [...this.kept().requests.map(({ row }) => row), ...examples];
  }

  /** Stores a new request. Fails if the device has no room. */
  submit(request: NewRequest, values: FormValues): Promise<void> {
    const [date = '', clock = '', half = ''] = dayMinuteText(new Date()).split(' ');
    const reached = { date, time: `${clock} ${half.toLowerCase()}` };
    const numbers = this.rows().map(({ DeligenceNo }) => Number(DeligenceNo));
    const row: DueDiligenceRow = {
      ...request,
      status: '1.3 DD - Created',
      DeligenceNo: String(Math.max(...numbers) + 1),
      completeDateTime: [reached, ...Array.from({ length: 6 }, () => ({ date: '-', time: '-' }))],
      InitiatorName: readVisitor(this.session).fullName,
      date,
      reqType: 'New',
      vendor: 'Vendor',
      productname: '-',
      category: '-',
      reqProduct: '-',
      development: '-',
      stage: 1,
      isOwn: true,
      isToUser: false,
      isExample: false,
    };
    const { requests } = this.kept();
    return this.keep({ requests: [{ row, values }, ...requests] });
  }

  /** The form that was submitted with a request; undefined for examples. */
  valuesOf({ DeligenceNo }: DueDiligenceRow): FormValues | undefined {
    return this.kept().requests.find(({ row }) => row.DeligenceNo === DeligenceNo)?.values;
  }

  answersTo({ DeligenceNo }: DueDiligenceRow): Questionnaire | undefined {
    return this.kept().answers[DeligenceNo];
  }

  /** Stores a questionnaire in place of the earlier one. Fails if the device has no room. */
  answer({ DeligenceNo }: DueDiligenceRow, questionnaire: Questionnaire): Promise<void> {
    return this.keep({ answers: { ...this.kept().answers, [DeligenceNo]: questionnaire } });
  }

  /**
   * The request that was opened last. The page of completed requests shows it, since its address
   * has no number.
   */
  opened(): DueDiligenceRow | undefined {
    const { opened } = this.kept();
    return this.rows().find(({ DeligenceNo }) => DeligenceNo === opened);
  }

  open({ DeligenceNo }: DueDiligenceRow): Promise<void> {
    return this.keep({ opened: DeligenceNo });
  }

  private kept(): Kept {
    const { domainID, id } = readVisitor(this.session);
    const owner = `${domainID}/${id}`;
    const text = this.storage.read('dueDiligence');
    const kept = text ? (JSON.parse(String(text)) as Kept) : undefined;
    return kept?.owner === owner ? kept : { owner, requests: [], answers: {}, opened: '' };
  }

  private keep(changed: Partial<Kept>): Promise<void> {
    const text = JSON.stringify({ ...this.kept(), ...changed });
    return new Promise((resolve) => {
      this.storage.set('dueDiligence', text);
      resolve();
    });
  }
}
