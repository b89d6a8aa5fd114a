import type { LaunchData } from '#protocol/course-run/launch-data';
import { carry, type Prepared, sendPrepared } from '#protocol/course-run/posting';
import type { Waiting } from '#protocol/course-run/waiting-progress';
import { signature } from '#protocol/signing/signature';

interface Options {
  readonly body?: object;
  readonly learningPathId?: string;
  /** Whether the request goes on when the window closes. */
  readonly keepalive?: boolean;
}

/** A request signed with the launch data, which holds no secret of the user. */
export function prepare(
  method: 'GET' | 'POST',
  path: string,
  data: LaunchData,
  { body, learningPathId, keepalive = false }: Options = {},
): Prepared {
  const address = `${data.API_BaseURL}/${path}`;
  const signed = signature({
    userCode: data.userCode,
    secret: '',
    domainID: data.domain_id,
    apiId: data.apiId,
    apiSecretKey: data.apiSecretKey,
    method,
    address,
    seconds: Math.floor(Date.now() / 1000),
    body,
  });
  const headers: Record<string, string> = {
    'Content-Type': 'application/json; charset=utf-8',
    authorization: `amx ${signed}`,
  };
  if (learningPathId !== undefined) headers['LPID'] = learningPathId;
  const init = { method, headers, keepalive, ...(body && { body: JSON.stringify(body) }) };
  return { address, init };
}

export async function request(...wanted: Parameters<typeof prepare>): Promise<unknown> {
  const text = await (await sendPrepared(prepare(...wanted))).text();
  return text ? (JSON.parse(text) as unknown) : null;
}

/**
 * The function by which the app sends progress for this window; undefined once the app has gone.
 */
function carrier(): typeof carry | undefined {
  try {
    const opener = window.opener as Window | null;
    return opener?.closed ? undefined : opener?.carryProgress;
  } catch {
    return undefined;
  }
}

/**
 * Posts progress, in the app's window where possible: that still hears the reply when this one has
 * closed.
 */
export function postProgress(
  waiting: Waiting,
  path: string,
  data: LaunchData,
  options: Options,
): Promise<boolean> {
  const prepared = prepare('POST', path, data, options);
  const app = carrier();
  if (!app) return carry(waiting, prepared, options.keepalive);
  let watch: ReturnType<typeof setInterval> | undefined;
  const gone = new Promise<never>((_, reject) => {
    watch = setInterval(() => {
      if (carrier() !== app) reject(new Error('The app has gone'));
    }, 1000);
  });
  return Promise.race([app(waiting, prepared), gone]).finally(() => clearInterval(watch));
}
