const exactReplies = new WeakSet<object>();

/**
 * Marks a reply that `rough` must not change, since its types are agreed, such as the menu tree's.
 */
export function exact<Reply extends object>(reply: Reply): Reply {
  exactReplies.add(reply);
  return reply;
}

const half = (hours: string) => (Number(hours) < 12 ? 'AM' : 'PM');

/**
 * A moment as another server may write it: "2026-03-09T14:05:00" as "3/9/2026 2:05:00 PM", a day as
 * its midnight, and a time as "2:05:00 PM".
 */
function otherMoment(text: string): string {
  const [, hour = '', minutes = ''] = /^(\d\d)(:\d\d(?::\d\d)?)$/.exec(text) ?? [];
  if (hour) return `${Number(hour) % 12 || 12}${minutes} ${half(hour)}`;
  const parts = /^(\d{4})-0?(\d+)-0?(\d+)(?:[T ](\d\d)(:\d\d:\d\d))?$/.exec(text);
  if (!parts) return text;
  const [, year, month, day, hours = '00', clock = ':00:00'] = parts;
  return `${month}/${day}/${year} ${Number(hours) % 12 || 12}${clock} ${half(hours)}`;
}

/** Names of members that hold a yes or no. */
const truthName =
  /^(is|has|can|allow|show|hide|need|save|send)|^feedback$|active|mandatory(?!master)|enabled|checked|^selected$|available|^deleted|default/i;

/** A yes or no as "Y" or "N", where the service had a digit; undefined for anything else. */
function letterFor(name: string, value: unknown): string | undefined {
  const isDigit = truthName.test(name) && /^[01]$/.test(String(value));
  return isDigit ? (Number(value) ? 'Y' : 'N') : undefined;
}

/** A text as another server may write it. If it holds JSON, that changes too. */
function otherText(text: string): string {
  if (!/^\s*[[{]/.test(text)) return otherMoment(text);
  try {
    return JSON.stringify(rough(JSON.parse(text)));
  } catch {
    return text;
  }
}

/** Members with words that people have chosen or read, which stay as they are. */
const ownWords = /^(Filter|Switch)Value$/;

/** A "Yes" or "No" in a tenant's settings, in capitals. */
const otherWord = (value: unknown) =>
  typeof value === 'string' && /^(yes|no)$/i.test(value) ? value.toUpperCase() : value || null;

/**
 * The same reply as another server may write it: null for what is empty or "No", numbers, yes and
 * no as texts, and moments with the month first.
 */
export function rough(value: unknown): unknown {
  if (value === '' || value === 'No' || value === 'NO') return null;
  if (typeof value === 'number') return String(value);
  if (typeof value === 'boolean') return value ? 'True' : 'False';
  if (value === 'Yes') return 'YES';
  if (typeof value === 'string') return otherText(value);
  if (typeof value !== 'object' || value === null || exactReplies.has(value)) return value;
  if (Array.isArray(value)) return value.map(rough);
  const members = Object.entries(value).map(([name, member]: [string, unknown]) => {
    if (ownWords.test(name)) return [name, otherWord(member)] as const;
    return [name, letterFor(name, member) ?? rough(member)] as const;
  });
  return Object.fromEntries(members);
}

/** The reply in which the service refuses with these words, in the form of its usual one. */
export function saying(reply: unknown, words: string): unknown {
  if (Array.isArray(reply)) {
    return reply.length ? reply.map((row) => saying(row, words)) : [{ response: words }];
  }
  if (typeof reply !== 'object' || reply === null) return words;
  const named = Object.entries(reply).map(([name, member]: [string, unknown]) => {
    if (name === 'Status') return [name, 0] as const;
    return [name, /^(message|response)$/i.test(name) ? words : member] as const;
  });
  return Object.fromEntries(named);
}

/** Whether a row looks like a choice of a drop-down: short, and made of texts and numbers. */
function isChoice(row: object): boolean {
  const members = Object.values(row);
  return members.length < 4 && members.every((value) => typeof value !== 'object');
}

/**
 * Drops all choices but the last one from lists for drop-downs. Stored records still name the
 * others.
 */
export function offeringLess(reply: unknown, method: string): unknown {
  return method === 'GET' && Array.isArray(reply) && reply.every(isChoice)
    ? reply.slice(-1)
    : reply;
}

/**
 * As `offeringLess`, but for forms that can't keep a text without its language: these lists stay.
 */
export function offeringLanguages(reply: unknown, method: string): unknown {
  return /"[^"]*language[^"]*":/i.test(JSON.stringify(reply)) ? reply : offeringLess(reply, method);
}

/** Adds two rows to every list: one without any text, and one that is empty. */
export function withNameless(reply: unknown): unknown {
  if (typeof reply !== 'object' || reply === null) return reply;
  if (!Array.isArray(reply)) {
    return Object.fromEntries(
      Object.entries(reply).map(([name, member]) => [name, withNameless(member)]),
    );
  }
  const own: unknown[] = reply.map(withNameless);
  const last = own.at(-1);
  if (own.length < 2 || typeof last !== 'object' || last === null || Array.isArray(last))
    return own;
  const isWord = (member: unknown) => typeof member === 'string' && !/^\d+$/.test(member);
  const nameless = Object.entries(last).filter(([, member]) => !isWord(member));
  return [...own, Object.fromEntries(nameless), {}];
}

const months = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');

/** Writes each "2026-03-09T14:05:00" as "09-Mar-2026 14:05:00", and days likewise. */
export function withNamedMonths(reply: unknown): unknown {
  if (Array.isArray(reply)) return reply.map(withNamedMonths);
  if (typeof reply === 'object' && reply !== null) {
    const members = Object.entries(reply).map(([name, one]) => [name, withNamedMonths(one)]);
    return Object.fromEntries(members);
  }
  const [, year, month, day, clock = ''] =
    /^(\d{4})\W(\d\d)\W(\d\d)(?:[T ](\d\d:\d\d.*))?$/.exec(String(reply)) ?? [];
  return year ? `${day}-${months[Number(month) - 1]}-${year} ${clock}`.trim() : reply;
}

/** Names of members that say whether something is in use. */
export const useName = /(?<!in)active(_?flag)?$/i;

/** Empties these members in every record. */
export function withoutUse(reply: unknown): unknown {
  const cut = (key: string, value: unknown) => (useName.test(key) ? '' : value);
  return JSON.parse(JSON.stringify(reply, cut));
}

/** Removes the members of this name from every reply. */
export function lacking(name: string) {
  const cut = (key: string, value: unknown) => (key === name ? undefined : value);
  return (reply: unknown): unknown => JSON.parse(JSON.stringify(reply, cut));
}

const typedMember = /(?<!bank)(name|desc|description|title)$/i;

/**
 * Adds a blank to names, as somebody may have typed it. Files and question banks are found by their
 * names, so these stay.
 */
export function withBlanks(reply: unknown): unknown {
  if (Array.isArray(reply)) return reply.map(withBlanks);
  if (typeof reply !== 'object' || reply === null) return reply;
  const members = Object.entries(reply).map(([name, member]: [string, unknown]) => {
    const isTyped = typeof member === 'string' && typedMember.test(name);
    const isOpen = isTyped && /\w$/.test(member) && !/\.\w+$/.test(member);
    return [name, isOpen ? `${member} ` : withBlanks(member)] as const;
  });
  return Object.fromEntries(members);
}
