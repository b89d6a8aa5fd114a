/*
 * Lists the workflows of a chosen form and type, and adds, changes, links and switches them.
 * Forms, types and workflows load one after the other, and each row gets the code of its form from
 * a separate list of mappings. A save takes two requests, one for the workflow and one for its
 * link to the form. `currentWorkFlow` carries the result of the first to the second, so a save
 * that stopped halfway goes on from there when tried again.
 */
import { Component, computed, inject, Injector, linkedSignal, signal } from '@angular/core';
import {
  form,
  FormField,
  readonly,
  required,
  type TreeValidationResult,
} from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import {
  emptyConditionLogic,
  emptyWorkflowAction,
  emptyWorkflowCondition,
  workflowEnvelope,
  type WorkflowMapping,
  type WorkflowRecord,
  type WorkflowReply,
} from '#protocol/product-requests/administration';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn, LoadedRows } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { overLatest } from '#ui/edit-form/over-latest';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { ListPage } from '#ui/list-page/list-page';
import { injectLatestRow, rowToSave } from '#ui/lists/latest-row';
import { PageLink } from '#ui/page-link';
import { XrqAdminService } from '../form-builder/xrq-admin.service';
import { WorkflowService } from './workflow.service';
import { readWorkflow, workflowIdentifier } from './workflow-identifier';

/** A workflow with the code of its form; "" for none. */
interface WorkflowRow extends WorkflowRecord {
  /**
   * Known to this page only, and removed before a row is sent to be switched.
   */
  readonly formCode: string;
}

const isActive = ({ IsActive }: WorkflowRow) => isOn(IsActive);

/** The page with the workflows of each form. */
@Component({
  selector: 'app-xrq-admin-workflow',
  templateUrl: './xrq-admin-workflow.component.html',
  styleUrl: './xrq-admin-workflow.component.css',
  imports: [
    ChoiceField,
    DialogFrame,
    EmptyState,
    FormField,
    FormRow,
    ListPage,
    PageLink,
    TranslatePipe,
  ],
})
export class XrqAdminWorkflowComponent extends BaseComponent {
  private readonly admin = inject(XrqAdminService);
  private readonly injector = inject(Injector);
  private readonly latestRow = injectLatestRow();
  private readonly service = inject(WorkflowService);
  private readonly say = injectSay();

  protected readonly page = openPage('FormListComponent', { component: 'FormListModule' });
  protected readonly mayOnlyView = computed(() => this.page.can('view') && !this.page.can('edit'));
  protected readonly builder = this._base._navigation.addressOf(['requests', 'formbuilder']);

  /**
   * The first of the three lists. Its codes become the ids of the choices, against which
   * `formCode` is matched.
   */
  protected readonly forms = this.page.load(
    'getFormList',
    () => {
      const { domainID, id, userCode: UserCode } = this.page.visitor;
      const [UserId, Ref_Domain_ID] = [String(id), String(domainID)];
      const who = { UserType_Id: 1, UserId, UserCode, Ref_Domain_ID } as const;
      return this.admin.getFormList({ ...who, EnquiryStatus_Id: 0, EnquiryCode: null }).pipe(
        map((reply) =>
          (reply?.objFormWithSectionInfo ?? []).map(({ FormCode, FormName }) => ({
            id: FormCode,
            text: FormName,
          })),
        ),
      );
    },
    [],
  );
  /**
   * Without forms there is nothing to ask for, so no request is made.
   */
  protected readonly types = this.page.load(
    'WorkflowTypeList',
    () =>
      this.forms.value().length
        ? this.service.WorkflowTypeList(this.envelope({})).pipe(
            map((reply) =>
              (reply?.objWorkflowTypeInfoList ?? []).map(
                ({ WorkflowTypeCode: id, WorkflowTypeName }) => ({
                  id,
                  text: WorkflowTypeName ?? id,
                }),
              ),
            ),
          )
        : undefined,
    [],
  );
  private readonly workflows = this.page.load(
    'WorkflowList',
    () => (this.types.isReady() ? this.loadWorkflows() : undefined),
    [],
  );
  /** The code of the form from whose page the user comes. */
  private readonly askedForm = inject(ActivatedRoute).snapshot.queryParamMap.get('form');
  /**
   * Starts with the form named in the address if the list has it, else with the first, else with
   * "". The user's choice may replace it until the forms change. As "" it stands for all forms.
   */
  protected readonly formCode = linkedSignal(() => {
    const forms = this.forms.value();
    return (forms.find(({ id }) => id === this.askedForm) ?? forms[0])?.id ?? '';
  });
  protected readonly typeCode = linkedSignal(() => this.types.value()[0]?.id ?? '');
  /** The code of the workflow that was added last. It stands first, where it can be seen. */
  private readonly addedCode = signal('');
  /**
   * Has all that `workflows` offers, with its value narrowed to the chosen type and form.
   * `toSorted` works on a copy and is stable, so the added workflow moves to the front and the
   * others keep their order.
   */
  protected readonly rows: LoadedRows<WorkflowRow> = {
    ...this.workflows,
    value: computed(() =>
      this.workflows
        .value()
        .toSorted((one, other) => this.placeOf(one) - this.placeOf(other))
        .filter(
          (one) =>
            one.WorkflowTypeCode === this.typeCode() &&
            (!this.formCode() || one.formCode === this.formCode()),
        ),
    ),
  };

  /** The column with the form. It shows only if the list has workflows of several forms. */
  private readonly formColumn: GridColumn<WorkflowRow> = {
    field: 'formCode',
    title: 'WORKFLOW_FORM',
    // A form code that isn't in the list of forms reads as not linked, too.
    text: ({ formCode }) =>
      this.forms.value().find(({ id }) => id === formCode)?.text ?? this.say('NOT_LINKED'),
  };
  protected readonly columns = computed((): readonly GridColumn<WorkflowRow>[] => [
    { field: 'WorkflowName', title: 'NAME', opens: true },
    { field: 'WorkflowIdentifier', title: 'WORKFLOW_IDENTIFIER' },
    ...(this.formCode() ? [] : [this.formColumn]),
    {
      field: 'IsActive',
      title: 'STATUS',
      text: (row) => this.say(isActive(row) ? 'ACTIVE' : 'INACTIVE'),
    },
  ]);
  protected readonly commands: readonly RowCommand<WorkflowRow>[] = [
    {
      title: 'ACTIVATE',
      icon: 'play-circle',
      isFor: (row) => !isActive(row),
      act: (row) => this.ActivateDeactivateWorkflow(row, true),
    },
    {
      title: 'DEACTIVATE',
      icon: 'pause-circle',
      isFor: isActive,
      act: (row) => this.ActivateDeactivateWorkflow(row, false),
    },
  ];

  /** The workflow in the form; null for a new one. */
  private readonly currentWorkFlow = signal<WorkflowRow | null>(null);
  protected readonly isChange = computed(() => this.currentWorkFlow() !== null);
  protected readonly isOpen = signal(false);
  /** Identifies the entry in the panel. Each time that opens, there is a new one. */
  private entry = {};
  protected readonly fault = signal('');
  private readonly entered = signal({
    chooseForm: '',
    workflowName: '',
    workflowIdentifier: '',
  });
  /**
   * What will be saved for the typed text: 'doors' gives 'WKF_DOORS', and an empty field gives
   * null.
   */
  protected readonly identifier = computed(() =>
    workflowIdentifier(this.entered().workflowIdentifier),
  );
  protected readonly form = form(
    this.entered,
    (path) => {
      // The list names the form, unless it shows the workflows of all forms.
      readonly(path.chooseForm, {
        // The form can be chosen only while the list shows all forms and the workflow has none
        // yet. An existing link can't be changed here.
        when: () =>
          this.mayOnlyView() || Boolean(this.currentWorkFlow()?.formCode || this.formCode()),
      });
      for (const field of [path.workflowName, path.workflowIdentifier]) {
        readonly(field, { when: () => this.mayOnlyView() });
      }
      required(path.chooseForm, { message: 'FIELD_MISSING' });
      needed(path.workflowName);
      needed(path.workflowIdentifier);
    },
    { submission: { action: () => this.createNewWorkFlow() } },
  );

  constructor() {
    super();
    // These lists are requested, though nothing on this page shows them.
    this.page.load(
      'WorkflowConditionTypeList',
      () => this.service.WorkflowConditionTypeList(this.envelope({})),
      null,
    );
    // Like the list above, this is loaded for the request alone, so the result isn't kept.
    this.page.load(
      'WorkflowActionTypeList',
      () => this.service.WorkflowActionTypeList(this.envelope({})),
      null,
    );
  }

  private envelope<Content extends object>(content: Content) {
    return workflowEnvelope(this.page.visitor, content, { hasNulls: true, isTest: false });
  }

  /**
   * Asks for the mappings first and for the workflows after that, so that each row can be given
   * its form at once. Missing texts and codes become "", which lets the rest of the page do
   * without null checks.
   */
  private loadWorkflows(): Observable<readonly WorkflowRow[]> {
    return this.service.WorkflowMappingList(this.envelope({})).pipe(
      switchMap((mapped) => {
        const mappings = mapped?.objWorkflowMappingList ?? [];
        // The first mapping of a workflow counts if there are several. Without one the result is
        // "", which marks the workflow as unlinked throughout this page.
        const formOf = (code?: string | null) =>
          mappings.find(({ WorkflowCode }) => WorkflowCode === code)?.WorkflowOn ?? '';
        return this.service.WorkflowList(this.envelope({})).pipe(
          map((reply) =>
            (reply?.objWorkflowList ?? []).map((one): WorkflowRow => ({
              ...one, // sent back whole, as the server wants it
              WorkflowTypeCode: one.WorkflowTypeCode ?? '',
              WorkflowCode: one.WorkflowCode ?? '',
              WorkflowIdentifier: one.WorkflowIdentifier ?? '',
              WorkflowName: one.WorkflowName ?? '',
              IsActive: isOn(one.IsActive),
              formCode: formOf(one.WorkflowCode),
            })),
          ),
        );
      }),
    );
  }

  /** Opens the panel with a workflow, or for a new one. */
  protected manageWorkFlow(row?: WorkflowRow): void {
    // Must be set before the panel is shown, since `showSlidingPanel` fills the form from it.
    this.currentWorkFlow.set(row ?? null);
    this.showSlidingPanel(true);
    // A new workflow has no code yet with which to ask for actions.
    if (!row) return;
    const { WorkflowCode } = row;
    const action = { ...emptyWorkflowAction, WorkflowCode };
    // Not awaited: the panel opens without these replies, and `ask` reports their failures.
    void this.ask(
      'GetWorkflowActions',
      this.service.GetWorkflowActions(this.envelope({ objWorkflowAction: action })),
    );
    void this.ask(
      'GetWorkflowConditions',
      this.service.GetWorkflowConditions(
        this.envelope({ objWorkflowAction: emptyWorkflowCondition }),
      ),
    );
  }

  async SaveWorkflowAction(): Promise<void> {
    if (!this.currentWorkFlow()) return;
    const request = this.envelope({ objWorkflowAction: emptyWorkflowAction });
    await this.ask('SaveWorkflowAction', this.service.SaveWorkflowAction(request));
  }

  async GetWorkflowConditionLogics(): Promise<void> {
    if (!this.currentWorkFlow()) return;
    const request = this.envelope({ objWorkflowConditionLogic: emptyConditionLogic });
    await this.ask('GetWorkflowConditionLogics', this.service.GetWorkflowConditionLogics(request));
  }

  /** Sends a request whose reply no page shows. */
  private async ask(name: string, request: Observable<unknown>): Promise<void> {
    // Catches the failure here because some callers drop the promise, where a rejection would go
    // unhandled.
    try {
      await firstValueFrom(request);
    } catch (error) {
      this.page.report(error, name);
    }
  }

  /**
   * Fills the form anew on opening and on closing alike, so no typed text or fault is carried into
   * the next entry.
   */
  protected showSlidingPanel(isOpen: boolean): void {
    const current = this.currentWorkFlow();
    this.isOpen.set(isOpen);
    // Only the identity of this object matters; an empty one is enough to tell two entries apart.
    this.entry = {};
    this.fault.set('');
    // An unlinked workflow has the form code "", so `||` passes on to the form chosen in the list.
    this.form().reset({
      chooseForm: current?.formCode || this.formCode(),
      ...readWorkflow(current),
    });
  }

  /**
   * Closes the panel. If a workflow was left without a form, the list shows all forms, where it is.
   */
  protected closePanel(): void {
    this.showSlidingPanel(false);
    // Only a stored workflow without a form goes on. For a new one that was never saved the left
    // side is undefined, which differs from "". If all forms show already, the workflow is in
    // sight.
    if (this.currentWorkFlow()?.formCode !== '' || !this.formCode()) return;
    this.formCode.set('');
    this._base._alertService.warning('WORKFLOW_UNLINKED');
  }

  /** Makes the identifier from the typed name, and replaces an earlier one. */
  protected generateWKFIdentifier(name: string): void {
    // Sets the plain name; `identifier` adds the beginning and the capitals.
    this.entered.update((entered) => ({ ...entered, workflowIdentifier: name }));
  }

  /**
   * Saves the workflow and, if that is missing, its link to the form. Without a form no list would
   * show it.
   */
  private async createNewWorkFlow(): Promise<TreeValidationResult> {
    this.fault.set('');
    // A function, because `saveWorkflow` sets the current workflow halfway. If the request for the
    // link then throws, the message must say that the workflow is stored but has no form.
    const isUnlinked = () => this.currentWorkFlow()?.formCode === '';
    const fault = await this.page.run('createNewWorkFlow', () => this.saveWorkflow(), {
      adding: !this.currentWorkFlow() && this.entry,
      says: (text) => this.fault.set(isUnlinked() ? 'WORKFLOW_WITHOUT_FORM' : text),
    });
    if (fault) this.fault.set(fault);
    // The panel closes only on "", which stands for success. With another result it stays open,
    // with the typed values, for a further try.
    if (fault !== '') return;
    this.isOpen.set(false);
    this._base._alertService.success('WORKFLOW_SAVED');
  }

  /** Saves the workflow. Returns what went wrong; "" for nothing. */
  private async saveWorkflow(): Promise<string> {
    const { chooseForm, ...entered } = this.entered();
    const opened = this.currentWorkFlow();
    // Fetches the row as it is now, since a colleague may have changed it while the panel was
    // open. For a new workflow this stays null.
    const latest =
      opened && (await rowToSave(opened, this.workflows, 'WorkflowCode', this.injector));
    if (opened && !latest) return 'ROW_GONE';
    // Puts only what the user has changed over the latest row. If the name was 'A' on opening, a
    // colleague made it 'B' and the user typed just an identifier, 'B' is sent with that
    // identifier.
    const { workflowIdentifier: identifier, workflowName: WorkflowName } = latest
      ? overLatest(entered, readWorkflow(opened), readWorkflow(latest))
      : entered;
    // The type and the code of an existing workflow are kept. A new one gets the type chosen in
    // the list, and a null code.
    const objWorkflow: WorkflowRecord = {
      WorkflowTypeCode: latest?.WorkflowTypeCode ?? this.typeCode(),
      WorkflowCode: latest?.WorkflowCode ?? null,
      WorkflowIdentifier: workflowIdentifier(identifier) ?? '',
      WorkflowName,
      IsActive: null,
    };
    const saving = this.service.AddModifyWorkflow(this.envelope({ objWorkflow }));
    const reply = await firstValueFrom(saving);
    // For a new workflow the code can only come from the reply. Without it the link couldn't be
    // made, so that counts as not saved.
    const WorkflowCode = reply?.objWorkflow?.WorkflowCode ?? objWorkflow.WorkflowCode;
    if (!isDone(reply) || !WorkflowCode) return 'WORKFLOW_NOT_SAVED';
    const IsActive = latest?.IsActive ?? false;
    // The order counts: the sent fields go over the latest ones, and `IsActive` comes after them
    // because the record was sent with null there.
    const saved = {
      ...latest,
      ...objWorkflow,
      WorkflowCode,
      IsActive,
      formCode: latest?.formCode ?? '',
    };
    // Must come before the link is made. If that fails, the next try finds a workflow with a code
    // here and changes it, instead of adding a second one.
    this.currentWorkFlow.set(saved);
    if (!latest) this.addedCode.set(WorkflowCode);
    this.putRow(saved);
    // Already linked, so the second request isn't needed.
    if (saved.formCode) return '';
    const objWorkflowMappingInfo: WorkflowMapping = {
      WorkflowMappingCode: null,
      WorkflowCode,
      WorkflowOn: chooseForm,
    };
    const linking = this.service.SaveWorkflowMapping(this.envelope({ objWorkflowMappingInfo }));
    if (!isDone(await firstValueFrom(linking))) return 'WORKFLOW_WITHOUT_FORM';
    // The row was put in the list with the form code "". Loading again brings the new mapping, and
    // with it the form.
    this.workflows.reload();
    return '';
  }

  private placeOf({ WorkflowCode }: WorkflowRow): 0 | 1 {
    return WorkflowCode === this.addedCode() ? 0 : 1;
  }

  /**
   * Replaces the row with the same code, or adds it at the end if there is none. Both ways make a
   * new array, so the signals that read the list notice the change.
   */
  private putRow(row: WorkflowRow): void {
    const rows = this.workflows.value();
    const at = rows.findIndex((one) => one.WorkflowCode === row.WorkflowCode);
    this.workflows.set(at < 0 ? [...rows, row] : rows.with(at, row));
  }

  protected async ActivateDeactivateWorkflow(old: WorkflowRow, IsActive: boolean): Promise<void> {
    this.rows.reload(); // colleagues may have changed it, and a save sends all its fields
    const row = await this.latestRow(old, this.page, this.rows, 'WorkflowCode');
    // Without a current row there is no record to send, so nothing is switched.
    if (!row) return;
    await this.page.run('ActivateDeactivateWorkflow', async () => {
      // Takes off the field that only this page knows; the rest is sent whole, with the wanted
      // state.
      const { formCode: _, ...record } = row;
      const request = this.envelope({ objWorkflow: { ...record, IsActive } });
      const reply = await firstValueFrom(this.service.ActivateDeactivateWorkflow(request));
      // The list changes only once the server has agreed, so a refusal leaves the old state in
      // sight.
      if (isDone(reply)) this.putRow({ ...row, IsActive });
      else this._base._alertService.error('WORKFLOW_NOT_SWITCHED');
    });
  }
}

/**
 * A reply can arrive without an error and still refuse, so its status decides.
 */
function isDone(reply: WorkflowReply | null): boolean {
  return isOn(reply?.Status);
}
