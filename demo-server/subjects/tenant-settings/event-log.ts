/*
 * Takes in what clients report: log entries, which are kept per tenant, session records, which are
 * only acknowledged, and errors to be mailed, which end up in the world's outbox.
 */
import { perTenant } from '#demo-server/memory';
import type { Replies, Subject } from '#demo-server/world';
import { type ErrorLogMail, type EventLogRecord, generic } from '#protocol/event-log';

/** The entries of the clients' event log, newest last. */
export const eventsOf = perTenant((): EventLogRecord[] => []);

/**
 * Each name becomes the last part of an address under `v2/Log/`.
 */
const sessionLogs = [
  'SaveSession',
  'SavePageSession',
  'SaveActivity',
  'SavePageTransition',
  'TriggerEvent',
];

/** Requests of the session log, which only the journal shows. */
const keptInJournal: Replies = Object.fromEntries(
  sessionLogs.map((name) => [`POST v2/Log/${name}`, () => 'SUCCESS']),
);

export const eventLog: Subject = {
  signers: {
    'POST Admin/Logging': ({ tenant, body }) => {
      eventsOf(tenant).push(body as EventLogRecord);
      return 'SUCCESS';
    },
  },
  visitors: keptInJournal,
  users: {
    [`POST ${generic.sendExceptionAsEmail}`]: ({ world, tenant, body }) => {
      const { subject, messageDescription } = body as ErrorLogMail;
      // A setting may hold several values, as `settingRow`'s caller allows for; `String` then
      // joins them with commas.
      const to = String(tenant.settings['txtEmailTo']);
      world.outbox.push({ kind: 'mail', to, subject, body: messageDescription });
      return 'SUCCESS';
    },
  },
};
