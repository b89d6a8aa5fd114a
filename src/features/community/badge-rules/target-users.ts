/*
 * Assigns people to the badge rule in `code` and removes them again. The choice comes from two
 * places: a picker for values of the masters, which is started by hand outside the template, and a
 * text with user codes. `AssignU` checks that there is a choice, asks for the masters again to
 * find deleted values, saves, and then reloads both lists and clears the choice. `delUser` serves
 * the rows of both lists. The page and the domain come from the injected `FormHost`, so one has to
 * be provided.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { load } from '#core/load';
import { NotThere } from '#core/refusal';
import type { ReplyTable } from '#core/reply-table';
import { whenDone } from '#core/when-done';
import type { TargetUserRow } from '#protocol/community/badge-rules';
import type { PickerMaster } from '#protocol/community/master-picker';
import { listOf } from '#protocol/list-of';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { FormHost } from '#ui/edit-form/form-host';
import { PastedList } from '#ui/fields/pasted-list';
import { FormRow } from '#ui/form-row/form-row';
import { whenDeleted } from '#ui/lists/gone-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { startMasterPicker } from '../user-masters/selection-picker';
import { BadgeRuleDataService } from './badge-rule-data.service';
import { clicked, done, refused } from './rule-news';

const place = (operation: string) => ['BadgeManagement', 'RuleConfiguration', operation] as const;
const replies: ReplyTable = {
  '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
  '*Invalid*': { type: 'error', keep: true, stays: 2000 },
  '*': { type: 'success', keep: true, stays: 2000 },
};

/**
 * Ids become strings because the chosen ones come from splitting a text: the id 12 has to be found
 * as '12'.
 */
const valuesIn = (masters: readonly PickerMaster[]) =>
  new Set(masters.flatMap(({ Masters }) => listOf(Masters).map(({ id }) => String(id))));

/** The people who can earn a badge: by values in the user masters, or by their codes. */
@Component({
  selector: 'app-target-users',
  templateUrl: './target-users.html',
  styleUrl: './target-users.css',
  imports: [AdminGrid, FormRow, LoadFailed, PastedList, TranslatePipe],
  encapsulation: ViewEncapsulation.None, // the picker makes its own elements
})
export class TargetUsers {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly list = inject(FormHost);
  private readonly service = inject(BadgeRuleDataService);
  private readonly main = viewChild<ElementRef<HTMLElement>>('main');
  private picker?: ReturnType<typeof startMasterPicker>;

  readonly code = input.required<string>();
  readonly isShown = input.required<boolean>();

  protected readonly page = computed(() => this.list.page());
  private readonly domainID = computed(() => this.page().visitor.domainID);
  private readonly wasShown = linkedSignal<boolean, boolean>({
    source: this.isShown,
    // Once true, this stays true: if `isShown` goes from false to true and back to false, the
    // results are false, true, true. Hiding the part again therefore doesn't change what the
    // loading of the masters depends on.
    computation: (isShown, before) => isShown || Boolean(before?.value),
  });
  protected readonly masters = load(
    place('GetMasterData'),
    () => (this.wasShown() ? this.loadMasters() : undefined),
    [],
  );
  /** The trees whose box is ticked. Only these limit the choice in other masters. */
  protected readonly trees = computed(() =>
    this.masters
      .value()
      .filter(({ typeOfView }) => typeOfView === 'TreeView')
      .map(({ MasterID, MasterName }) => ({ id: `Master_${MasterID}`, name: MasterName })),
  );
  protected readonly userCodes = signal('');
  /** The message that people are missing, until some are chosen. */
  protected readonly fault = signal('');
  private readonly entered = new Entered(() => [this.userCodes(), this.chosenMasters()]);

  protected readonly groups = load(
    place('LoadTargetUsers'),
    () => this.service.GetTargetUsers(this.domainID(), this.code()),
    [],
  );
  protected readonly people = load(
    place('LoadTargetUsers'),
    () => this.service.GetSpecificUsers(this.domainID(), this.code()),
    [],
  );
  protected readonly groupColumns: readonly GridColumn<TargetUserRow>[] = [
    { field: 'UserMasterData_Name', title: 'BADGE_MASTER_VALUE' },
    { field: 'UserMaster_Name', title: 'RANK_MASTER' },
  ];
  protected readonly peopleColumns: readonly GridColumn<TargetUserRow>[] = [
    { field: 'full_name', title: 'NAME' },
    { field: 'User_Code', title: 'USER_CODE' },
  ];
  protected readonly commands: readonly RowCommand<TargetUserRow>[] = [
    { title: 'REMOVE', icon: 'delete', act: (row) => this.delUser(row) },
  ];

  constructor() {
    // Waits for both the `main` element and the loaded rows, and runs again when either changes.
    // `??=` keeps one picker for the life of the component; only its data are handed over anew.
    afterRenderEffect(() => {
      const rows = this.masters.value();
      if (!this.main() || !rows.length) return;
      this.picker ??= startMasterPicker();
      this.picker.callMasterData(rows);
    });
    // The picker is no part of Angular's component tree, so it has to be ended by hand.
    inject(DestroyRef).onDestroy(() => this.picker?.end());
  }

  /**
   * Reads the ids and codes once, so that the check and the request use the same choice. Codes
   * that are only blanks count as none after `trim`, and either kind of choice is enough.
   */
  protected async AssignU(): Promise<void> {
    const page = this.page();
    page.log(clicked('ASSIGNUSER', 'ASSIGNUSERCLICKED'));
    const ids = this.chosenMasters();
    const codes = this.userCodes().trim();
    if (!ids && !codes) {
      this.fault.set('Please Select User to assign!!!');
      page.tell('', refused(this.fault()));
      return;
    }
    const assign = async () => {
      // Has to come before the request, since its exception is what stops an assignment with
      // deleted values. With codes alone there is nothing to look up.
      if (ids) await this.findValues(ids.split(','));
      const request = this.service.ManageTargetUsers({
        Rule_Code: this.code(),
        Ref_UserMasterData_IDs: ids,
        Ref_Domain_ID: this.domainID(),
        Ref_User_ID: page.visitor.id,
        User_Codes: codes,
        Is_Active: 1,
        Is_Deleted: 0,
      });
      // If `tell` returns false for the reply, the method ends here and the picks and codes stay
      // for another try.
      if (!page.tell(await firstValueFrom(request), replies)) return;
      this.reload();
      this.ClearSelection();
    };
    await page.run('AssignU', assign);
  }

  private loadMasters() {
    const { userCode } = this.page().visitor;
    return this.service.GetManadatoryMasterList('ALL', this.domainID(), userCode);
  }

  /** Fails if a colleague has deleted a chosen value since, and offers those that are left. */
  private async findValues(ids: readonly string[]): Promise<void> {
    const latest = listOf(await ask(this.loadMasters()));
    const [before, now] = [valuesIn(this.masters.value()), valuesIn(latest)];
    // Only values that were on offer and have gone count. If '3' and '7' are chosen, and the list
    // had '3', '7' and '9' but now has '3' and '9', then '7' stops the assignment. An id that the
    // earlier list didn't have is passed over.
    if (!ids.some((id) => before.has(id) && !now.has(id))) return;
    // The old elements go first, since new masters make the render effect in the constructor call
    // the picker again.
    this.main()?.nativeElement.replaceChildren();
    this.masters.set([...latest]);
    throw new NotThere('A chosen value was deleted');
  }

  /**
   * Ids with commas between them, which `AssignU` splits; empty while there is no picker.
   */
  private chosenMasters(): string {
    return this.picker?.getAllMasterandDataIdCommaSeprated() ?? '';
  }

  private reload(): void {
    this.groups.reload();
    this.people.reload();
  }

  /** Clears the choice, with all values in masters that it had limited. */
  private ClearSelection(): void {
    // The masters stay the same here, so the render effect doesn't run and the picker has to be
    // called directly.
    this.main()?.nativeElement.replaceChildren();
    this.picker?.callMasterData(this.masters.value());
    this.userCodes.set('');
    this.entered.forget();
  }

  private async delUser(row: TargetUserRow): Promise<void> {
    const { Ref_BadgeRuleTargetUser_ID } = row;
    // The same command serves both kinds of row, so the row object itself tells the list:
    // `includes` compares references, and a row that isn't in `groups` is taken to be in `people`.
    const rows = this.groups.value().includes(row) ? this.groups : this.people;
    const remove = async () => {
      const key = {
        Rule_Code: this.code(),
        Ref_Domain_ID: this.domainID(),
        Ref_BadgeRuleTargetUser_ID,
      };
      const sent = whenDone(this.service.DelTargetUsers(key)).finally(() => this.reload());
      await whenDeleted(sent, row, rows, 'Ref_BadgeRuleTargetUser_ID', this.injector);
      return this.page().tell('', done('Target User removed successfully!!!'));
    };
    // In the text about the row, `||` also passes over empty names: without a master value it
    // shows the full name, or else the user code.
    await this.dialogs.confirm('Do you wish to remove this Target User?', {
      about: `“${row.UserMasterData_Name || row.full_name || row.User_Code}”`,
      button: 'REMOVE',
      isDanger: true,
      act: () => this.page().run('delUser', remove),
    });
  }
}
