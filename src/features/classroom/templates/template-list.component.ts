/*
 * Shows the training templates as a list page, opens one in the editor, and activates, deactivates
 * or deletes the ticked ones. The template only hands fields to the list page. An action passes
 * the refusal check, goes to the service as one request, and its reply is looked up in the reply
 * table. From there the meaning reaches the log and a dialog. The fields build on each other, so
 * their order in the class matters.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage, type PageVisit } from '#core/open-page';
import { readReply, type ReplyMeaning, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { MasterAction } from '#protocol/classroom/masters';
import type { TrainingTemplateRow } from '#protocol/classroom/templates';
import { isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { TrainingTemplateService } from './training-template.service';

/**
 * Serves three times: as module and section of the log entries, and as the key of the text in the
 * opening entry.
 */
const page = 'SEARCHCLASSROOMTRAININGTEMPLATE';

/**
 * Uses one text key for what the user reads and for the message and result in the log, so the two
 * can't drift apart.
 */
const done = (text: string, action: string): ReplyMeaning => ({
  type: 'success',
  text,
  keep: true,
  log: { module: page, section: page, action, message: text, result: text },
});

/** The meaning of the replies. "Deactive" stands first, since it contains the other word. */
const replies: ReplyTable = {
  '*deactive*': done('TEMPLATEDEACTIVATE', 'Classroomtraining template deactivate'),
  '*active*': done('TEMPLATEACTIVATE', 'Classroomtraining template activate'),
  '*delete*': done('TEMPLATEDELETESUCCESS', 'Classroomtraining template delecte'),
  '*': { type: 'error', keep: true },
};

/** The list of templates for the form of training batches. */
@Component({
  selector: 'app-tms-templatelist',
  template: `
    <app-list-page
      title="TRAINING_TEMPLATES"
      about="TRAINING_TEMPLATES_TEXT"
      emptyTitle="NO_TEMPLATES"
      add="NEW_TEMPLATE"
      rowKey="templateID"
      [addPage]="editor('0')"
      [page]="inDialogs"
      [rows]="templates"
      [columns]="columns"
      [sortedBy]="{ field: 'templateName' }"
      [actions]="actions"
    />
  `,
  imports: [ListPage],
})
export class TemplateListComponent extends BaseComponent {
  /**
   * Stands before the page field, whose initializer calls it at once.
   */
  private readonly say = injectSay();
  private readonly _trainingTemplateService = inject(TrainingTemplateService);

  protected readonly page = openPage({
    module: page,
    section: page,
    action: `${this.say(page)}Clicked`,
    message: 'CLICKEDSUCCESSFUL',
  });
  /** This page, but it tells in a dialog what became of an action. */
  protected readonly inDialogs: PageVisit = {
    ...this.page,
    // Logs only meanings that carry a log entry, which the catch-all error doesn't. The dialog
    // isn't awaited, so the result is returned while it may still be open.
    tell: (reply, replies) => {
      const { log, type } = readReply(reply, replies).meaning;
      if (log) this.page.log(log);
      void this.page.tellInDialog(reply, replies);
      return type === 'success';
    },
  };
  private readonly domainID = this.page.visitor.domainID;
  /**
   * The id 0 asks for all templates of the domain.
   */
  protected readonly templates = load(
    ['Classroom Training Template', 'TMSTemplateListComponent', 'getTemplateList'],
    () => this._trainingTemplateService.getTemplateList(this.domainID, 0),
    [],
    { retries: 2 },
  );
  protected readonly columns: readonly GridColumn<TrainingTemplateRow>[] = [
    {
      field: 'templateName',
      title: 'TEMPLATE_NAME',
      // A row's id passes through addressId before it becomes part of the path, while the button
      // for a new template passes a plain "0".
      opens: ({ templateID }) => this.editor(this._base._encryptedStorage.addressId(templateID)),
    },
    {
      field: 'isDefault',
      title: 'TEMPLATE_IS_DEFAULT',
      text: ({ isDefault }) => (isOn(isDefault) ? 'Yes' : 'No'),
    },
    {
      field: 'active_Flag',
      title: 'ACTIVE',
      text: ({ active_Flag }) => (isOn(active_Flag) ? 'Yes' : 'No'),
    },
  ];
  protected readonly actions: ListActions<TrainingTemplateRow, MasterAction> = {
    name: ['Classroomtraining', 'TMSTemplateListComponent', 'setActiveDeActiveDeleteTemplate'],
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_TEMPLATES' },
    ],
    whenNone: 'SELECTTEMPLATE',
    // Refuses only if the action would change no row. With one active and one inactive template
    // ticked, ACTIVATE goes ahead for both; with two active ones it stops here. DELETE is never
    // refused.
    refusal: (rows, flag) => {
      const isAll = (wanted: boolean) =>
        rows.every(({ active_Flag }) => isOn(active_Flag) === wanted);
      if (flag === 'ACTIVE' && isAll(true)) return 'TEMPLATEACTIVATED';
      return flag === 'DEACTIVE' && isAll(false) ? 'TEMPLATEDEACTIVATED' : undefined;
    },
    // Sends one request for all rows, with the ids joined by commas: templates 3 and 5 become
    // "3,5".
    send: (rows, flag) =>
      this._trainingTemplateService.setActiveDeActiveDeleteTemplate(
        this.domainID,
        rows.map(({ templateID }) => templateID).join(),
        flag,
      ),
    replies,
  };

  /**
   * Gives the path in segments, so "0" leads to classroomtraining, admintemplate, 0.
   */
  protected editor(id: string): readonly string[] {
    return ['classroomtraining', 'admintemplate', id];
  }
}
