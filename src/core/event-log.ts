/*
 * Translates the parts of a log entry and hands them to the logging service in the order of its
 * parameters.
 */
import { inject, Service } from '@angular/core';
import { LoggingService } from './logging.service';
import type { PageLog } from './reply-table';
import { injectSay } from './say';

/** Writes entries of the event log in the user's language. */
@Service()
export class EventLog {
  private readonly loggingService = inject(LoggingService);
  private readonly say = injectSay();

  write(entry: PageLog): void {
    const { module, section, action, message, about = '', result = 'CLICKEDSUCCESSFUL' } = entry;
    const say = entry.isPlain ? (text: string) => text : this.say;
    // `about` and `said` are passed on untranslated, even in entries that aren't plain; a given
    // `said` replaces the result altogether.
    this.loggingService.setEventlog(
      say(module),
      say(section),
      say(action),
      say(message) + about,
      entry.said ?? say(result),
      say(entry.status ?? 'SUCCESS'),
    );
  }
}
