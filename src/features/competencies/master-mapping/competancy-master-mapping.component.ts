/*
 * Shows user masters in two lists, mapped and not mapped, and saves which of them are mapped to
 * the competencies. The loaded rows in `allData` are the last known state of the server, and
 * `mastersList` derives the two lists from them and takes the user's moves. Dragging and the move
 * buttons both end in `move`, which changes nothing but these lists. Saving fetches the rows
 * again, merges the user's changes into them by name, and makes the result the new loaded state.
 * When the user returns to the page, the rows are loaded afresh unless there are unsaved moves.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { renewShown, whenBack } from '#core/when-back';
import type { UserMasterMappingRow } from '#protocol/competencies/competencies';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { overLatest } from '#ui/edit-form/over-latest';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { CompetencyImportService } from '../competency-import.service';

/**
 * A row is in one of the two lists, never in both: loading splits the rows by `Selected`, and a
 * move takes a row out of one list as it enters the other.
 */
interface Arrangement {
  readonly userMaster: readonly UserMasterMappingRow[];
  /** The user masters that are mapped to the competencies. */
  readonly competencyMaster: readonly UserMasterMappingRow[];
}

type Side = keyof Arrangement;

/**
 * Loading and saving report under the same place.
 */
const place: LogPlace = ['getMasterdata', 'Masters', 'get'];

const namesIn = (rows: readonly UserMasterMappingRow[]): ReadonlySet<string> =>
  new Set(rows.map(({ UserMaster_Name }) => UserMaster_Name));
const mappedIn = (rows: readonly UserMasterMappingRow[]) =>
  namesIn(rows.filter(({ Selected }) => isOn(Selected)));

/** The page that maps user masters to the competencies. */
@Component({
  selector: 'app-competancymastermapping',
  templateUrl: './competancy-master-mapping.component.html',
  styleUrl: './competancy-master-mapping.component.css',
  imports: [LoadFailed, NzButtonModule, NzIconModule, TranslatePipe],
})
export class CompetancyMasterMappingComponent extends BaseComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly service = inject(CompetencyImportService);

  protected readonly page = openPage('competancymastermapping');
  private readonly domainID = this.page.visitor.domainID;
  private readonly userID = this._base._appSessionObject.text(enAppSession.UserAccountID);
  /**
   * Also the base for merging on save, so local moves must not be written into it.
   */
  protected readonly allData = load(
    place,
    () => this.service.competancyMapping(this.domainID, this.userID),
    [],
  );
  /**
   * Can be changed by moves, but is computed anew whenever `allData` gets other rows, which
   * discards the moves.
   */
  protected readonly mastersList = linkedSignal((): Arrangement => {
    const rows = this.allData.value();
    return {
      userMaster: rows.filter(({ Selected }) => !isOn(Selected)),
      competencyMaster: rows.filter(({ Selected }) => isOn(Selected)),
    };
  });
  /**
   * Watches the mapped list alone. That is enough, since a move in either direction changes it.
   * Until the rows are ready the value is false.
   */
  private readonly entered = new Entered(
    () => this.allData.isReady() && this.mastersList().competencyMaster,
  );
  protected readonly sides = computed(() => {
    const { competencyMaster, userMaster } = this.mastersList();
    return [
      { side: 'userMaster', title: 'OTHER_MASTERS', rows: userMaster, move: 'MAP_MASTER' },
      {
        side: 'competencyMaster',
        title: 'MAPPED_MASTERS',
        rows: competencyMaster,
        move: 'UNMAP_MASTER',
      },
    ] as const;
  });
  protected readonly dragged = signal<UserMasterMappingRow | undefined>(undefined);

  constructor() {
    super();
    // Loads the mapping again when the user comes back, so that he sees what others have changed.
    whenBack(() => {
      // Loading again would reset the lists and lose the moves, so unsaved ones come first.
      if (this.entered.isUnsaved()) return;
      this.entered.forget();
      renewShown(this.allData);
    });
  }

  /** Begins to drag a row. Some browsers want data for that. */
  protected take({ dataTransfer }: DragEvent, row: UserMasterMappingRow): void {
    dataTransfer?.setData('text/plain', row.UserMaster_Name);
    this.dragged.set(row);
  }

  /**
   * Forgets the dragged row before anything else, so a later drop without a new drag does nothing.
   * A drop on the list that the row came from is ignored too; otherwise `move` would send it to
   * the opposite list.
   */
  protected drop(side: Side): void {
    const row = this.dragged();
    this.dragged.set(undefined);
    if (row && !this.mastersList()[side].includes(row)) this.move(row);
  }

  /** Moves a row to the end of the other list. With `isFollowed` the focus goes with it. */
  protected move(row: UserMasterMappingRow, isFollowed = false): void {
    this.mastersList.update(({ competencyMaster, userMaster }) => {
      // The direction follows from where the row is now. Rows are compared as objects, so the row
      // must come from the current lists; a copy would be taken for an unmapped one and added a
      // second time.
      const isMapped = competencyMaster.includes(row);
      const without = (rows: readonly UserMasterMappingRow[]) => rows.filter((one) => one !== row);
      return {
        userMaster: isMapped ? [...userMaster, row] : without(userMaster),
        competencyMaster: isMapped ? without(competencyMaster) : [...competencyMaster, row],
      };
    });
    if (!isFollowed) return;
    const focus = () =>
      this.host
        .querySelector<HTMLElement>(`[data-master="${CSS.escape(String(row.Ref_UserMaster_ID))}"]`)
        ?.focus();
    // The row's element in the other list exists only after the next rendering, so the focus has
    // to wait. The injector is passed because this runs outside an injection context.
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  /**
   * Saves the mapping, with what colleagues have changed since it was loaded. User masters of the
   * same name are mapped together, in the server's order.
   */
  protected async submitMapping(): Promise<void> {
    const { domainID, userID } = this;
    const save = async () => {
      const latest = (await ask(this.service.competancyMapping(domainID, userID))) ?? [];
      // Merges three sets of names: the user's, those loaded, and the server's now. If A and B
      // were loaded, the user has unmapped B and a colleague has meanwhile mapped C, then A and C
      // are saved.
      const { mapped } = overLatest(
        { mapped: namesIn(this.mastersList().competencyMaster) },
        { mapped: mappedIn(this.allData.value()) },
        { mapped: mappedIn(latest) },
      );
      // Built from the latest rows, so masters added since loading are kept. The choice goes by
      // name, so moving one of two rows with the same name selects both.
      const rows = latest.map((row) => ({ ...row, Selected: mapped.has(row.UserMaster_Name) }));
      // The identifiers go as one text, such as "4,9"; with nothing mapped it is empty.
      const ids = rows.flatMap((row) => (row.Selected ? row.Ref_UserMaster_ID : []));
      const request = this.service.submitMapping(domainID, userID, ids.join());
      const isSaved = this.page.tell(await firstValueFrom(request), {
        '*successfully*': { type: 'success', text: 'COMPADDEDSUCESS' },
      });
      // Done only after success: the saved rows become the base of the next merge, and the lists
      // are rebuilt from them. After a failure the user's moves stay for another try.
      if (isSaved) this.allData.set(rows);
    };
    await this.entered.send(() => this.page.run(place, save));
  }
}
