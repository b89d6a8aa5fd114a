/*
 * Keeps certificates in the world between the request that makes one and the page that shows it. A
 * look stores the details under a random path and returns that path; the page finds them by its
 * own address, and removal deletes the entry, after which the page is gone.
 */
import { html, htmlPage } from '#demo-server/page-replies';
import type { Pages, Subject } from '#demo-server/world';
import { elearn } from '#protocol/courses';

/**
 * Stored paths and the page's address both begin with this, so they must change together.
 */
const folder = 'Certificates/';

/** The server makes a file for each look at a certificate, until somebody has it removed. */
export const certificates: Subject = {
  users: {
    [`GET ${elearn.viewCertificate}`]: ({ query, world }) => {
      const path = `${folder}${crypto.randomUUID()}.html`;
      const told = (name: string) => query.get(name) ?? '';
      world.certificates.set(path, {
        name: told('UserName'),
        module: told('ModuleName').replace('_?_', '&'),
        date: told('ModuleDate'),
        score: told('ModuleScore'),
      });
      return path;
    },
    [`GET ${elearn.removeCertificate}`]: ({ query, world }) =>
      world.certificates.delete(query.get('CertificateName') ?? '') ? 'SUCCESS' : 'NOTFOUND',
  },
};

export const certificatePages: Pages = {
  [`GET /${folder}`]: ({ tenant, url, world }) => {
    // Stored paths have no leading slash: "/Certificates/a.html" is kept as "Certificates/a.html".
    const certificate = world.certificates.get(url.pathname.slice(1));
    if (!certificate) return undefined;
    const { date, module, name, score } = certificate;
    const text = html`<body>
      <main>
        <h1>${name}</h1>
        <p>has completed</p>
        <h2>${module}</h2>
        <p>${date} Score ${score}</p>
      </main>
    </body>`;
    return htmlPage(tenant, 'Certificate', text);
  },
};
