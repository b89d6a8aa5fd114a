import { adminMenu } from '#demo-server/subjects/tenant-settings/admin-menu';
import { authorities } from '#demo-server/subjects/tenant-settings/authorities';
import { banners } from '#demo-server/subjects/banners/banners';
import { callerOf } from '#demo-server/callers';
import { certificates } from '#demo-server/subjects/courses/certificates';
import { courses } from '#demo-server/subjects/courses/courses';
import { deepLinks } from '#demo-server/subjects/sign-in/deep-links';
import { devices } from '#demo-server/subjects/sign-in/devices';
import { eventLog } from '#demo-server/subjects/tenant-settings/event-log';
import { mandatoryData } from '#demo-server/subjects/sign-in/mandatory-data';
import { rough } from '#demo-server/manners';
import { masters } from '#demo-server/subjects/users/masters';
import { menuRights } from '#demo-server/subjects/tenant-settings/menu-rights';
import { home } from '#demo-server/subjects/home/home';
import { learningPaths } from '#demo-server/subjects/learning-paths/learning-paths';
import { menus } from '#demo-server/subjects/tenant-settings/menus';
import { news } from '#demo-server/subjects/home/news';
import { linkedInRelay } from '#demo-server/outside/linked-in';
import { relays } from '#demo-server/outside/relay';
import { singleSignOn } from '#demo-server/outside/single-sign-on';
import { passwords } from '#demo-server/subjects/sign-in/passwords';
import { partnerTokens } from '#demo-server/outside/partner-tokens';
import { portalSignIns } from '#demo-server/subjects/sign-in/portal-sign-in';
import { ratings } from '#demo-server/subjects/courses/ratings';
import { signIns } from '#demo-server/subjects/sign-in/sign-in';
import { signUps } from '#demo-server/subjects/sign-in/sign-up';
import { splash } from '#demo-server/subjects/home/splash';
import { tenants } from '#demo-server/tenants';
import { tours } from '#demo-server/subjects/home/tours';
import { trainings } from '#demo-server/subjects/classroom/trainings';
import { uploads } from '#demo-server/subjects/files/uploads';
import { users } from '#demo-server/subjects/users/users';
import {
  type Audience,
  type DemoReply,
  type DemoRequest,
  Refusal,
  type Replies,
  type Subject,
  type World,
} from '#demo-server/world';

const subjects: readonly Subject[] = [
  tenants,
  signIns,
  portalSignIns,
  passwords,
  signUps,
  partnerTokens,
  deepLinks,
  mandatoryData,
  menus,
  adminMenu,
  menuRights,
  masters,
  authorities,
  banners,
  users,
  uploads,
  devices,
  eventLog,
  tours,
  news,
  courses,
  home,
  splash,
  trainings,
  certificates,
  learningPaths,
  ratings,
  relays,
  singleSignOn,
  linkedInRelay,
];

interface Endpoint {
  readonly reply: Replies[string];
  readonly audience: Audience;
}

const endpoints = new Map<string, Endpoint>();
for (const subject of subjects) {
  for (const [audience, replies] of Object.entries(subject) as [Audience, Replies][]) {
    for (const [key, reply] of Object.entries(replies)) {
      if (endpoints.has(key)) throw new Error(`"${key}" is answered twice`);
      endpoints.set(key, { reply, audience });
    }
  }
}

const longestJournal = 500;

/** The reply to one request, which goes into the journal. */
export function answer(world: World, request: DemoRequest): DemoReply {
  const { pathname, search } = new URL(request.url);
  const path = pathname.replace('/api/', '');
  const fault = world.faults.find((one) => one.times > 0 && path.startsWith(one.path));
  if (fault) fault.times--;
  const isRefused = fault && fault.status !== 200;
  const reply = isRefused ? { status: fault.status, body: null } : replyTo(world, request, path);
  const { method, headers, body } = request;
  const sent = body instanceof FormData ? Object.fromEntries(body) : body;
  const entry = { method, path: path + search, headers, body: sent, status: reply.status };
  world.journal.push({ ...entry, reply: structuredClone(reply.body) });
  world.journal.splice(0, world.journal.length - longestJournal);
  return fault ? { ...reply, delay: fault.delay } : reply;
}

/** 404 for what nobody answers, 401 and 403 for whom it isn't meant. */
function replyTo(world: World, request: DemoRequest, path: string): DemoReply {
  const { origin, searchParams: query } = new URL(request.url);
  const opened = path.slice(0, path.lastIndexOf('/') + 1);
  const endpoint =
    endpoints.get(`${request.method} ${path}`) ?? endpoints.get(`${request.method} ${opened}`);
  if (!endpoint) return { status: 404, body: null };
  const { audiences, ...caller } = callerOf(world, request);
  if (!audiences.includes(endpoint.audience)) {
    return { status: caller.account ? 403 : 401, body: null };
  }
  const segment = decodeURIComponent(path.slice(opened.length));
  const { body, file } = request;
  try {
    const reply = endpoint.reply({ world, ...caller, origin, query, segment, body, file }) ?? null;
    return { status: 200, body: world.isRough ? rough(reply) : reply };
  } catch (error) {
    if (error instanceof Refusal) return { status: error.status, body: null };
    console.error(error);
    return { status: 500, body: String(error) };
  }
}
