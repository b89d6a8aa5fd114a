/*
 * Shows the given mats as buttons inside a dialog and reports which one the user picks. It keeps
 * no state of its own: the list comes in through an input, and a choice or a close goes out as an
 * event, so the parent has to take the dialog away. A picture that can't be loaded is hidden, and
 * the number and description beside it stay readable.
 */
import { Component, inject, input, output } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import type { DrawerMat } from '#protocol/fittings/records';
import { enAppSession } from '#protocol/session-keys';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';

/** The choice of a mat for the drawer. */
@Component({
  selector: 'app-drawer-mats',
  template: `
    <app-dialog-frame title="DRAWER_MATS" (closed)="closed.emit()">
      @for (mat of mats(); track mat.ArticleNo) {
        <button type="button" (click)="picked.emit(mat)">
          @if (mat.ImageUrl) {
            <img alt="" #picture [src]="addressOf(mat.ImageUrl)" (error)="picture.hidden = true" />
          }
          <span>
            <strong>{{ mat.ArticleNo }}</strong>
            {{ mat.Description }}
          </span>
        </button>
      }
    </app-dialog-frame>
  `,
  styles: `
    @layer page {
      button {
        display: flex;
        align-items: center;
        gap: var(--s2);
        padding: var(--s1);
        border: 1px solid var(--edge);
        border-radius: var(--radius-l);
        background: var(--sheet);
        font: var(--type-text);
        text-align: start;
        cursor: pointer;
        &:hover {
          background: var(--ground);
        }
      }
      img {
        width: 64px;
        height: 48px;
        object-fit: contain;
        &[hidden] {
          display: none;
        }
      }
      strong {
        display: block;
      }
    }
  `,
  imports: [DialogFrame],
})
export class DrawerMats {
  private readonly session = inject(AppSessionObject);

  /**
   * The list is tracked by `ArticleNo`, so each number should occur only once in it.
   */
  readonly mats = input.required<readonly DrawerMat[]>();
  readonly picked = output<DrawerMat>();
  /**
   * A choice emits only `picked`, so the parent must close the dialog in that case, too.
   */
  readonly closed = output();

  /**
   * The template asks only for mats with an `ImageUrl`, so `image` isn't empty here.
   */
  protected addressOf(image: string): string {
    return tenantFile(this.session.text(enAppSession.domainUrl), image);
  }
}
