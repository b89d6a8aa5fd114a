import { isOff } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';

// Guesses what the server's words mean where a page's `ReplyTable` doesn't tell. These expressions
// learn no new words: a new word goes into the table of its page.

/** Words of refusals, in sentences and in code words such as "NOTFOUND". */
const refusals =
  'already|cannot|denied|duplicate|exceed\\w*|exception|expired|forbidden|incorrect|invalid|refused|unable|unauthori[sz]ed|unsuc+es+\\w*|wrong';

/**
 * Finds refusals in sentences, where these must be whole words. "0 failed" and "no error" aren't
 * any.
 */
const refusingWords = new RegExp(
  `\\b(${refusals}|can not|can['’]t|exists?|(?<!\\b(0|no|without) )(errors?|fail\\w*)|linked with|no (data|longer|records?|rows?|such)|(?<!\\bwho \\w+ )not|timed out)\\b`,
  'i',
);

/**
 * Finds sentences that name what was missing. Behind a first sentence, as in "Request sent.
 * Approval is required", that is no refusal.
 */
const lackingWords =
  /^[^.;!]*\b(can only|insufficient|(is|are) (mandatory|missing|required|(in use|taken|used) by)|(limit|maximum)( \w+){0,4} reached|locked by|must (be|have)|no (access|permissions?|rights?|seats?)|restricted|too (big|few|large|late|long|many|short|small))\b/i;

/**
 * Finds refusals in code words, where "not" may be a part of "notify", and "exist" one of
 * "existing".
 */
const refusingCode = new RegExp(
  `${refusals}|fail|(?<!^no)error|exist(?!ing)|(?<!an)not(?!if|ic|es?(add|creat|delet|modif|remov|sav|sent|updat))|required$|^(false|no)$`,
  'i',
);

/** Whether a text is a sentence for people, not a code word such as "NOTFOUND". */
export function isSentence(text: string): boolean {
  return /\s/.test(text.trim());
}

/**
 * Whether a server's text means that nothing was done. Names in it may sound like a refusal:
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
 * Whether a reply has a status that means a refusal, unless its words report a success. In rows of
 * data, a status belongs to the row.
 */
function statusSaysNo(reply: unknown): boolean {
  const said = replyText(reply);
  // A status of 0 may also count the errors.
  if (/suc+es/i.test(said) && !saysNo(said)) return false;
  const isAlone = isWordsAlone(reply);
  const only: unknown = isAlone && Array.isArray(reply) ? reply[0] : reply;
  const { Status, status, success } = Object(only) as Readonly<Record<string, unknown>>;
  return isOff(Status) || (isAlone && [status, success].some(isOff));
}

/**
 * Whether a reply means that nothing was done, by its words or its status. A bare 0 is no refusal
 * here, since it may mean no rows or no errors. `said` is the text that counts.
 */
export function isRefused(reply: unknown, said = replyText(reply)): boolean {
  return statusSaysNo(reply) || saysNo(said);
}

/** An error: the server has answered, but didn't accept what was sent. */
class NotTaken extends Error {}

/**
 * Fails if the server didn't accept something that was sent. Unlike for `isRefused`, it counts as
 * accepted if the server has it already, as after a second try, or if the reply repeats the data
 * that were sent: a status in these is the learner's.
 */
export function checkTaken(reply: unknown): void {
  const said = replyText(reply);
  const { success } = Object(reply) as { readonly success?: unknown };
  // Without words, a status may be the learner's.
  const isClear = said !== '' || isOff(success);
  const isRefusal = saysNo(said) || (isClear && isWordsAlone(reply) && statusSaysNo(reply));
  if (isRefusal && !/already/i.test(said)) throw new NotTaken(said);
}

/** Whether a reply, or its only row, contains nothing but a text for people. */
function isWordsAlone(reply: unknown): boolean {
  if (typeof reply === 'string') {
    // A bare "No" is an answer, and JSON or HTML may contain any word.
    return /^(?!(no|false)$|\s*[[{<])(\w+$|.*\s)/is.test(reply);
  }
  const rows: readonly unknown[] = Array.isArray(reply) ? reply : [reply];
  const names = Object.keys(Object(rows[0]) as object);
  const isAll = names.every((name) => /^(code|message|response|status|success)$/i.test(name));
  return rows.length === 1 && names.length > 0 && isAll;
}

/**
 * Returns a reply with data as it is, and null for none. Words alone say why there are no data:
 * that nothing was found counts as none, everything else as a failure.
 */
export function given<Reply>(reply: Reply): Reply | null {
  const said = replyText(reply);
  const isContent = /^\s*[[{<]/.test(said); // JSON or HTML may contain any word
  if (!said || isContent || !isWordsAlone(reply)) return reply;
  const isEmpty = /^(there (are|is) )?no\b[^.]*\b(available|exists?|found)\b/i.test(said);
  // What is no refusal may be the data, but a list's only row never consists of words alone.
  if (!isEmpty && !Array.isArray(reply) && !isRefused(reply)) return reply;
  const isNone =
    /\bnothing\b|\bno\b.*\b(data|found|records?|rows?)\b|no(data|record|row)|not ?(assigned|available|exist|found)/i;
  /** Words that say why somebody may not have the data, or why they couldn't be read. */
  const isBarred =
    /\b(access|authori[sz]ed|error|permission|rights? to|server|service|session|token)\b/i;
  if ((isEmpty || isNone.test(said)) && !isBarred.test(said)) return null;
  throw new NotTaken(said);
}

/** Whether an error means that the server has answered and refused. */
export function hasServerRefused(error: unknown): boolean {
  const { status = 0 } = Object(error) as { readonly status?: number };
  return error instanceof NotTaken || status >= 400;
}
