/*
 * Leads from the answers about a drawer to a list of articles. The answers select the rows, a
 * valid width then allows the editor to open, and the editor's result becomes both the list shown
 * here and the layout kept in `LastLayout`. A mat is chosen separately and joins the list as its
 * last row. The layout outlives this component, while the answers, the list and the mat belong to
 * it.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { disabled, form, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, map } from 'rxjs';
import { Device } from '#core/device/device';
import { NavigationService } from '#core/navigation.service';
import { openPage } from '#core/open-page';
import type { DrawerMat } from '#protocol/fittings/records';
import { ArticleActions } from '../articles/article-actions';
import type { FlatDataRow } from '../data/bom-cal-helper';
import { BomCalService } from '../data/bom-cal.service';
import { openRows } from '../data/open-rows';
import { measureOf } from '../fields/calc-numbers-only.directive';
import { injectMeasureFault, MeasureField } from '../fields/measure-field';
import { CalculatorData } from '../selection/calculator-data';
import { QuestionList } from '../selection/question-list';
import { isWithin } from '../selection/ranges';
import { openSelection, type SelectionPlan } from '../selection/stepwise-selection';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import { DrawerConfiguratorComponent, type DrawerInput } from './drawer-configurator.component';
import { DrawerMats } from './drawer-mats';
import { type DrawerOutput, noLayout } from './kept-layout';
import { LastLayout } from './last-layout';

/**
 * The same fields are the columns asked for in `rows` and the questions in `selection`, so the two
 * can't drift apart.
 */
const plan: SelectionPlan = { fields: ['Height', 'Finish', 'NominalLength'] };
/**
 * Without an upper limit, the field shows only where the range begins, and a width of 299 is
 * reported as too small.
 */
const widths = { lower: 300 };
/**
 * This must match the path in the routes, or the link to the other window leads nowhere.
 */
const ownPage = 'serlunaconfigurator';

/** The calculator for drawers: first their measures, then the articles in them, drawn to scale. */
@Component({
  selector: 'app-serluna',
  templateUrl: './serluna.component.html',
  styles: `
    @layer page {
      p {
        margin-block: var(--s3) var(--s1);
      }
      .line {
        display: flex;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--s1);
      }
    }
  `,
  imports: [
    ArticleActions,
    CalculatorData,
    DrawerConfiguratorComponent,
    DrawerMats,
    MeasureField,
    QuestionList,
    TranslatePipe,
  ],
})
export class SerlunaComponent implements CalculatorForm {
  private readonly calculators = inject(BomCalService);
  private readonly device = inject(Device);
  /**
   * This injects a service, so it has to run while the component is constructed, not inside the
   * validator.
   */
  private readonly faultOf = injectMeasureFault();
  private readonly navigation = inject(NavigationService);
  private readonly page = openPage('app-serluna');

  readonly calculator = input.required<Calculator>();

  /**
   * The code is read inside a function because a required input has no value yet during
   * construction.
   */
  protected readonly rows = openRows('app-serluna', () => ({
    code: this.calculator().code,
    columns: plan.fields,
  }));
  protected readonly selection = openSelection(this.rows.value, () => plan);
  protected readonly widths = widths;
  /** A changed answer clears the width. */
  protected readonly form = form(
    linkedSignal({ source: this.selection.found, computation: () => ({ width: '' }) }),
    (path) => {
      // The width can't be typed before the answers have led to a result, since a new result would
      // clear it again.
      disabled(path, { when: () => !this.selection.found() });
      validate(path.width, ({ value }) => this.faultOf(value(), widths));
    },
  );
  /**
   * The validator finds no fault in an empty width, so the absence of a fault isn't enough to let
   * the editor open.
   */
  protected readonly maxValueCheck = computed(
    () => !!this.selection.found() && isWithin(measureOf(this.form.width().value()), widths),
  );

  /** The data for the drawer's editor; undefined while that is closed. */
  protected readonly inputArticalData = signal<DrawerInput | undefined>(undefined);
  /**
   * This is the service's own signal, so what is set here is still there after a visit to another
   * page, until the next sign-in.
   */
  protected readonly kept = inject(LastLayout).layout;
  protected readonly hasLayout = computed(() => this.kept().quantityData.length > 0);
  protected readonly finishModel = signal('');
  /**
   * Stays undefined until the editor is finished in this visit, so a kept layout alone shows no
   * list.
   */
  private readonly result = signal<readonly FlatDataRow[] | undefined>(undefined);

  /** The mats. The calculator also works without them. */
  protected readonly drawerMatData = this.page.load(
    'GetDrawerMat',
    () => {
      const { domainID, id } = this.page.visitor;
      // `defer` puts off the call until somebody subscribes.
      const ask = () => this.calculators.GetDrawerMat(domainID, id);
      return defer(ask).pipe(map((reply) => reply?.Table ?? []));
    },
    [],
  );
  protected readonly areMatsOpen = signal(false);
  protected readonly mat = signal<DrawerMat | undefined>(undefined);

  /**
   * Without a result there is no list, even if a mat is chosen. Three articles and a mat give four
   * rows, the mat with the quantity "1".
   */
  protected readonly renderFinalData = computed(() => {
    const mat = this.mat();
    const row = mat && { articleNo: mat.ArticleNo, description: mat.Description, quantity: '1' };
    return this.result()?.concat(row ?? []);
  });
  /** The address of this calculator alone, for another window; "" if this is it. */
  protected readonly ownAddress = computed(() => {
    const address = this.navigation.addressOf([ownPage]);
    if (this.device.isPhone) return ''; // it has one window
    // The query is cut off first, so that parameters in the address don't hide that this page is
    // already open.
    return this.navigation.router.url.split('?')[0] === address ? '' : address;
  });

  /** Opens the editor with an empty drawer, or with the earlier layout. */
  protected backtoSerlunaDrawerConfigurator(isClear: boolean): void {
    const rows = this.selection.found();
    if (!rows || !this.maxValueCheck()) return;
    // Starting with an empty drawer leaves `kept` alone, so the earlier layout survives if the
    // editor is cancelled.
    const { containerData, helperData, quantityData } = isClear ? noLayout : this.kept();
    this.inputArticalData.set({
      modalData: { data: rows, InternalDrawerWidth: this.form.width().value() },
      completeData: this.rows.value(),
      containerData,
      gridData: quantityData,
      helperData,
    });
  }

  /**
   * The quantities become text because the rows of the list carry text. The finish is read from
   * the answers, as the editor's result doesn't contain it.
   */
  protected submitDataOutput(output: DrawerOutput): void {
    this.inputArticalData.set(undefined);
    this.kept.set(output);
    const finish = this.selection.questions().find(({ field }) => field === 'Finish');
    this.finishModel.set(finish?.answer ?? '');
    this.result.set(
      output.quantityData.map(({ articleNo, description, quantity }) => ({
        articleNo,
        description,
        quantity: String(quantity),
      })),
    );
  }

  /**
   * A second choice replaces the first, so the list never has more than one mat.
   */
  protected pickMat(mat: DrawerMat): void {
    this.mat.set(mat);
    this.areMatsOpen.set(false);
  }

  /** Clears the answers. The layout is kept, so that one can go on with it. */
  protected resetFormField(): void {
    this.selection.reset();
    this.result.set(undefined);
    this.mat.set(undefined);
    this.finishModel.set('');
  }
}
