import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { BadgeFrame } from './badge-frame';

/** Where recommendations begin. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="index" />',
  imports: [BadgeFrame],
})
export class RecommendationIndexComponent extends BaseComponent {}

/** What the team has earned. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="team" />',
  imports: [BadgeFrame],
})
export class TeamBadgesComponent extends BaseComponent {}

/** What single members of the team have earned. */
@Component({
  selector: 'app-recommendation-individual',
  template: '<app-badge-frame of="individual" />',
  imports: [BadgeFrame],
})
export class IndividualBadgesComponent extends BaseComponent {}

/** What the learner himself has earned. */
@Component({
  selector: 'app-recommendation-individual',
  template: '<app-badge-frame of="myIndividual" />',
  imports: [BadgeFrame],
})
export class MyIndividualBadgesComponent extends BaseComponent {}

/** The badges that the learner can give. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="myLibrary" />',
  imports: [BadgeFrame],
})
export class MyBadgesLibraryComponent extends BaseComponent {}

/** All badges that the team can earn. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="library" />',
  imports: [BadgeFrame],
})
export class BadgesLibraryComponent extends BaseComponent {}

/** One badge. */
@Component({
  selector: 'app-recommendation-bagdesdetails',
  template: '<app-badge-frame of="details" />',
  imports: [BadgeFrame],
})
export class BadgeDetailsComponent extends BaseComponent {}

/** What people think of a badge. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="feedback" />',
  imports: [BadgeFrame],
})
export class BadgeFeedbackComponent extends BaseComponent {}
