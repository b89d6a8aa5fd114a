import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { BadgeFrame } from './badge-frame';

/** The first page of recommendations. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="index" />',
  imports: [BadgeFrame],
})
export class RecommendationIndexComponent extends BaseComponent {}

/** The team's badges. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="team" />',
  imports: [BadgeFrame],
})
export class TeamBadgesComponent extends BaseComponent {}

/** The badges of single team members. */
@Component({
  selector: 'app-recommendation-individual',
  template: '<app-badge-frame of="individual" />',
  imports: [BadgeFrame],
})
export class IndividualBadgesComponent extends BaseComponent {}

/** The learner's own badges. */
@Component({
  selector: 'app-recommendation-individual',
  template: '<app-badge-frame of="myIndividual" />',
  imports: [BadgeFrame],
})
export class MyIndividualBadgesComponent extends BaseComponent {}

/** The badges that the learner can recommend. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="myLibrary" />',
  imports: [BadgeFrame],
})
export class MyBadgesLibraryComponent extends BaseComponent {}

/** The badges that the team can earn. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="library" />',
  imports: [BadgeFrame],
})
export class BadgesLibraryComponent extends BaseComponent {}

/** The page of a badge. */
@Component({
  selector: 'app-recommendation-bagdesdetails',
  template: '<app-badge-frame of="details" />',
  imports: [BadgeFrame],
})
export class BadgeDetailsComponent extends BaseComponent {}

/** People's comments on a badge. */
@Component({
  selector: 'app-recommendation-index',
  template: '<app-badge-frame of="feedback" />',
  imports: [BadgeFrame],
})
export class BadgeFeedbackComponent extends BaseComponent {}
