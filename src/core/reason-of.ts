import { HttpErrorResponse } from '@angular/common/http';
import { cutQueries } from '#protocol/page-address';
import { replyText } from '#protocol/reply-text';

/** What the server or the error itself says to people; a server's error page says nothing. */
export function reasonOf(error: unknown): string {
  const reply: unknown = error instanceof HttpErrorResponse ? error.error : error;
  const reason = replyText(reply);
  return reason.trimStart().startsWith('<') ? '' : cutQueries(reason);
}
