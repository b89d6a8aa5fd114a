/*
 * Makes the tickets that the first three accounts of a tenant start with, and defines the records
 * in which tickets are kept. The times are counted back from the moment of the call, so the
 * tickets look equally old whenever the demo starts. Within a ticket the entries run from the
 * oldest to the newest.
 */
import { dayText } from '#protocol/dates';
import type { Tenant } from '#demo-server/world';

export interface StoredEntry {
  readonly text: string;
  readonly file: string;
  readonly writer: string;
  readonly isDepartment: boolean;
  readonly written: string;
}

export interface StoredTicket {
  readonly id: number;
  /** The id of its author. */
  readonly userID: number;
  readonly subject: string;
  readonly department: string;
  /**
   * Not readonly, unlike the other fields, because a ticket can be closed and opened again after
   * it was made.
   */
  isClosed: boolean;
  readonly entries: StoredEntry[];
}

const subjects = [
  'Course stops at page 12',
  'My certificate has the wrong name',
  'No sound in the crane film',
  'I can’t find the fire safety course',
  'Training was moved, but my list has the old day',
];
const attachments = [
  'assets/demo/yard.png',
  'media/shift-handover.docx',
  'media/ways-out.pptx',
  'media/call-signs.xlsx',
  'media/crane-signals.pdf',
  'media/radio-discipline.mp3',
  'media/extinguishers.mp4',
];

/** The time as the service writes it: 2026-03-09 14:05 */
export function moment(time: Date): string {
  const two = (n: number) => String(n).padStart(2, '0');
  return `${dayText(time)} ${two(time.getHours())}:${two(time.getMinutes())}`;
}

const hoursAgo = (hours: number) => moment(new Date(Date.now() - hours * 3_600_000));

/** The first learners' tickets: many open ones, one with a long conversation, and a closed one. */
export function demoTickets({ accounts }: Tenant): StoredTicket[] {
  return accounts.slice(0, 3).flatMap(({ person }, i) => {
    const user = person.full_name;
    const entry = (text: string, isDepartment: boolean, written: string, file = '') => ({
      text,
      file,
      writer: isDepartment ? 'Training office' : user,
      isDepartment,
      written,
    });
    // Ids are 1000 apart per account: ticket 45 of the second account (i = 1) gets 1000 * 2 + 45 =
    // 2045. They stay unique as long as an account has fewer than 1000 of these tickets.
    const ticket = (number: number, subject: string, entries: StoredEntry[], isClosed = false) => ({
      id: 1000 * (i + 1) + number,
      userID: person.id,
      subject,
      department: 'Training office',
      isClosed,
      entries,
    });
    // The first ticket is 30 * 2 = 60 hours old and each later one 30 hours older. The five
    // subjects repeat, so n = 5 has the first one again.
    const waiting = Array.from({ length: 44 }, (_, n) => {
      const subject = subjects[n % subjects.length] ?? '';
      return ticket(n + 1, subject, [
        entry(`${subject}. Could you have a look?`, false, hoursAgo(30 * (n + 2))),
      ]);
    });
    // Odd places are the department's. At n = 1 it suggests step 1, and at n = 2 the learner
    // answers that step 1 didn’t help. The last entry, n = 29, suggests step 15.
    const talk = Array.from({ length: 30 }, (_, n) =>
      entry(
        n % 2
          ? `Thank you. Please try step ${(n + 1) / 2}.`
          : n
            ? `Step ${n / 2} didn’t help.`
            : 'It blinks red.',
        n % 2 === 1,
        hoursAgo(60 - 2 * n),
      ),
    );
    const files = attachments.map((name, n) =>
      entry(n ? 'And this one.' : 'Here are all my files.', false, hoursAgo(900 - n), name),
    );
    return [
      ticket(45, 'The scanner at gate 4 doesn’t know me', talk),
      ...waiting,
      ticket(46, 'Files for the audit', files, true),
    ];
  });
}
