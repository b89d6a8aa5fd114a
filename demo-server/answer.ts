/*
 * Answers the requests to the demo API. When the module loads, the replies of all subjects go into
 * one map, each with the audience that may ask for it. For a request, `answer` applies a fault if
 * there is one, has `replyTo` find the endpoint, check the caller and run the reply, and notes the
 * outcome in the world's journal.
 */
import { callerOf } from '#demo-server/callers';
import { rough, saying } from '#demo-server/manners';
import { subjects } from '#demo-server/all-subjects';
import {
  type Audience,
  type DemoReply,
  type DemoRequest,
  type Fault,
  Refusal,
  type Replies,
  type World,
} from '#demo-server/world';

interface Endpoint {
  readonly reply: Replies[string];
  readonly audience: Audience;
}

const endpoints = new Map<string, Endpoint>();
// `pages` and `beside` are taken out because the keys that remain are audiences.
for (const { pages, beside, ...replies } of subjects) {
  for (const [audience, own] of Object.entries(replies) as [Audience, Replies][]) {
    for (const [key, reply] of Object.entries(own)) {
      // Keys are unique across audiences, too: a second entry would silently replace the first and
      // its audience.
      if (endpoints.has(key)) throw new Error(`"${key}" is answered twice`);
      endpoints.set(key, { reply, audience });
    }
  }
}

const longestJournal = 500;

const pathOf = ({ url }: DemoRequest) => new URL(url).pathname.replace('/api/', '');

/**
 * Takes the fault that was set for this request. The caller waits as long as it says, then gives it
 * to `answer`.
 */
export function takeFault(world: World, request: DemoRequest): Fault | undefined {
  const path = pathOf(request);
  // A used-up fault stays in the list with 0 times and is passed over, so the next one that fits
  // gets its turn.
  const fault = world.faults.find((one) => one.times > 0 && path.startsWith(one.path));
  if (fault) fault.times--;
  return fault;
}

/** Answers a request, and writes both into the journal. */
export function answer(
  world: World,
  request: DemoRequest,
  fault = takeFault(world, request),
): DemoReply {
  const path = pathOf(request);
  const { search } = new URL(request.url);
  // A fault with status 200 doesn't replace the reply; it can still change its text or delay it.
  const failure = fault && fault.status !== 200 ? { status: fault.status, body: null } : undefined;
  if (failure && fault?.acts) replyTo(world, request, path);
  const usual = failure ?? replyTo(world, request, path);
  const reply = fault?.says ? { ...usual, body: saying(usual.body, fault.says) } : usual;
  const { method, headers, body } = request;
  const sent = body instanceof FormData ? Object.fromEntries(body) : body;
  const entry = { method, path: path + search, headers, body: sent, status: reply.status };
  // The copy keeps the entry as it was sent, even if the world's data changes later.
  world.journal.push({ ...entry, reply: structuredClone(reply.body) });
  // With 501 entries this drops the oldest; up to 500 the count is zero or negative, and nothing
  // goes.
  world.journal.splice(0, world.journal.length - longestJournal);
  return fault ? { ...reply, delay: fault.delay } : reply;
}

/** The reply, or a refusal: 404 for unknown paths, 401 and 403 for callers without the right. */
function replyTo(world: World, request: DemoRequest, path: string): DemoReply {
  const { origin, searchParams: query } = new URL(request.url);
  // Some paths end in "/" behind their last word.
  const opened = path.slice(0, path.lastIndexOf('/', path.length - 2) + 1);
  // "v1/users/42" is looked up whole, then as "v1/users/", which leaves "42" as the segment.
  const endpoint =
    endpoints.get(`${request.method} ${path}`) ?? endpoints.get(`${request.method} ${opened}`);
  if (!endpoint) return { status: 404, body: null };
  const { audiences, ...caller } = callerOf(world, request);
  if (!audiences.includes(endpoint.audience)) {
    return { status: caller.account ? 403 : 401, body: null };
  }
  const segment = decodeURIComponent(path.slice(opened.length).replace(/\/$/, ''));
  const { body, file } = request;
  try {
    const whole = endpoint.reply({ world, ...caller, origin, query, segment, body, file }) ?? null;
    const reply = world.retold ? world.retold(whole, request.method) : whole;
    return { status: 200, body: world.isRough ? rough(reply) : reply };
  } catch (error) {
    // A reply throws a Refusal to choose its status; other errors become a 500 with their text.
    if (error instanceof Refusal) return { status: error.status, body: null };
    console.error(error);
    return { status: 500, body: String(error) };
  }
}
