/*
 * Keeps a list of audiences for each tenant and answers administrators who list, change and define
 * them or look up their members. Handlers change the array from audiencesOf in place, so they need
 * it to be the same array at the next call; mapping.ts checks codes against it too. An audience is
 * made in two steps: add stores a name with two empty sides, and define later replaces both sides.
 * Failures come back as status words, not as exceptions.
 */
import { perTenant } from '#demo-server/memory';
import { type Audience, demoAudiences } from '#demo-server/subjects/audiences/demo-audiences';
import { membersOf, type StoredSide, storedSide } from '#demo-server/subjects/audiences/membership';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type { DefinitionRequest, MembersRequest } from '#protocol/audiences/audiences';
import { filterKinds } from '#protocol/audiences/definition';
import { audiencemanagementmodule as paths } from '#protocol/audiences/paths';

const pages = [page('audience/list', 'Audiences', 'Audiences')];

export const audiencesOf = perTenant(demoAudiences);

/**
 * One object serves as the side without conditions for many audiences. That works because a side
 * is read-only, and define puts new sides in its place instead of changing it.
 */
const nobody = storedSide('', '');

/**
 * Stored codes are in lower case, so lowering the requested one is enough: "A100" finds a100. Null
 * finds nothing.
 */
function find(tenant: Tenant, code: string | null): Audience | undefined {
  return audiencesOf(tenant).find((one) => one.code === code?.toLowerCase());
}

interface NameRequest {
  readonly Audience_Code?: string;
  readonly Audience_Name?: string;
  readonly Audience_Description?: string;
}

/** What is wrong with a name; "" if nothing is. */
function faultOf(tenant: Tenant, { Audience_Code, Audience_Name = '' }: NameRequest): string {
  const name = Audience_Name.trim().toLowerCase();
  if (!name) return 'FIELDREQUIRED';
  if (/[<>]/.test(name)) return 'INVALIDINPUT';
  // The audience's own entry is left out, so that it can keep its name or change just its
  // capitals. Without a code nothing is left out, and the name is compared with the whole list.
  const others = audiencesOf(tenant).filter(({ code }) => code !== Audience_Code?.toLowerCase());
  if (!others.some((one) => one.name.toLowerCase() === name)) return '';
  // The two spellings differ by a space: a request that carries a code gets the first, one without
  // a code the second.
  return Audience_Code ? 'AlreadyExist' : 'Already Exist';
}

function add({ tenant, body }: Call): string {
  const request = body as NameRequest;
  const fault = faultOf(tenant, request);
  if (fault) return fault;
  const audiences = audiencesOf(tenant);
  // The number is one above the highest in use: after a100 to a113 comes a114. The floor of 99
  // makes a100 the first code of an empty list. If the audience with the highest number is
  // deleted, its code is given out again.
  const code = `a${Math.max(99, ...audiences.map((one) => Number(one.code.slice(1)))) + 1}`;
  const { Audience_Name: name = '', Audience_Description: description = '' } = request;
  audiences.push({ code, name, description, included: nobody, excluded: nobody });
  return `SUCCESS,${code},${code}`;
}

function rename({ tenant, body }: Call): string {
  const request = body as NameRequest;
  const audience = find(tenant, request.Audience_Code ?? null);
  const fault = faultOf(tenant, request);
  // A fault in the name is reported before an unknown code, and nothing has been changed at this
  // point.
  if (fault || !audience) return fault || 'NOTFOUND';
  audience.name = (request.Audience_Name ?? '').trim();
  audience.description = request.Audience_Description ?? '';
  return 'SUCCESS';
}

function remove({ tenant, body }: Call): string {
  const audiences = audiencesOf(tenant);
  const found = find(tenant, (body as NameRequest).Audience_Code ?? null);
  if (!found) return 'NOTFOUND';
  audiences.splice(audiences.indexOf(found), 1);
  return 'SUCCESS';
}

/**
 * The included side comes first, which is the order that both define and the parameters of
 * membersOf expect.
 */
function sidesOf(body: unknown): readonly [StoredSide, StoredSide] {
  const request = body as DefinitionRequest;
  return [
    storedSide(request.StrFilters, request.StrMasters),
    storedSide(request.StrFiltersExc, request.StrMastersExc),
  ];
}

function define({ tenant, body }: Call): string {
  const audience = find(tenant, (body as DefinitionRequest).AudienceMaster_Code);
  if (!audience) return 'NOTFOUND';
  [audience.included, audience.excluded] = sidesOf(body);
  return 'SUCCESS';
}

function valueRows({ masters }: StoredSide) {
  return masters.map((id) => ({ Ref_UserMasterData_ID: Number(id) }));
}

/**
 * A date range becomes one row with both ends; other kinds of filter become a row for each value
 * that isn't empty.
 */
function filterRows({ filters }: StoredSide) {
  const ranges: readonly string[] = [filterKinds.joined, filterKinds.registered];
  // Turns a stored month-first day into the service's form: "12-31-2015" becomes
  // "2015-12-31T00:00:00". An open end is stored as "null" and becomes empty.
  const day = (text = '') =>
    text.replace('null', '').replace(/^(\d+)-(\d+)-(\d+)$/, '$3-$1-$2T00:00:00');
  return Object.entries(filters).flatMap(([id, values]): object[] => {
    const Filter_Code = id.toLowerCase();
    if (!ranges.includes(id)) {
      return values.filter(Boolean).map((Value) => ({ Filter_Code, Value }));
    }
    const [Date_From, Date_To] = [day(values[0]), day(values[1])];
    // A range that is open at both ends limits nobody, so it gives no row.
    return Date_From || Date_To ? [{ Filter_Code, Date_From, Date_To }] : [];
  });
}

function memberRows(members: readonly Account[]) {
  return {
    Table: members.map(({ person, state }) => ({
      'User code': person.UserCode,
      Name: person.full_name,
      'E-mail': person.Email,
      Active: state === 'deactivated' ? 'No' : 'Yes',
    })),
  };
}

/**
 * With "Exc" the excluded side is passed as if it were the included one, which lists the people it
 * names. "Inc" ignores the exclusions, and other flags give the real members. An unknown code
 * gives an empty table.
 */
function storedMembers({ tenant, body }: Call) {
  const { AudienceMaster_Code, flag } = body as MembersRequest;
  const { included = nobody, excluded = nobody } = find(tenant, AudienceMaster_Code) ?? {};
  if (flag === 'Exc') return memberRows(membersOf(tenant, excluded, nobody));
  return memberRows(membersOf(tenant, included, flag === 'Inc' ? nobody : excluded));
}

export const audienceList: Subject = {
  pages,
  administrators: {
    [`GET ${paths.getAudienceMaster}`]: ({ tenant }) => ({
      Table: audiencesOf(tenant).map(({ code, name, description }) => ({
        Audience_Code: code,
        Audience_Name: name,
        Audience_Description: description,
      })),
    }),
    [`GET ${paths.filterMasterData}`]: ({ tenant }) => ({
      Table: [...tenant.accounts, ...tenant.staff].map(({ person }) => ({
        Ref_User_Id: person.id,
        User_Code: person.UserCode,
      })),
    }),
    [`GET ${paths.getAudienceFilterList}`]: ({ tenant, query }) => {
      // An unknown code falls back to empty sides, so the answer still has its four tables,
      // without rows.
      const { included = nobody, excluded = nobody } =
        find(tenant, query.get('AudienceCode')) ?? {};
      return {
        Table: valueRows(included),
        Table1: valueRows(excluded),
        Table2: filterRows(included),
        Table3: filterRows(excluded),
      };
    },
    [`POST ${paths.addAudienceMaster}`]: onPages('edit', pages, add),
    [`POST ${paths.updateAudienceMaster}`]: onPages('edit', pages, rename),
    [`POST ${paths.deleteAudienceMaster}`]: onPages('delete', pages, remove),
    [`POST ${paths.filterMasterDataAdd}`]: onPages('edit', pages, define),
    [`POST ${paths.filterMasterDataupdate}`]: onPages('edit', pages, define),
    [`POST ${paths.getTargetAudience}`]: storedMembers,
    // Evaluates the sides sent in the request without storing them, so a definition can be tried
    // before define saves it. The handler above reads the stored sides instead.
    [`POST ${paths.getTargetAudienceList}`]: ({ tenant, body }) =>
      memberRows(membersOf(tenant, ...sidesOf(body))),
  },
};
