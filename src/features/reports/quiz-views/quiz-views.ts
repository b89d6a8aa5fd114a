/*
 * Shows the results of a learning path's quizzes as a ranking, as its best three or as a report by
 * category. The paths load first; the chosen path and quiz follow from them and together form
 * `asked`, which drives the two other loads. The type decides which of these asks the server, so
 * at most one of them does at a time. Rows, columns, averages and tabs are computed from the
 * loaded replies, so a new choice needs no further calls to bring them up to date.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { rowsAtHand } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { ReportOutput } from '#ui/print/report-output';
import { injectListExport } from '#ui/sheets/list-export';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { ReportChoice } from '../report-choice';
import { MyPerformanceService } from '../learner-report/my-performance.service';
import { askedFor, hasNumber, pathChoices, quizChoices } from './quiz-paths';
import { quizReportColumns, quizReportRows } from './quiz-report';
import { averageColumns, averagesBy, rankedRows, rankingColumns } from './ranking';

/** The types of these two reports at the server. */
const quizReport = 9;
const best = 10;

const logged = (operation: string) => ['ReportModule', 'ReportComponent', operation] as const;

/**
 * The rankings in the quizzes of a learning path: all learners, the best three, or the results by
 * category.
 */
@Component({
  selector: 'app-quiz-views',
  templateUrl: './quiz-views.html',
  imports: [AdminGrid, EmptyState, ReportChoice, Tabs, TranslatePipe, Waiting],
})
export class QuizViews {
  private readonly service = inject(MyPerformanceService);
  private readonly say = injectSay();
  private readonly export = injectListExport();
  private readonly output = inject(ReportOutput);

  readonly page = input.required<PageVisit>();
  /**
   * The type of report: 8 for the whole ranking, 9 for the results by category, 10 for the best
   * three.
   */
  readonly type = input.required<number>();
  /** Loads everything again with each new object. */
  readonly view = input<object>();

  private readonly domainID = computed(() => this.page().visitor.domainID);
  /**
   * The loads depend on this flag and not on the type itself. Going from 8 to 10 leaves it false,
   * so the ranking isn't requested again.
   */
  protected readonly isReport = computed(() => this.type() === quizReport);
  protected readonly isOfBest = computed(() => this.type() === best);

  protected readonly assessDrivenLPList = load(
    logged('getAssessDrivenLPList'),
    () => {
      // Read only to make the load depend on it; the value isn't used.
      this.view();
      return this.service.getAssessDrivenLPList(this.domainID());
    },
    [],
  );
  private readonly paths = this.assessDrivenLPList.value;
  protected readonly pathChoices = computed(() => pathChoices(this.paths()));
  /**
   * Follows the list but can be set by the user; when the list of choices changes, the first path
   * is chosen again, or "" if there is none.
   */
  protected readonly ddlSelectedLP = linkedSignal(() => this.pathChoices()[0]?.value ?? '');
  protected readonly assessDrivenLPStepList = computed(() => {
    const chosen = this.paths().find(
      ({ Ref_ADLP_ID: id }) => String(id ?? '') === this.ddlSelectedLP(),
    );
    // A quiz can only be requested together with the id of its path.
    const quizzes = hasNumber(this.ddlSelectedLP()) ? quizChoices(chosen) : [];
    // The entry for all quizzes appears only above actual quizzes; a path without them gets an
    // empty list.
    return quizzes.length ? [{ value: '0', label: this.say('ALL_QUIZZES') }, ...quizzes] : [];
  });
  /**
   * A quiz belongs to its path, so a change of path goes back to "0", all quizzes. Otherwise the
   * old quiz would be requested with the new path.
   */
  protected readonly ddlSelectedStep = linkedSignal({
    source: this.ddlSelectedLP,
    computation: () => '0',
  });
  /**
   * Undefined as long as there are no paths, which keeps both loads below from asking. Each new
   * list of paths gives a new pair, even with the same ids, so a reload of the paths reaches the
   * results too.
   */
  private readonly asked = computed(() =>
    this.paths().length ? askedFor(this.ddlSelectedLP(), this.ddlSelectedStep()) : undefined,
  );

  private readonly ranking = load(
    logged('getQuizRankingList'),
    () => {
      const asked = this.isReport() ? undefined : this.asked();
      return asked && this.service.getQuizRankingList(this.domainID(), ...asked);
    },
    [],
  );
  private readonly ranked = computed(() => rankedRows(this.ranking.value()));
  /**
   * Keeps the other members of the load and replaces just its value, so the template can treat
   * this like any load. The first three rows are the best only in the order the server sends.
   */
  protected readonly myData = {
    ...this.ranking,
    value: computed(() => (this.isOfBest() ? this.ranked().slice(0, 3) : this.ranked())),
  };
  protected readonly rankingColumns = computed(() =>
    rankingColumns(this.myData.value(), this.isOfBest()),
  );

  /** The open tab: the best learners, or the averages by a user master. */
  protected readonly side = linkedSignal({ source: this.ranking.value, computation: () => 'QUIZ' });
  /**
   * Averages use the whole ranking, not the three rows on view.
   */
  protected readonly averages = (['Region', 'Cluster'] as const).map((master) => ({
    master,
    columns: averageColumns(master, this.say),
    rows: rowsAtHand(computed(() => averagesBy(master, this.ranking.value()))),
  }));
  /**
   * A region or cluster tab is there only if some learner in the reply has that master; the tab
   * for the quiz stays in any case.
   */
  protected readonly sides = computed((): TabLook[] => [
    { key: 'QUIZ', text: 'BY_QUIZ' },
    ...this.averages
      .filter(({ rows }) => rows.value().length)
      .map(({ master }) => ({ key: master, text: `BY_${master.toUpperCase()}` })),
  ]);

  private readonly report = load(
    logged('getMasterQuizReport'),
    () => {
      // The reverse of the condition in `ranking`: only the report by category gets ids here.
      const asked = this.isReport() ? this.asked() : undefined;
      return asked && this.service.getMasterQuizReport(this.domainID(), ...asked, 'NORMAL');
    },
    [],
  );
  /**
   * The columns below need the raw reply, with its nested lists, so the flat rows are put in a
   * copy and the load itself keeps what the server sent.
   */
  protected readonly newGridData = {
    ...this.report,
    value: computed(() => quizReportRows(this.report.value())),
  };
  protected readonly reportColumns = computed(() =>
    quizReportColumns(this.report.value(), this.say),
  );

  protected QuizReportAllData(): void {
    // Has to come before the run, so that a refused output starts no operation on the page.
    if (this.output.isRefused()) return;
    void this.page().run('QuizReportAllData', () =>
      this.export('QUIZREPORT', this.newGridData.value(), this.reportColumns()),
    );
  }
}
