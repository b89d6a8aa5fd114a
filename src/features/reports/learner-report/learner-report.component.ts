/*
 * Lays out the report page with one tab for the learner's own results and one for his team, and
 * decides which opens first. A tab's component is created when the tab is first opened and only
 * hidden afterwards, so switching back neither loads it again nor loses its choices. The tenant's
 * edition supplies the breadcrumb's texts and says whether a stored mark may open the team's tab.
 */
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { TenantEdition } from '#data/edition';
import { Tabs } from '#ui/tabs/tabs';
import { OwnPerformance } from './own-performance';
import { reportDifferences } from './report-differences';
import { TeamPerformance } from './team-performance';

type Tab = 'MY' | 'TEAM';

/**
 * The mark in localStorage that asks for the team's tab; only the text "true" counts.
 */
const teamKey = 'loadTeamPerformanceReport';

/** The learner's reports: his own results and those of his team, as charts and tables. */
@Component({
  selector: 'app-index',
  template: `
    <div class="page-head">
      <h1>{{ 'MY_REPORT' | translate }}</h1>
    </div>
    <app-tabs [tabs]="tabs" [shown]="tab()" (chosen)="open($event.key)" />
    @if (opened().has('MY')) {
      <app-own-performance [edition]="edition" [hidden]="tab() !== 'MY'" [page]="page" />
    }
    @if (opened().has('TEAM')) {
      <app-team-performance [edition]="edition" [hidden]="tab() !== 'TEAM'" [page]="page" />
    }
  `,
  styleUrl: './learner-report.component.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'learner-report' }, // other pages have the same element's name
  imports: [OwnPerformance, Tabs, TeamPerformance, TranslatePipe],
})
export class LearnerReport extends BaseComponent {
  private readonly say = injectSay();
  protected readonly edition = inject(TenantEdition).of(reportDifferences);

  protected readonly page = openPage({
    module: 'OPENREPORT',
    section: 'REPORTMODULE',
    action: 'REPORTLODE',
    message: 'REPORTSUCCESS',
  });
  protected readonly tabs = [
    { key: 'MY' as const, text: 'MY_PERFORMANCE_TAB' },
    { key: 'TEAM' as const, text: 'TEAM_PERFORMANCE_TAB' },
  ];
  protected readonly tab = signal<Tab>('MY');
  /** The tabs that were opened. They stay in the page, with what was chosen there. */
  protected readonly opened = signal<ReadonlySet<Tab>>(new Set());

  constructor() {
    super();
    const [label, title] = this.edition.trail.map((text) => this.say(text));
    const icon = 'breadCrumb_report';
    const trail = this._base._breadCrumbService;
    trail.add(label ?? '', '/report', title ?? '', 'report', icon, true, true);
    // Read before it is removed, so the mark works for one visit. Other editions neither heed nor
    // delete it.
    const isOfTeam = this.edition.remembersTeam && localStorage.getItem(teamKey) === 'true';
    if (this.edition.remembersTeam) localStorage.removeItem(teamKey);
    // No tab has content before this call. Opening TEAM directly leaves MY uncreated, so its
    // reports aren't requested.
    this.open(isOfTeam ? 'TEAM' : 'MY');
  }

  protected open(tab: Tab): void {
    this.tab.set(tab);
    // A new Set, because a signal that gets the same object back doesn't tell its readers of a
    // change.
    this.opened.update((known) => new Set([...known, tab]));
  }
}
