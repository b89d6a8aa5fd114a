/*
 * Lists a learner's certificates, with a button that shows each one and, depending on the LinkedIn
 * setting, another that shares it. The rows of the service pass through readCertificate, which
 * gives them fixed members, and certificateList then keeps the learning paths and the chosen item.
 * A new view object starts the request again, while the narrowing itself happens here. Showing a
 * certificate runs through the page, and its button is disabled while the page is busy.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { CourseCertificate, escapedName, whyNotShown } from '#data/courses/course-certificate';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { enAppSession } from '#protocol/session-keys';
import { CourseStage } from '#ui/course-stage/course-stage';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LinkedInShare } from '#ui/linked-in-share/linked-in-share';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { MyPerformanceService } from './my-performance.service';
import type { ReportItem } from './report-rows';

/**
 * A certificate. Only its type has a fixed name in the reply, the other members are found by words
 * in their names.
 */
export function readCertificate(row: ReportRow) {
  // Takes the first member, in the row's own order, whose name matches. The pattern for the name
  // is anchored, so "UserName" isn't taken for it, while date and score may stand anywhere:
  // "courseCompletionDate" and "RawScore" are both found.
  const told = (name: RegExp) => textOf(row[Object.keys(row).find((key) => name.test(key)) ?? '']);
  return {
    type: textOf(row['moduleType']),
    name: told(/^(module|course|lp|learningpath)?_?name$/i),
    date: told(/date|completedon/i),
    score: told(/score|marks/i),
  };
}

type Certificate = ReturnType<typeof readCertificate>;

/** The certificates of learning paths that the learner has completed. */
@Component({
  selector: 'app-earned-certificates',
  template: `
    @if (reply.error()) {
      <app-load-failed [of]="reply" />
    } @else if (!known()) {
      <app-waiting titled lines="3" />
    } @else {
      <ul class="rows">
        @for (certificate of certificateList(); track $index) {
          <li>
            <span>
              <strong>{{ certificate.name }}</strong>
              {{ certificate.date }}
            </span>
            <button
              class="ant-btn ant-btn-text"
              type="button"
              [attr.aria-label]="('CERTIFICATE' | translate) + ' ' + certificate.name"
              [disabled]="page().busy()"
              (click)="showCertificate(certificate)"
            >
              {{ 'CERTIFICATE' | translate }}
            </button>
            @if (canShare) {
              <button
                class="ant-btn ant-btn-text"
                type="button"
                [attr.aria-label]="('SHARE_ON_LINKEDIN' | translate) + ' ' + certificate.name"
                (click)="share.shareOnLinkedIn(certificate)"
              >
                {{ 'SHARE' | translate }}
              </button>
            }
          </li>
        } @empty {
          <app-empty-state title="NO_CERTIFICATES_YET" text="NO_CERTIFICATES_YET_TEXT" />
        }
      </ul>
    }
    <app-linked-in-share
      #share
      [commentary]="'SHARE_COMMENTARY' | translate"
      [ending]="'SHARE_ENDING' | translate"
    />
    <app-course-stage />
  `,
  imports: [CourseStage, EmptyState, LinkedInShare, LoadFailed, TranslatePipe, Waiting],
})
export class EarnedCertificates {
  private readonly alerts = inject(AlertService);
  private readonly certificate = inject(CourseCertificate);
  private readonly service = inject(MyPerformanceService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  /** The chosen path, or all. The certificates load again with each new object. */
  readonly view = input.required<{ readonly item?: ReportItem | undefined }>();

  /**
   * A client id of "-" or "na", whatever its case and the spaces around it, turns sharing off. It
   * is read once, when the component is created.
   */
  protected readonly canShare = !['-', 'na'].includes(
    this.session.readSettings('txtLinkedInClientID').txtLinkedInClientID.trim().toLowerCase(),
  );
  protected readonly reply = load(
    ['report', 'index.component', 'getCertificate()'],
    () => {
      // Called only for the dependency: the request holds nothing of the item, yet a new view has
      // to start it again.
      this.view();
      const domainID = this.session.text(enAppSession.domainID);
      const userID = this.session.text(enAppSession.UserAccountID);
      return this.service.getShowCertificate(domainID, userID, 'ALL', 0);
    },
    [],
  );
  /**
   * As long as this has no value, the template shows the waiting lines, not the text for an empty
   * list.
   */
  protected readonly known = lastValue(this.reply);
  protected readonly certificateList = computed(() => {
    const { item } = this.view();
    const all = (this.known() ?? []).map(readCertificate);
    // Compares names because readCertificate yields no id, so two paths of the same name both
    // stay. Without an item, all rows of type "LP" do.
    return all.filter(({ name, type }) => type === 'LP' && (!item || name === item.text));
  });

  protected showCertificate({ date, name, score, type }: Certificate): void {
    // The name goes out twice, plain as the first argument of show and escaped in the order.
    const order = { kind: type, name: escapedName(name), date, score };
    // The failure is caught inside the callback, so it doesn't reach run, and the learner reads
    // the reason that whyNotShown finds for it.
    void this.page().run('showCertificate', () =>
      this.certificate.show(name, order).catch((error: unknown) => {
        // Reported under the names of the learning path's page, not of this component. The cast is
        // needed because the array would otherwise be typed as string[], not as three texts.
        const place = ['LearningPath', 'LearningPathDetailsComponent', 'showCourseCertificate'];
        this.page().report(error, place as [string, string, string]);
        this.alerts.error(whyNotShown(error));
      }),
    );
  }
}
