import { firstValueFrom, type Observable } from 'rxjs';
import { replyText } from '#protocol/reply-text';

const refusingWords =
  /\b(already|can ?not|can['’]t|denied|errors?|exceed\w*|exists?|expired|fail\w*|forbidden|invalid|linked with|no longer|not|unable|unauthori[sz]ed|unsuc+es+\w*)\b/i;

/** Notes and notices aren't "not", and what is existing needn't exist already. */
const refusingCode =
  /already|cannot|denied|error|exceed|exist(?!ing)|expired|fail|forbidden|invalid|(?<!an)not(?!if|ic|es?(add|creat|delet|modif|remov|sav|sent|updat))|required$|unable|unauthori[sz]ed|unsuc+es|^(false|no)$/i;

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
  if (!done || negation.test(text.slice(0, done.index))) return refusing.test(text);
  return refusing.test(text.slice(done.index + done[0].length));
}

/** The reply of a save whose words nobody shows. One that says no is a failure like any other. */
export async function whenDone<Reply>(request: Observable<Reply>): Promise<Reply | undefined> {
  const reply = await firstValueFrom(request, { defaultValue: undefined });
  const text = replyText(reply);
  if (saysNo(text)) throw new Error(text);
  return reply;
}
