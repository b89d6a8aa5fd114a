import { isOff } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';

// Guesses what the server's words mean where a page's `ReplyTable` doesn't tell. These expressions
// learn no new words: a new word goes into the table of its page.

/** What refuses in sentences as well as in code words such as "NOTFOUND". */
const refusals =
  'already|cannot|denied|duplicate|exceed\\w*|exception|expired|forbidden|incorrect|invalid|refused|unable|unauthori[sz]ed|unsuc+es+\\w*|wrong';

/** In a sentence they stand by themselves; "0 failed" and "no error" refuse nothing. */
const refusingWords = new RegExp(
  `\\b(${refusals}|can not|can['’]t|exists?|(?<!\\b(0|no|without) )(errors?|fail\\w*)|linked with|no (data|longer|records?|rows?|such)|(?<!\\bwho \\w+ )not|timed out)\\b`,
  'i',
);

/** What was lacking, unless it follows on what was done: "Request sent. Approval is required". */
const lackingWords =
  /^[^.;!]*\b(can only|insufficient|(is|are) (mandatory|missing|required|(in use|taken|used) by)|(limit|maximum)( \w+){0,4} reached|locked by|must (be|have)|no (access|permissions?|rights?|seats?)|restricted|too (big|few|large|late|long|many|short|small))\b/i;

/** In a code word notes and notices aren't "not", and what is existing needn't exist already. */
const refusingCode = new RegExp(
  `${refusals}|fail|(?<!^no)error|exist(?!ing)|(?<!an)not(?!if|ic|es?(add|creat|delet|modif|remov|sav|sent|updat))|required$|^(false|no)$`,
  'i',
);

/** Sentences are for people, code words such as "NOTFOUND" for the client. */
export function isSentence(text: string): boolean {
  return /\s/.test(text.trim());
}

/**
 * Whether a server's text says that nothing was done. Names in it may sound like that:
 * "Errors and failures was deleted successfully".
 */
export function saysNo(text: string): boolean {
  const [refusing, negation] = isSentence(text)
    ? [refusingWords, /(\b(not|cannot|unable)|n['’]t)\W+(\w+\W+){0,3}$|\bun$/i]
    : [refusingCode, /(not\w{0,9}|un)$/i];
  const done = /suc+es+\w*/i.exec(text);
  if (!done || negation.test(text.slice(0, done.index))) {
    return refusing.test(text) || lackingWords.test(text);
  }
  return refusing.test(text.slice(done.index + done[0].length));
}

/**
 * Whether a reply has a status that says no, unless its words say that it is done. In rows of data it
 * is theirs.
 */
function statusSaysNo(reply: unknown): boolean {
  const said = replyText(reply);
  if (/suc+es/i.test(said) && !saysNo(said)) return false; // 0 may also count errors
  const isAlone = isWordsAlone(reply);
  const only: unknown = isAlone && Array.isArray(reply) ? reply[0] : reply;
  const { Status, status, success } = Object(only) as Readonly<Record<string, unknown>>;
  return isOff(Status) || (isAlone && [status, success].some(isOff));
}

/**
 * Whether a reply says that nothing was done, by its words or its status. A bare 0 may stand for
 * no rows as well as for no error: only pages that read numbers know. `said` is the text that counts.
 */
export function isRefused(reply: unknown, said = replyText(reply)): boolean {
  return statusSaysNo(reply) || saysNo(said);
}

/** The server has answered, but not taken what was sent. */
class NotTaken extends Error {}

/**
 * Whoever sends something once more may hear that it is there already, or hear what he has sent: a
 * status beside other data is the learner's own.
 */
export function checkTaken(reply: unknown): void {
  const said = replyText(reply);
  const { success } = Object(reply) as { readonly success?: unknown };
  // Without words a status may be the learner's own, too.
  const isClear = said !== '' || isOff(success);
  const isRefusal = saysNo(said) || (isClear && isWordsAlone(reply) && statusSaysNo(reply));
  if (isRefusal && !/already/i.test(said)) throw new NotTaken(said);
}

/** Whether a reply, or its only row, is but a text for people or a record that holds nothing else. */
function isWordsAlone(reply: unknown): boolean {
  if (typeof reply === 'string') {
    // A bare "No" is an answer, and what is meant for computers may hold any word.
    return /^(?!(no|false)$|\s*[[{<])(\w+$|.*\s)/is.test(reply);
  }
  const rows: readonly unknown[] = Array.isArray(reply) ? reply : [reply];
  const names = Object.keys(Object(rows[0]) as object);
  const isAll = names.every((name) => /^(code|message|response|status|success)$/i.test(name));
  return rows.length === 1 && names.length > 0 && isAll;
}

/**
 * Gives a reply that holds something, or nothing at all. Words alone say why there is nothing, which
 * is no empty list; but that nothing was found is one.
 */
export function given<Reply>(reply: Reply): Reply | null {
  const said = replyText(reply);
  const isContent = /^\s*[[{<]/.test(said); // it may hold any word
  if (!said || isContent || !isWordsAlone(reply)) return reply;
  const isEmpty = /^(there (are|is) )?no\b[^.]*\b(available|exists?|found)\b/i.test(said);
  // A lone row of words isn't one, whatever they say.
  if (!isEmpty && !Array.isArray(reply) && !isRefused(reply)) return reply;
  const isNone =
    /\bnothing\b|\bno\b.*\b(data|found|records?|rows?)\b|no(data|record|row)|not ?(assigned|available|exist|found)/i;
  /** Somebody may not have it, or nobody could look: "You have no access to this data". */
  const isBarred =
    /\b(access|authori[sz]ed|error|permission|rights? to|server|service|session|token)\b/i;
  if ((isEmpty || isNone.test(said)) && !isBarred.test(said)) return null;
  throw new NotTaken(said);
}

/** Whether the server has answered, and said no. */
export function hasServerRefused(error: unknown): boolean {
  const { status = 0 } = Object(error) as { readonly status?: number };
  return error instanceof NotTaken || status >= 400;
}
