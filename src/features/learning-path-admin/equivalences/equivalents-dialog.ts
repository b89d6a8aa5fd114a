/*
 * Shows the equivalents of one module by name. The inputs bring only ids and codes, so the dialog
 * loads one list of names for each kind that occurs, turns each list into a map, and looks every
 * equivalent up in the map of its kind. Closing is only reported: the parent has to take the
 * dialog away.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import type { EquivalentModule } from '#protocol/learning-path-admin/equivalences';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { Waiting } from '#ui/load-failed/waiting';
import { kindOf } from '#ui/module-picker/module-kinds';
import { EquivalenceService } from './equivalence.service';

/** The dialog with the equivalents of a module. */
@Component({
  selector: 'app-equivalents-dialog',
  template: `
    <app-dialog-frame title="EQUIVALENTS_OF" [params]="{ name: name() }" (closed)="closed.emit()">
      @if (!names.isReady()) {
        <app-waiting box lines="1" [of]="names" />
      } @else {
        <ul>
          @for (one of names.value(); track $index) {
            <li>
              {{ one.text }} <small>{{ one.title | translate }}</small>
            </li>
          } @empty {
            <li>{{ 'NO_EQUIVALENTS' | translate }}</li>
          }
        </ul>
      }
    </app-dialog-frame>
  `,
  imports: [DialogFrame, TranslatePipe, Waiting],
})
export class EquivalentsDialog {
  private readonly service = inject(EquivalenceService);
  private readonly domainID = readVisitor(inject(AppSessionObject)).domainID;

  readonly name = input.required<string>();
  readonly equivalents = input.required<readonly EquivalentModule[]>();
  readonly closed = output();

  /**
   * Holds each kind once, so that five equivalent courses cost one request, not five.
   */
  private readonly kinds = computed(() => [
    ...new Set(this.equivalents().map(({ equivalentModuleCode }) => kindOf(equivalentModuleCode))),
  ]);
  /** The names of modules, since the server sends only ids with equivalences. */
  protected readonly names = load(
    ['equivalencemodule', 'EquivalentsDialog', 'load names'],
    async () => {
      const lists = this.kinds().map(async (kind) => {
        // A kind without a loader, or a code that kindOf doesn't know, gets an empty list, and its
        // equivalents show by id.
        const rows = kind?.load ? await firstValueFrom(kind.load(this.service, this.domainID)) : [];
        return [kind, new Map(rows.map(({ id, text }) => [String(id), text]))] as const;
      });
      // The lists load side by side, and one that fails makes the whole load fail.
      const named = new Map(await Promise.all(lists));
      // Ids are compared as text, so 63 and "63" meet. Since each kind has its own map, course 101
      // can't get the name of assessment 101; an id without a name shows as the id itself.
      return this.equivalents().map(({ equivalentModuleCode, equivalentModuleID: id }) => {
        const kind = kindOf(equivalentModuleCode);
        return {
          text: named.get(kind)?.get(String(id)) ?? String(id),
          title: kind?.title ?? equivalentModuleCode,
        };
      });
    },
    [],
  );
}
