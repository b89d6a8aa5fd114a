/*
 * Shows the learner's achievements, badges and certificates in three tabs, each with a loader of
 * its own. The loaders read `chosen` and call the service only if their tab is open, so opening a
 * tab starts its request. Rows and counts come from the `lastValue` of each reply, and `shown`
 * brings the open tab's loader and rows together. The other methods work on single rows: they name
 * them, show their certificates and prepare them for sharing; printing takes the company's data
 * from the session.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { CourseCertificate, escapedName, whyNotShown } from '#data/courses/course-certificate';
import { TenantEdition } from '#data/edition';
import type {
  BadgeRow,
  CertificateRow,
  JourneyReply,
  JourneyRow,
} from '#protocol/home/accomplishments';
import { enAppSession } from '#protocol/session-keys';
import { CourseStage } from '#ui/course-stage/course-stage';
import { DocumentDialog } from '#ui/document-dialog/document-dialog';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LinkedInShare } from '#ui/linked-in-share/linked-in-share';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { companyData } from '#ui/print/company-data';
import { Tabs } from '#ui/tabs/tabs';
import { AccomplishmentsService } from './accomplishments.service';
import { journeyDifferences, kindText, readJourney } from './journey';
import { printPictures } from './print-certificates';

type Tab = 'BADGES' | 'CERTIFICATES' | 'MYJOURNEY';

/**
 * Gives the loaders the same module and component as `page` has, so that only the operation
 * differs. `as const` keeps it a tuple of three texts.
 */
const logged = (operation: string) =>
  ['accomplishmentsmodule', 'certificate.omponent', operation] as const;

/** The lines of a text, which may be HTML. */
function linesOf(html: string): string[] {
  // Parsed into a document of its own, so the page doesn't change.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  // `textContent` has no line breaks for elements, so they are put in as text. "A<br>B" becomes
  // "A", "" and "B"; the caller drops the blank line.
  for (const element of body.querySelectorAll('br, div, li, p')) {
    element.before('\n');
    element.after('\n');
  }
  return body.textContent.split('\n');
}

/**
 * The page with everything that the learner has achieved, by year, and with his badges and
 * certificates.
 */
@Component({
  selector: 'app-accomplishments',
  templateUrl: './accomplishments.component.html',
  styleUrl: './accomplishments.component.css',
  imports: [
    CourseStage,
    DocumentDialog,
    EmptyState,
    LinkedInShare,
    LoadFailed,
    Tabs,
    TranslatePipe,
    Waiting,
  ],
})
export class AccomplishmentsComponent extends BaseComponent {
  private readonly _BadgesService = inject(AccomplishmentsService);
  private readonly certificate = inject(CourseCertificate);
  private readonly say = injectSay();
  protected readonly edition = inject(TenantEdition).of(journeyDifferences);

  protected readonly page = openPage('accomplishmentsmodule', {
    component: 'certificate.omponent',
  });
  private readonly session = this._base._appSessionObject;
  private readonly accountID = this.session.text(enAppSession.UserAccountID);
  /**
   * Sharing needs an edition that has it and a client ID in the settings. "-" and "na" count as
   * none, whatever their capitals and the blanks around them, so " NA " gives false.
   */
  protected readonly isShowLinkedBtn =
    this.edition.shares &&
    !['-', 'na'].includes(
      this.session.readSettings('txtLinkedInClientID').txtLinkedInClientID.trim().toLowerCase(),
    );

  /** The open tab. A new object loads its list again. */
  private readonly chosen = signal<{ readonly tab: Tab }>({ tab: 'MYJOURNEY' });
  protected readonly selectedItem = computed(() => this.chosen().tab);

  private readonly journeyReply = load<JourneyReply[]>(
    logged('getMyJourney()'),
    () => {
      // Reading `chosen` here ties the loader to the tab. With undefined there is nothing to load,
      // so the other tabs cause no request.
      if (this.chosen().tab !== 'MYJOURNEY') return undefined;
      const { domainID } = this.page.visitor;
      return this._BadgesService.getMyJourney(domainID, this.edition.query(this.accountID));
    },
    [],
  );
  private readonly badgeReply = load<BadgeRow[]>(
    logged('getBadgesList()'),
    () => {
      if (this.chosen().tab !== 'BADGES') return undefined;
      return this._BadgesService.getBadgeData(this.accountID, this.page.visitor.domainID);
    },
    [],
  );
  private readonly certificateReply = load<CertificateRow[]>(
    logged('getCertificate()'),
    () => {
      if (this.chosen().tab !== 'CERTIFICATES') return undefined;
      const { domainID } = this.page.visitor;
      return this._BadgesService.getShowCertificate(domainID, this.accountID, 'ALL', '');
    },
    [],
  );
  private readonly lastJourney = lastValue(this.journeyReply);
  /**
   * Undefined until there is a reply, so that the tab has no count rather than 0.
   */
  protected readonly journey = computed(() => {
    const reply = this.lastJourney();
    return reply && readJourney(reply, this.edition);
  });
  protected readonly badges = lastValue(this.badgeReply);
  protected readonly certificates = lastValue(this.certificateReply);
  /**
   * The object holds all three tabs, so this is computed again when the rows of a closed tab
   * change too.
   */
  protected readonly shown = computed(
    () =>
      ({
        MYJOURNEY: { reply: this.journeyReply, rows: this.journey()?.rows },
        BADGES: { reply: this.badgeReply, rows: this.badges() },
        CERTIFICATES: { reply: this.certificateReply, rows: this.certificates() },
      })[this.selectedItem()],
  );
  protected readonly tabs = computed(() => [
    { key: 'MYJOURNEY' as const, text: 'MYJOURNEY', count: this.journey()?.rows.length },
    { key: 'BADGES' as const, text: 'BADGES', count: this.badges()?.length },
    { key: 'CERTIFICATES' as const, text: 'CERTIFICATES', count: this.certificates()?.length },
  ]);
  /**
   * Templates reach only members of the class, hence a field for the imported function.
   */
  protected readonly kindText = kindText;
  /** The certificate whose picture shows in the dialog. */
  protected readonly certificateImageSRC = signal<CertificateRow | undefined>(undefined);

  constructor() {
    super();
    // The edition's trail has the label first and the title second.
    const [label, title] = this.edition.trail.map((text) => this.say(text));
    const icon = 'breadCrumb_accomplishments';
    const trail = this._base._breadCrumbService;
    trail.add(label ?? '', '/accomplishments', title ?? '', 'accomplishments', icon, true, true);
  }

  protected onTabChange(tab: Tab): void {
    // Signals compare objects by identity, so choosing the open tab again also counts as a change.
    this.chosen.set({ tab });
  }

  /** The name of an achievement. For trainings the server adds "~" and further data. */
  protected nameOf({ ModuleName: name = '', ModuleType: type = '' }: JourneyRow): string {
    // A type that the edition knows keeps its whole name, even with a "~" in it. For others
    // "Welding~12~x" becomes "Welding".
    return this.edition.kindOf(type) ? name : (name.split('~', 1)[0] ?? '');
  }

  protected certificateName({ ModuleName: name, moduleType: type }: CertificateRow): string {
    // Here the row's type decides, not the edition: only TMS, in capitals or not, loses what
    // follows "~". Without a type the name stays whole.
    return type?.toUpperCase() === 'TMS' ? (name.split('~', 1)[0] ?? '') : name;
  }

  protected getMyJourneyCertificateUrl(row: JourneyRow): Promise<unknown> {
    const name = this.nameOf(row);
    // A type that the edition doesn't know counts as TMS, by the same test with which `nameOf`
    // shortens the name. Only the name within the order is escaped; `show` also gets the plain
    // one.
    const order = {
      kind: this.edition.kindOf(row.ModuleType ?? '') ?? 'TMS',
      name: escapedName(name),
      date: row.CompletionDate ?? '',
      score: row.ModuleScore ?? '',
      stays: true,
      opensOutside: this.edition.shares,
    };
    return this.page.run('getMyJourneyCertificateUrl', () =>
      this.certificate.show(name, order).catch((error: unknown) => {
        // Caught inside `run`, which therefore doesn't see the failure. It has to be reported
        // here, and the user gets the reason from `whyNotShown`.
        this.page.report(error, 'getMyJourneyCertificateUrl');
        this._base._alertService.error(whyNotShown(error));
      }),
    );
  }

  protected printAllCertificate(from: Element): Promise<unknown> {
    const { address, logo, mail, name, phone } = companyData(this.session);
    // Drops the blank lines that `linesOf` leaves between elements, and an empty mail or phone, so
    // that the print has no gaps.
    const lines = [name, ...linesOf(address), mail, phone].filter((line) => line.trim());
    return this.page.run('printAllCertificate', () =>
      printPictures(from, this.say('CERTIFICATES'), { logo, lines }),
    );
  }

  /**
   * Absent fields become "". A score of 0 stays "0", since `??` replaces only null and undefined.
   */
  protected toShare(row: JourneyRow) {
    const { CompletionDate, ModuleScore, ModuleType } = row;
    return {
      type: ModuleType ?? '',
      name: this.nameOf(row),
      date: CompletionDate ?? '',
      score: String(ModuleScore ?? ''),
    };
  }

  protected pictureOf(path = ''): string {
    // An empty path stays "", so that no address without a file is made. Backslashes become
    // slashes, as addresses need them: "a\b.png" turns into "a/b.png".
    return path && tenantFile(this.page.visitor.domainUrl, path.replaceAll('\\', '/'));
  }
}
