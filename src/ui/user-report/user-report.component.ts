import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { NzFormModule } from 'ng-zorro-antd/form';
import { NzInputModule } from 'ng-zorro-antd/input';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { readVisitor } from '#core/visitor';
import { ReportService } from '#data/reports/report.service';
import type { MasterFilterGroup, ReportSearchObject } from '#protocol/reports/paths';
import { LoadFailed } from '../load-failed/load-failed';
import { MasterPicker, type OfferedMaster } from '../master-picker/master-picker';

/** Which users a report or a search is about: the fields and masters that it can be filtered by. */
@Component({
  selector: 'app-user-report',
  templateUrl: './user-report.component.html',
  imports: [LoadFailed, MasterPicker, NzFormModule, NzInputModule],
})
export class UserReportComponent extends BaseComponent {
  private readonly reportService = inject(ReportService);
  private readonly domainID = readVisitor(this._base._appSessionObject).domainID;

  readonly ModuleCode = input('');
  readonly ReportName = input('');
  /** After every change, and once at the start. */
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the name that pages use
  readonly onSubmit = output<{ readonly UserDeatils: ReportSearchObject }>();

  protected readonly rows = load(
    ['report', 'UserReportComponent', 'getReportFilter'],
    () => this.reportService.getReportFilter(this.domainID, this.ModuleCode(), this.ReportName()),
    [],
  );
  protected readonly fields = computed(() =>
    this.rows.value().filter(({ FilterUseBy }) => FilterUseBy.toUpperCase() === 'USER'),
  );
  protected readonly masters = computed((): OfferedMaster[] =>
    this.rows
      .value()
      .filter(({ FilterUseBy }) => FilterUseBy.toUpperCase() === 'USERMASTER')
      .map(({ FilterID, FilterKey }) => ({ KeyID: FilterID, KeyName: FilterKey })),
  );
  protected readonly texts = signal<Readonly<Record<string, string>>>({});
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());

  private readonly search = computed((): ReportSearchObject => {
    const filled = this.fields()
      .map(({ FilterKey }) => [FilterKey, this.texts()[FilterKey]?.trim()] as const)
      .filter(([, text]) => text);
    return {
      DomainID: this.domainID,
      SearchBy: filled.map(([key]) => key).join(),
      SearchValue: filled.map(([, text]) => text).join('~#'),
      MasterDataIDs: [...this.ticked()].join(),
      ReportName: this.ReportName(),
      ReportType: 'PREVIEW',
    };
  });

  constructor() {
    super();
    effect(() => {
      if (this.rows.isReady()) this.onSubmit.emit({ UserDeatils: this.search() });
    });
  }

  protected readonly loadMaster = ({ KeyName }: OfferedMaster) =>
    this.reportService
      .masterManagement(this.domainID, KeyName)
      .pipe(map(([master]): MasterFilterGroup => master ?? { KeyID: '', KeyName, FilterCol: [] }));

  protected fill(key: string, text: string): void {
    this.texts.update((texts) => ({ ...texts, [key]: text }));
  }
}
