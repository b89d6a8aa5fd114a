/*
 * Shows the assessment editor in a dialog and turns its results into two outputs, `created` and
 * `closed`. It doesn't remove itself; that is up to the parent. Submit events stop at the dialog,
 * so handlers of the page around it don't take them for their own. The styles aren't scoped, so
 * that they reach into child components, and therefore hang below the dialog's id.
 */
import { CDK_CONNECTED_OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { Component, output, viewChild, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import { AlertComponent } from '#ui/alert/alert.component';
import { AssessmentAddComponent } from '#ui/assessment-editor/assessment-add.component';
import { OpenDialog } from '#ui/dialog-frame/open-dialog';

/** The editor for a new assessment, in a dialog over the path's editor. */
@Component({
  selector: 'app-new-assessment',
  template: `
    <dialog
      appOpenDialog
      id="addAssessmentPop"
      [attr.aria-label]="'MAKE_ASSESSMENT' | translate"
      (cancel)="$event.preventDefault(); leave()"
      (close)="closed.emit()"
      (submit)="$event.stopPropagation()"
    >
      <app-alert />
      <app-assessment-add
        [fromLP]="true"
        (cancelled)="closed.emit()"
        (emitOutput)="created.emit($event)"
      />
    </dialog>
  `,
  styles: `
    @layer page {
      #addAssessmentPop {
        width: min(1080px, 100vw - 2 * var(--s2));
        height: calc(100dvh - 2 * var(--s3));
        max-height: none;
        app-alert {
          position: sticky;
          top: 0;
          z-index: 4;
        }
        form > .action-bar {
          position: sticky;
          bottom: calc(-1 * var(--s3));
        }
        @media (max-width: 767px) {
          width: 100%;
          max-width: none;
          height: 100dvh;
          border-radius: 0;
        }
      }
    }
  `,
  imports: [AlertComponent, AssessmentAddComponent, OpenDialog, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
  // Makes lists of drop-downs open in the dialog; else they would lie behind it.
  providers: [
    { provide: CDK_CONNECTED_OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: 'inline' } },
  ],
})
export class NewAssessment {
  private readonly editor = viewChild.required(AssessmentAddComponent);

  /**
   * The topic's id may be a number or text, so convert it before comparing.
   */
  readonly created = output<AssessmentSaved & { readonly topicID: number | string }>();
  /**
   * Comes from three places: the editor's `cancelled`, the dialog's `close` event and `leave`.
   */
  readonly closed = output();

  /**
   * Runs on the browser's `cancel` event, as after Escape. The template prevents the default
   * before this call, since the browser wouldn't wait for the answer. After a no, nothing is
   * emitted and the dialog stays.
   */
  protected async leave(): Promise<void> {
    if (await this.editor().mayLeave()) this.closed.emit();
  }
}
