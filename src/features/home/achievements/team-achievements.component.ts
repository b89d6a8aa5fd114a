/*
 * Shows the achievements of one side at a time, with a tab for each side that the setting
 * chkLeaderBoard has ticked. A single request of type 'ALL' brings the sides together, each as a
 * JSON text in the first row of the reply. The signal shown names the open side; title and rows
 * are computed from it.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { retry } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import type { AchievementReply, AchievementRow } from '#protocol/home/home-boxes';
import { enAppSession } from '#protocol/session-keys';
import { HomeBox } from '#ui/home-box/home-box';
import { Tabs } from '#ui/tabs/tabs';
import { TeamAchievementService } from './team-achievement.service';

type Side = keyof AchievementReply;

const sides = [
  {
    key: 'UserAchievement',
    setting: 'My Achievement',
    title: 'MY_ACHIEVEMENTS',
    text: 'MY_PERFORMANCE',
  },
  {
    key: 'TeamAchievement',
    setting: 'Team Achievement',
    title: 'TEAM_ACHIEVEMENTS',
    text: 'TEAM_PERFORMANCE',
  },
  {
    key: 'OrganisationAchievement',
    setting: 'Organisation Achievement',
    title: 'DEPARTMENT_ACHIEVEMENTS',
    text: 'ORGANISATION',
  },
] as const;

/** The box with achievements of the learner, his team and the organisation. */
@Component({
  selector: 'app-widgets-teamachievements-component',
  templateUrl: './team-achievements.component.html',
  imports: [HomeBox, Tabs],
})
export class TeamAchievementsWidgetComponent extends BaseComponent {
  private readonly service = inject(TeamAchievementService);

  private readonly ticked = this._base._appSessionObject.tickedValues('chkLeaderBoard');
  /**
   * Compared in upper case, as the ticked values are expected to be. Fields are set in order, so
   * ticked must stand above tabs, and tabs above shown.
   */
  protected readonly tabs = sides.filter(({ setting }) =>
    this.ticked.includes(setting.toUpperCase()),
  );
  /**
   * The first ticked tab opens; with none ticked, this is still a valid key.
   */
  protected readonly shown = signal<Side>(this.tabs[0]?.key ?? 'UserAchievement');
  protected readonly title = computed(
    () => sides.find(({ key }) => key === this.shown())?.title ?? '',
  );

  /** The achievements for all tabs. */
  protected readonly reply = load(
    'unlogged',
    () => {
      const domainID = this._base._appSessionObject.text(enAppSession.domainID);
      // Two more attempts follow a failure, so the server is asked up to three times.
      return this.service.getTeamAchievements(domainID, 'ALL').pipe(retry(2));
    },
    [],
  );
  /**
   * An empty reply gives undefined here, which readRows takes as an empty text.
   */
  protected readonly rows = computed(() => readRows(this.reply.value()[0]?.[this.shown()]));

  protected getAchievement(side: Side): void {
    // The side is switched first and needs no request of its own, as the reply covers them all.
    this.shown.set(side);
    this.reply.reload(); // others may have new achievements
  }
}

/** The rows of a tab; none if its text can't be read. */
function readRows(text = ''): readonly AchievementRow[] {
  try {
    // An empty text is read as an empty list, and so is the text "null", which parses without an
    // error.
    return (JSON.parse(text || '[]') as AchievementRow[] | null) ?? [];
  } catch {
    return [];
  }
}
