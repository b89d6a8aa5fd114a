import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { MasterRow } from '#protocol/communication/records';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { TickList } from '#ui/tick-list/tick-list';
import { CommunicationService } from '../communication.service';

/** What somebody wants no communications of; a row without codes stands for all. */
export interface UnsubscriptionRequest {
  readonly refDomainID: number;
  readonly refUserID: number;
  readonly unSubData: readonly { readonly eventCode: string; readonly modeCode: string }[];
}

const inUse = (row: MasterRow) => isOn(row['isActive']) && !isOn(row['isDeleted']);

/** Chooses what people can unsubscribe from. Nothing is sent yet, and the page says so. */
@Component({
  selector: 'app-unsubscription',
  templateUrl: './un-subscription.component.html',
  imports: [NzButtonModule, TickList, TranslatePipe],
})
export class UnSubscriptionComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly service = inject(CommunicationService);

  protected readonly page = openPage('unsubscription');
  private readonly domainID = this.page.visitor.domainID;
  private readonly modes = load('unlogged', () => this.service.GetModes(this.domainID), []);
  private readonly modules = load('unlogged', () => this.service.GetGenModules(), []);
  private readonly events = load('unlogged', () => this.service.GetEventDDLData(this.domainID), []);
  protected readonly templates = load(
    'unlogged',
    () => this.service.GetTemplates(this.domainID),
    [],
  );

  protected readonly ticked = {
    MODES: signal<ReadonlySet<string>>(new Set()),
    MODULE: signal<ReadonlySet<string>>(new Set()),
    EVENTS: signal<ReadonlySet<string>>(new Set()),
  };
  protected readonly lists = computed(() => [
    {
      level: 'MODES' as const,
      label: 'COMMUNICATION_MODES',
      items: named(this.modes.value().filter(inUse)),
    },
    {
      level: 'MODULE' as const,
      label: 'COMMUNICATION_MODULES',
      items: named(this.modules.value().filter(inUse)),
    },
    {
      level: 'EVENTS' as const,
      label: 'COMMUNICATION_EVENTS',
      items: named(this.events.value().filter((row) => isOn(row['is_Available_For_Unsubscribe']))),
    },
  ]);
  /** The last request that was put together. */
  protected readonly composed = signal<UnsubscriptionRequest | undefined>(undefined);

  protected async processDataAndUnsubscribe(): Promise<void> {
    this.composed.set(await this.processDataForUnsubscribe());
  }

  private async processDataForUnsubscribe(): Promise<UnsubscriptionRequest> {
    const isAll = !this.ticked.MODES().size && !this.ticked.EVENTS().size;
    const question = 'Are you sure you want to Unsubscribe from All Communication ?';
    const isSure = isAll && (await this.dialogs.confirm(question));
    const session = this._base._appSessionObject;
    return {
      refDomainID: this.domainID,
      refUserID: Number(session.text(enAppSession.UserAccountID)),
      unSubData: isSure ? [{ eventCode: '', modeCode: '' }] : [],
    };
  }
}

/** Rows of one name share their tick. */
function named(rows: readonly MasterRow[]) {
  const names = new Map(
    rows.map(({ name }) => {
      const text = String(name ?? '').trim();
      return [text.toUpperCase(), text];
    }),
  );
  return [...names].map(([id, text]) => ({ id, text }));
}
