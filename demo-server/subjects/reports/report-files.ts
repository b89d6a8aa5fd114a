import { randomUUID } from 'node:crypto';
import { perWorld } from '#demo-server/memory';
import { html } from '#demo-server/page-replies';
import type { Account, Call, Subject } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import { downloadFile, downloadReportFile, PasswordSent } from '#protocol/reports/paths';

/** A workbook that can be downloaded by a link. */
interface ReportFile {
  readonly name: string;
  readonly bytes: Uint8Array;
  readonly domainID: number;
  /** The e-mail address of its owner, who also gets the password. */
  readonly email: string;
  readonly password: string;
  readonly expires: number;
}

export type Cell = string | number | undefined;
export type Table = readonly (readonly Cell[])[];

const week = 7 * 24 * 3_600_000;

/** The files by random ids. One link has expired from the start. */
const filesOf = perWorld(
  ([first]) =>
    new Map<string, ReportFile>([
      [
        '2019-old-link',
        {
          name: 'Old.xlsx',
          bytes: new Uint8Array(),
          domainID: first?.domainID ?? 0,
          email: first?.accounts[0]?.person.Email ?? '',
          password: '',
          expires: 0,
        },
      ],
    ]),
);

const folder = '/Download/Reports/';

/** Stores a report as a workbook, and returns its id. */
function keepFile({ world, tenant }: Call, name: string, rows: Table, email: string): string {
  const id = randomUUID();
  const texts = rows.map((row) => row.map((value) => String(value ?? '')));
  filesOf(world).set(id, {
    name: `${name}.xlsx`,
    bytes: workbook(name.slice(0, 31), texts),
    domainID: tenant.domainID,
    email,
    password: randomUUID().slice(0, 8),
    expires: Date.now() + week,
  });
  return id;
}

/** Stores a report, and returns its address without "https:". */
export function fileAddress(call: Call, name: string, rows: Table): string {
  const id = keepFile(call, name, rows, '');
  return `${new URL(call.origin).host}${folder}${id}`;
}

/** Mails a link to a report. Reports with prices have a password. */
export function mailReport(
  call: Call,
  { person }: Account,
  name: string,
  rows: Table,
  isSecret: boolean,
): void {
  const id = keepFile(call, name, rows, person.Email);
  const page = isSecret ? 'importdownload' : 'reportdownload';
  const link = `${call.origin}/${page}/${encodeURIComponent(btoa(id))}`;
  const body = html`<p>${name} is ready.</p>
    <p><a href="${link}">${link}</a></p>`.markup;
  call.world.outbox.push({ kind: 'mail', to: person.Email, subject: 'Your report', body });
}

/** The file's address as its page gets it, wrapped; or the reason why there is none. */
function linkTo({ world, origin }: Call, id: string, expired: string): string {
  const file = filesOf(world).get(id);
  if (!file || file.expires < Date.now()) return expired;
  return btoa(encodeURIComponent(`${origin}${folder}${id}`));
}

/** The file in the query, if the e-mail address there is its owner's. */
function ownFile({ world, query }: Call): ReportFile | undefined {
  const file = filesOf(world).get(query.get('FileId') ?? '');
  return file?.email.toLowerCase() === query.get('User')?.toLowerCase() ? file : undefined;
}

export const reportFiles: Subject = {
  visitors: {
    [`GET ${downloadReportFile.ReportFilePathDownload}`]: (call) => {
      const id = call.query.get('Ref_ReportDetails_ID') ?? '';
      const isOwn =
        filesOf(call.world).get(id)?.domainID === Number(call.query.get('Ref_Domain_ID'));
      return linkTo(call, isOwn ? id : '', 'Link Expired');
    },
    [`GET ${downloadFile.Fileid}`]: (call) => {
      const id = call.query.get('FileId') ?? '';
      const link = linkTo(call, id, 'Download link expired.');
      return link === 'Download link expired.' || ownFile(call) ? link : 'User Not found!';
    },
    [`GET ${PasswordSent.Fileid}`]: (call) => {
      const file = ownFile(call);
      if (!file) return 'User Not found!';
      const body = html`<p>${file.password}</p>`.markup;
      call.world.outbox.push({
        kind: 'mail',
        to: file.email,
        subject: 'Password of your file',
        body,
      });
      return 'The password of the file was sent to your e-mail address.';
    },
  },
  beside: {
    [`GET ${folder}`]: ({ url, world }) => {
      const file = filesOf(world).get(url.pathname.slice(folder.length));
      if (!file || file.expires < Date.now()) return undefined;
      const headers = { 'content-disposition': `attachment; filename="${file.name}"` };
      return { type: workbookType, bytes: file.bytes, headers };
    },
  },
};
