/*
 * Shows a batch that has already been read into an `Agenda`, and loads or changes nothing itself.
 * Assessments and documents leave through the outputs as whole rows, so the parent decides what
 * opening one means.
 */
import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { timeAndPlace } from '#data/classroom/time-and-place';
import { readStatus } from '#data/courses/status';
import type { AgendaAssessment, AgendaDocument } from '#protocol/classroom/agenda';
import { OutsideLinks } from '../outside-links';
import { Mark } from '../progress/progress';
import { SafeHtmlPipe } from '../rich-text/safe-html.pipe';
import { injectDayName } from './day-name';
import type { Agenda, ShownSession } from './read-agenda';

/** The sessions of a batch with all that belongs to them. Dialogs only show it. */
@Component({
  selector: 'app-agenda-view',
  templateUrl: './agenda-view.html',
  styleUrl: './agenda-view.css',
  imports: [Mark, NgTemplateOutlet, OutsideLinks, SafeHtmlPipe, TranslatePipe],
})
export class AgendaView {
  /**
   * Angular allows injection only while the component is being built, so the function is made here
   * once and kept.
   */
  protected readonly dayName = injectDayName();

  readonly agenda = input.required<Agenda>();
  /** Whether assessments and documents open. */
  readonly opens = input(false, { transform: booleanAttribute });
  readonly assessmentOpened = output<AgendaAssessment>();
  readonly documentOpened = output<AgendaDocument>();

  /**
   * A template reaches only members of its class, so the imported function has to become one.
   */
  protected readonly readStatus = readStatus;

  protected placeOf({ SessionTime, Venue }: ShownSession): string {
    return timeAndPlace(SessionTime, Venue);
  }
}
