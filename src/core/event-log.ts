import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LoggingService } from './logging.service';
import type { PageLog } from './reply-table';

/** Writes entries of the event log in the user's language. */
@Service()
export class EventLog {
  private readonly loggingService = inject(LoggingService);
  private readonly translate = inject(TranslateService);

  write(entry: PageLog): void {
    const { module, section, action, message, result = 'CLICKEDSUCCESSFUL' } = entry;
    const say = (key: string) => (key ? (this.translate.instant(key) as string) : '');
    this.loggingService.setEventlog(
      say(module),
      say(section),
      say(action),
      say(message),
      say(result),
      say(entry.status ?? 'SUCCESS'),
    );
  }
}
