import { Component, inject, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzInputModule } from 'ng-zorro-antd/input';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { type AssessmentSearchRow, assessmentSequences } from '#protocol/assessments/assignment';
import { numberOf } from '#protocol/number-of';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { RangeField } from '#ui/day-field/range-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { AssignAssessmentService } from './assign-assessment.service';

const nothing = { name: '', sequence: 'ALL', period: { from: '', to: '' } };

/** Finds assessments, to give them to users. */
@Component({
  selector: 'app-admin-ams-assessmentsearch',
  templateUrl: './search-assessment.component.html',
  imports: [
    AdminGrid,
    ChoiceField,
    FormField,
    FormRow,
    LoadFailed,
    NzButtonModule,
    NzInputModule,
    PickTree,
    RangeField,
    TranslatePipe,
  ],
})
export class SearchAssessmentComponent extends BaseComponent {
  private readonly service = inject(AssignAssessmentService);
  private readonly say = injectSay();

  protected readonly page = openPage({
    module: 'TMSASSIGN',
    section: 'TMSASSIGN',
    action: 'CLASSROOMLISTCLICKED',
    message: 'CLASSROOMLIST',
  });
  protected readonly topics = this.page.load(
    'getTopicData',
    () =>
      this.service.getSetTopicList(this.page.visitor.domainID).pipe(
        map((rows) =>
          (rows ?? []).map(({ name, parentID, topicID }) => ({
            id: String(topicID),
            text: name,
            ...(numberOf(parentID) && { parent: String(parentID) }),
          })),
        ),
      ),
    [],
  );
  protected readonly sequences = assessmentSequences.map((id) => ({
    id,
    text: this.say(`SEQUENCE_${id}`),
  }));
  protected readonly checkedTreeKeys = signal<ReadonlySet<string>>(new Set());
  protected readonly form = form(signal(nothing), { submission: { action: () => this.ask() } });

  private readonly asked = signal<(typeof nothing & { readonly topics: string[] }) | undefined>(
    undefined,
  );
  protected readonly found = this.page.load(
    'searchAssessment',
    () => {
      const asked = this.asked();
      if (!asked) return undefined;
      const { name, period, sequence, topics } = asked;
      const days = [period.from, period.to] as const;
      const { domainID } = this.page.visitor;
      return this.service.getAssessmentList(domainID, name, topics, 'Active', sequence, ...days);
    },
    [],
  );
  protected readonly columns: readonly GridColumn<AssessmentSearchRow>[] = [
    { field: 'name', title: 'ASSESSMENT' },
    { field: 'topicName', title: 'TOPIC' },
    { field: 'startDateTime', title: 'START' },
    { field: 'endDateTime', title: 'END', isSpare: true },
  ];
  protected readonly checkedKeys = signal<ReadonlySet<string>>(new Set());

  protected async searchAssessment(): Promise<void> {
    if (!(await submit(this.form))) showFirstFault(this.form);
  }

  /** The results stay. */
  protected clear(): void {
    this.form().reset(nothing);
    this.checkedTreeKeys.set(new Set());
    this.checkedKeys.set(new Set());
  }

  protected goForAssignment(): void {
    this.handOver('searchuser');
  }

  protected assignByUserimport(): void {
    this.handOver('assignbyexcel');
  }

  private ask(): Promise<void> {
    this.checkedKeys.set(new Set());
    this.asked.set({ ...this.form().value(), topics: [...this.checkedTreeKeys()] });
    return Promise.resolve();
  }

  private handOver(word: string): void {
    if (!this.checkedKeys().size) {
      this._base._alertService.error('PLEASESELECTASSESSFORASSIGN');
      return;
    }
    this._base._commonService.setAssignAssess([...this.checkedKeys()].join());
    void this._base._navigation.navigate(['assess', word]);
  }
}
