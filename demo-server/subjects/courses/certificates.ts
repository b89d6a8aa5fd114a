/*
 * Keeps the words of certificates by tenant and path, and draws a picture or a PDF when a page
 * asks for that path. A request to view one stores name, module, date and score under a fresh path
 * and answers with it. The page request for that path then reaches showCertificate, and a request
 * to remove it deletes the entry. What is stored is the words, not the drawing.
 */
import { perTenant } from '#demo-server/memory';
import { pdfOf } from '#demo-server/pdf';
import { html } from '#demo-server/page-replies';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import type { Call, PageReply, PageRequest, Subject, Tenant } from '#demo-server/world';
import { elearn } from '#protocol/courses/paths';
import { linkedIn } from '#protocol/sign-in/social-sign-in';

interface Certificate {
  readonly name: string;
  readonly module: string;
  readonly date: string;
  readonly score: string;
}

/** By their path. */
const certificatesOf = perTenant(() => new Map<string, Certificate>());

const folder = 'Certificates/';

/** Makes a certificate's file from the request, and returns its path. */
function makeCertificate({ query, tenant }: Call, ending: string): string {
  const path = `${folder}${crypto.randomUUID()}.${ending}`;
  const told = (name: string) => query.get(name) ?? '';
  // A missing parameter becomes empty text. In the module's name the first '_?_' turns into '&', a
  // sign that would end the parameter if it stood bare in an address.
  certificatesOf(tenant).set(path, {
    name: told('UserName'),
    module: told('ModuleName').replace('_?_', '&'),
    date: told('ModuleDate'),
    score: told('ModuleScore'),
  });
  return path;
}

/** Stores a certificate that stays: as a picture for lists, or as a page to print. */
export function keepCertificate(
  tenant: Tenant,
  name: `${string}.${'pdf' | 'svg'}`,
  certificate: Certificate,
): string {
  // The name comes from the caller and not from a random UUID, so a second certificate of the same
  // name replaces the first.
  const path = `${folder}${name}`;
  certificatesOf(tenant).set(path, certificate);
  return path;
}

function showCertificate({ tenant, url }: PageRequest): PageReply | undefined {
  // The pathname begins with a slash and the keys don't: '/Certificates/a.pdf' is looked up as
  // 'Certificates/a.pdf'.
  const certificate = certificatesOf(tenant).get(url.pathname.slice(1));
  if (!certificate) return undefined;
  const { date, module, name, score } = certificate;
  // The ending that the path got when it was stored chooses the form. The picture leaves out the
  // score, which the PDF prints.
  if (url.pathname.endsWith('.svg')) {
    const { markup } = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 630 260">
      <rect width="630" height="260" fill="#fff" stroke="#777" />
      <g font-family="sans-serif" text-anchor="middle">
        <text x="315" y="90" font-size="32">${name}</text>
        <text x="315" y="150" font-size="24">${module}</text>
        <text x="315" y="200" font-size="16">${date}</text>
      </g>
    </svg>`;
    return { type: 'image/svg+xml', text: markup };
  }
  const lines = [
    { text: name, size: 40 },
    { text: 'has completed', size: 18 },
    { text: module, size: 30 },
    { text: `${date}   Score ${score}`, size: 18 },
  ];
  return { type: 'application/pdf', bytes: pdfOf(lines) };
}

/** Certificates. Each look at one makes a file, which the client then removes. */
export const certificates: Subject = {
  users: {
    [`GET ${elearn.viewCertificate}`]: (call) => makeCertificate(call, 'pdf'),
    [`GET ${linkedIn.certificate}`]: (call) => wrapPath(call.tenant, makeCertificate(call, 'svg')),
    // Some pages send the path, others the whole address.
    [`GET ${elearn.removeCertificate}`]: ({ origin, query, tenant }) => {
      const path = (query.get('CertificateName') ?? '').replace(`${origin}/`, '');
      // Map.delete tells whether the path was there, so a second removal of the same path answers
      // NOTFOUND.
      return certificatesOf(tenant).delete(path) ? 'SUCCESS' : 'NOTFOUND';
    },
  },
  beside: { [`GET /${folder}`]: showCertificate },
};
