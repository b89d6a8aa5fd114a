/*
 * Adds a checklist group or changes an existing one, depending on the code in the address. That
 * code decides which record `group` loads, and the loaded record fills the signal form. On
 * submission the entry is merged with the record as the server has it now, and a changed name or
 * place is checked with the server. If a check refuses, its fault goes back to the field concerned
 * and nothing is posted. Otherwise the whole record is sent, and the reply is told to the user
 * through the `replies` table.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import {
  form,
  FormField,
  required,
  type TreeValidationResult,
  validate,
} from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import type { PlacedReplies, ReplyMeaning } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  type ChecklistGroup,
  groupSequenceFlag,
  newChecklistGroup,
  workflowEnvelope,
} from '#protocol/product-requests/administration';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { Waiting } from '#ui/load-failed/waiting';
import { ChecklistGroupService } from './checklist-group.service';

const saved: ReplyMeaning = {
  type: 'success',
  text: 'CHECKLIST_GROUP_SAVED',
  keep: true,
  next: ['checklistgroups'],
};
/**
 * A `Status` of 1 and one of true both mean that the group is saved, so both keys share one
 * meaning.
 */
const replies: PlacedReplies = {
  field: 'Status',
  words: {
    '1': saved,
    true: saved,
    '*': { type: 'error', text: 'CHECKLIST_GROUP_REFUSED' },
  },
};

/**
 * Turns a record into the values of the form. The place becomes text because it is edited in a
 * text input: 7 gives "7", while 0 or no number gives "", which the rule for the place refuses
 * until the user enters one.
 */
const readGroup = ({
  CheckListGroupName: name = '',
  CheckListGroupSequence,
  GatewayCode: gateway = '',
}: Partial<ChecklistGroup>) => ({ name, gateway, place: String(CheckListGroupSequence || '') });

/** The form of a checklist group: its name, and its place in a stage of the workflow. */
@Component({
  selector: 'app-addmodifychecklistgroup',
  template: `
    <app-edit-form
      [form]="form"
      [isReady]="group.isReady()"
      [page]="page"
      [title]="code ? 'CHANGE_CHECKLIST_GROUP' : 'NEW_CHECKLIST_GROUP'"
      (left)="leave()"
    >
      @if (!group.isReady()) {
        <app-waiting titled lines="3" [of]="group" />
      } @else {
        <div class="fields">
          <app-form-row for="group-name" label="NAME" [field]="form.name">
            <input class="ant-input" id="group-name" [formField]="form.name" />
          </app-form-row>
          <app-form-row for="group-gateway" label="GATEWAY" [field]="form.gateway">
            <app-choice-field id="group-gateway" [formField]="form.gateway" [list]="gateways" />
          </app-form-row>
          <app-form-row for="group-place" label="PLACE_IN_GATEWAY" [field]="form.place">
            <input
              class="ant-input short"
              id="group-place"
              inputmode="numeric"
              [formField]="form.place"
            />
          </app-form-row>
        </div>
      }
    </app-edit-form>
  `,
  imports: [ChoiceField, EditForm, FormField, FormRow, Waiting],
})
export class AddModifyChecklistGroupComponent extends BaseComponent {
  private readonly service = inject(ChecklistGroupService);

  protected readonly page = openPage('addmodifychecklistgroup');
  private readonly domainID = this.page.visitor.domainID;
  /** The group's code; "" for a new one. */
  protected readonly code = this.codeIn(
    inject(ActivatedRoute).snapshot.paramMap.get('CheckListGroupCode') ?? '0',
  );
  /**
   * An empty code leads to `fresh`, so the form for a new group opens with a place proposed by the
   * server.
   */
  protected readonly group = this.page.load(
    'getChecklistGroupDetails',
    () => (this.code ? this.stored() : this.fresh()),
    newChecklistGroup,
  );
  /**
   * A gateway without a name is listed under its code, and a null reply gives an empty list.
   */
  protected readonly gateways = this.page.load(
    'getGatewayDetails',
    () =>
      this.service.getGatewayDetails(this.domainID).pipe(
        map((reply) =>
          (reply?.objGatewayInfoList ?? []).map(({ GatewayCode, GatewayName }) => ({
            id: GatewayCode,
            text: GatewayName ?? GatewayCode,
          })),
        ),
      ),
    [],
  );
  /**
   * The linked signal is a model that the form can write to, but it starts again from the record
   * whenever the value of `group` changes. The template shows the fields once `group` is ready, so
   * that the first load doesn't wipe out an entry.
   */
  protected readonly form = form(
    linkedSignal(() => readGroup(this.group.value())),
    (path) => {
      needed(path.name);
      required(path.gateway, { message: 'FIELD_MISSING' });
      // Accepts whole numbers from 1 up without leading zeros: " 12 " passes after trimming, while
      // "0", "07", "1.5" and "" fail. `save` relies on this when it calls `Number(place)`.
      validate(path.place, ({ value }) =>
        /^[1-9]\d*$/.test(value().trim()) ? undefined : { kind: 'number', message: 'NO_NUMBER' },
      );
    },
    { submission: { action: () => this.save() } },
  );

  /**
   * The list links to "0" for adding, which gives "" without any decryption. Since "" stands for a
   * new group everywhere in this class, an address that can't be read opens the form for adding
   * too.
   */
  private codeIn(text: string): string {
    if (text === '0') return '';
    try {
      return this._base._encryptedStorage.decrypt(text);
    } catch {
      return ''; // the code in the address can't be read
    }
  }

  /**
   * The reply holds a list even when one code is asked for, and its first entry counts. An empty
   * or lacking list becomes an error, so a group that is gone doesn't open as a blank form. `save`
   * uses this again to get the latest record.
   */
  private stored() {
    return this.service.getChecklistGroupDetails(this.domainID, this.code).pipe(
      map((reply): ChecklistGroup => {
        const [group] = reply?.objChecklistGroup ?? [];
        if (!group) throw new NotThere(`No checklist group "${this.code}"`);
        return group;
      }),
    );
  }

  /** An empty group, whose place is the last one. */
  private fresh() {
    // The proposed number may be taken by the time the form is sent, so `save` checks it even if
    // the user leaves it as it is.
    return this.service.getAvailableSequenceNumber(groupSequenceFlag).pipe(
      map((reply): ChecklistGroup => ({
        ...newChecklistGroup,
        CheckListGroupSequence: numberOf(reply?.SequenceNumber),
      })),
    );
  }

  protected leave(): void {
    void this._base._navigation.leaveFor(['checklistgroups']);
  }

  /**
   * Action of the form's submission. The inner function gives either a list of field faults or
   * undefined after the reply to the save has been told.
   */
  private save(): Promise<TreeValidationResult> {
    // The entry and the record it is based on are read before anything is awaited, so one attempt
    // works with one matching pair.
    const entered = this.form().value();
    const opened = this.group.value();
    const save = async () => {
      // A save sends the whole record, so an existing group is asked for again to pick up what
      // others have changed. A new group has no stored record, and the opened one takes its place.
      const latest = (this.code && (await ask(this.stored()))) || opened;
      // The opened values go in as well, because only a comparison with them shows which fields
      // the user has changed.
      const { gateway, name, place } = overLatest(entered, readGroup(opened), readGroup(latest));
      const CheckListGroupName = typedText(name, latest.CheckListGroupName);
      const CheckListGroupSequence = Number(place);
      // The check gets a name and a domain but no group code, so it can't tell this group's own
      // name from another's. An unchanged name is therefore not sent.
      const isNewName = CheckListGroupName !== latest.CheckListGroupName;
      // A new group needs the first condition: if 5 was proposed and the user keeps it, the
      // comparison alone would find no change and skip the check.
      const isNewPlace =
        !this.code || CheckListGroupSequence !== numberOf(latest.CheckListGroupSequence);
      // Stands in for the reply to a check that isn't needed, and passes the filter for faults
      // below.
      const free = of({ Status: 1 });
      const { domainID, service } = this;
      const checks = Promise.all([
        firstValueFrom(
          isNewName
            ? service.validateChecklistGroupName(CheckListGroupName, domainID, false)
            : free,
        ),
        firstValueFrom(
          isNewPlace
            ? service.validateChecklistGroupSequence(CheckListGroupSequence, domainID, false)
            : free,
        ),
      ]);
      // Both replies are awaited before either is judged, so a taken name and a taken place are
      // reported together.
      const [named, placed] = await repeatable(checks);
      const faults = [
        { reply: named, fieldTree: this.form.name, message: 'CHECKLIST_GROUP_NAME_TAKEN' },
        { reply: placed, fieldTree: this.form.place, message: 'CHECKLIST_GROUP_PLACE_TAKEN' },
      ].filter(({ reply }) => isOff(reply?.Status));
      // Nothing has been posted at this point. Each fault names the field it belongs to through
      // `fieldTree`.
      if (faults.length) {
        return faults.map(({ fieldTree, message }) => ({ kind: 'taken', fieldTree, message }));
      }
      // A stored identifier is kept when the group is renamed. Without one it is made from the
      // name, so "Legal Review" gives "LEGAL_REVIEW".
      const objChecklistGroup: ChecklistGroup = {
        CheckListGroupCode: this.code,
        GatewayCode: gateway,
        CheckListGroupIdentifier:
          latest.CheckListGroupIdentifier || CheckListGroupName.toUpperCase().replaceAll(' ', '_'),
        CheckListGroupSequence,
        CheckListGroupName,
      };
      const request = workflowEnvelope(this.page.visitor, { objChecklistGroup }, { isTest: false });
      const reply = await firstValueFrom(service.saveChecklistGroup(request));
      this.page.tell(reply, replies);
      return undefined;
    };
    return this.page.run('saveChecklistGroup', save, { adding: !this.code && this });
  }
}
