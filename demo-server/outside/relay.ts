import { askOutside } from '#demo-server/outside/pages';
import { outsideUrl, settingOf } from '#demo-server/tenants';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { environment } from '#protocol/environment';
import { BOM } from '#protocol/fittings/paths';

interface Parameter {
  readonly ParamName: string;
  readonly ParamValue: string;
}

/** Posts a form to an outside service of the demo; undefined unless that succeeds. */
export function postForm(
  { world }: Call,
  address: string,
  values: Readonly<Record<string, string>>,
): string | undefined {
  const body = new URLSearchParams(values).toString();
  const reply = askOutside(world, { method: 'POST', url: address, headers: {}, body });
  return reply && (reply.status ?? 200) < 300 ? reply.text : undefined;
}

const operations = ['/LoginAuthentication', '/ForgotPassword', '/ChangePassword'];

/** The address of the maker's shop; undefined unless a signed-in user asks for exactly that. */
function shopOf({ account, origin, query, tenant }: Call): string | undefined {
  const shop = new URL(environment.articleShopUrl, origin);
  if (!account || query.get('serviceURL') !== shop.href) return undefined;
  return outsideUrl(tenant, origin) + shop.pathname.replace('/outside', '');
}

/** Passes a call on to the tenant's authentication service or the shop, and to no other address. */
function relay(call: Call): { Content: string } {
  const base = settingOf(call, 'txtAuthenticationWebServiceUrl');
  const address =
    shopOf(call) ??
    operations
      .map((operation) => base + operation)
      .find((own) => own === call.query.get('serviceURL'));
  if (!address) throw new Refusal();
  const parameters = JSON.parse(call.query.get('param') ?? '[]') as readonly Parameter[];
  const pairs = parameters.map(({ ParamName, ParamValue }) => [ParamName, ParamValue]);
  const Content = postForm(call, address, Object.fromEntries(pairs) as Record<string, string>);
  if (Content === undefined) throw new Refusal(502);
  return { Content };
}

export const relays: Subject = { visitors: { [`GET ${BOM.AddCart}`]: relay } };
