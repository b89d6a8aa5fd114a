import type { LaunchData } from '#protocol/course-run/launch-data';
import { signature } from '#protocol/signing/signature';

interface Options {
  readonly body?: object;
  readonly learningPathId?: string;
  /** Lets the request live on when the window closes. */
  readonly keepalive?: boolean;
}

/**
 * A request signed with the launch data, which holds no secret of the user. It leaves within the
 * call: a window that closes has no time for anything that comes later.
 */
export async function request(
  method: 'GET' | 'POST',
  path: string,
  data: LaunchData,
  { body, learningPathId, keepalive = false }: Options = {},
): Promise<unknown> {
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
  const reply = await fetch(address, {
    method,
    headers,
    keepalive,
    ...(body && { body: JSON.stringify(body) }),
  });
  if (!reply.ok) throw new Error(`${method} ${path.split('?', 1)[0] ?? ''}: ${reply.status}`);
  return reply.json();
}
