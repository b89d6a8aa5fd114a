/*
 * Lets a learner answer the tasks of one form and submit its task groups. The form's code and name
 * come encrypted in the address; the code loads the groups, from which computed values derive what
 * is ticked and how far each group is. A click shows at once through a map of unsaved choices,
 * while the requests for choices go out one after another. Stored answers are written into the
 * loaded data, and failed ones fall back to what was known. Submitting a group goes through a
 * dialog, which stays open until the server confirms it.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { lastValue } from '#core/last-value';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { Progress } from '#data/courses/status';
import type {
  AssignedTask,
  AssignedTaskGroup,
  TaskOption,
} from '#protocol/competencies/on-the-job';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { replyText } from '#protocol/reply-text';
import { isRefused } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Mark } from '#ui/progress/progress';
import { OutsideLinks } from '#ui/outside-links';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';
import { OjtTaskService } from './ojt-task.service';
import { type GroupOpinion, SubmitDialog } from './submit-dialog';

/** A chosen option. Each choice is a new object. */
interface Choice {
  /**
   * The object's identity matters, not just its option: an answer removes precisely the choice it
   * belongs to, even if the same option was clicked twice.
   */
  readonly option: TaskOption;
}

/**
 * Codes are compared as texts, because the value of an input is a text. No option gives "", which
 * counts as no choice.
 */
const codeOf = (option: TaskOption | undefined) => String(option?.TaskOptionCode ?? '');
const chosenIn = ({ lstOpions = [] }: AssignedTask): string =>
  codeOf(lstOpions.find(({ Selected }) => isOn(Selected)));

const isStored = (reply: unknown) => replyText(reply).toUpperCase() === 'SUCCESS';

/** The page of a form for learning at work, with its task groups. */
@Component({
  selector: 'app-ojt-form',
  templateUrl: './ojt-task-form.component.html',
  styleUrl: './ojt-task-form.component.css',
  imports: [EmptyState, LoadFailed, Mark, OutsideLinks, SafeHtmlPipe, SubmitDialog, TranslatePipe],
})
export class OjtTaskFormComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(OjtTaskService);
  /**
   * A snapshot is read once, so these parameters belong to the form with which the component was
   * created. The field must stay above those that call textIn(), since initializers run in order.
   */
  private readonly parameters = inject(ActivatedRoute).snapshot.paramMap;

  protected readonly page = openPage('ojt-form');
  private readonly sender = {
    Ref_Domain_ID: this.page.visitor.domainID,
    Ref_User_ID: this._base._appSessionObject.text(enAppSession.UserAccountID),
  };
  private readonly assignCode = this.textIn('sssignment_Code');
  protected readonly formName = this.textIn('ojtname');

  protected readonly taskData = this.page.load(
    'getAssignTask',
    () => this.service.getAssignTask(this.assignCode, this.page.visitor.domainID),
    [],
  );
  /** The last choice for each task that isn't saved yet. */
  private readonly choosing = signal<ReadonlyMap<string, Choice>>(new Map());
  /** The last form that has arrived. It stays if a reload fails. */
  protected readonly known = lastValue(this.taskData);
  protected readonly groups = computed(() =>
    (this.known() ?? []).map((group) => {
      // An unsaved choice takes precedence over the stored one, so the click stays visible while
      // its request is under way.
      const tasks = (group.lstTasks ?? []).map((task) => ({
        task,
        chosen: codeOf(this.choosing().get(task.UTS_Code)?.option) || chosenIn(task),
      }));
      // Stored choices are counted here, not unsaved ones, so the count moves when the server has
      // accepted an answer.
      const done = tasks.filter(({ task }) => chosenIn(task)).length;
      const rating = numberOf(group.Rating);
      // A rating marks a group as done, whatever its answers. Without one, two stored answers out
      // of three give "begun", and none gives "open".
      const progress: Progress = rating ? 'done' : done ? 'begun' : 'open';
      return { group, tasks, done, rating, progress };
    }),
  );
  /** The task group that is open at first: the next one to do. */
  protected readonly first = linkedSignal<
    readonly { readonly code: string; readonly isDone: boolean }[],
    string
  >({
    source: () =>
      this.groups().map(({ group, rating }) => ({ code: group.UTGA_Code, isDone: rating > 0 })),
    // Once a group has been picked it stays, so a reload doesn't switch to another one. If A is
    // rated and B isn't, B is picked, and remains so after B gets its rating. An empty code, as
    // before the data arrives, is worked out again when the groups change.
    computation: (all, before) => before?.value || (all.find(({ isDone }) => !isDone)?.code ?? ''),
  });
  /** The task group in the dialog, before it is submitted. */
  protected readonly submitted = signal<AssignedTaskGroup | undefined>(undefined);
  /** The last request for a choice, after which the next one is sent. */
  private sending: Promise<void> = Promise.resolve();

  constructor() {
    super();
    const { _breadCrumbService: trail } = this._base;
    // The parameters go into the trail as they are, still encrypted, so that its link can be
    // decrypted like the one that led here.
    const address = ['sssignment_Code', 'ojtname'].map((name) => this.parameters.get(name) ?? '');
    trail.add(this.formName, ['form', ...address].join('/'), this.say('OJTMODULE'), 'ojt', '');
    this.log('CLICKEDSUCCESSFUL', 'SUCCESS');
  }

  /**
   * Shows the choice first and then queues its request behind the earlier ones. Sent side by side,
   * two quick clicks on a task could arrive in the wrong order and leave the older option stored.
   */
  protected postTaskStatus(task: AssignedTask, option: TaskOption, field: HTMLElement): void {
    const choice = { option };
    this.choosing.update((all) => new Map(all).set(task.UTS_Code, choice));
    this.sending = this.sending.then(() => this.choose(task, choice, field));
  }

  protected async submit({ comment, rating }: GroupOpinion): Promise<void> {
    const group = this.submitted();
    if (!group) return;
    const record = {
      UTGA_Code: group.UTGA_Code,
      Is_Submit: true as const,
      Comment: comment,
      Rating: rating,
      ...this.sender,
    };
    // The reply is wrapped in an object so that an empty text still counts as an answer, and is
    // told apart from a request that failed.
    const reply = await this.page.run(
      'submit',
      async () => ({ word: await firstValueFrom(this.service.postTaskData(record)) }),
      // an alert would lie behind the dialog
      { adding: group, says: (text) => this._base._modalService.error(text) },
    );
    if (!reply) {
      this.taskData.reload(); // the last choice may be saved, too
      return;
    }
    // A submission needs an explicit "SUCCESS". Any other answer leaves the dialog open with what
    // the learner wrote.
    const isDone = isStored(reply.word);
    this.log('SUBMIT', isDone ? 'SUCCESS' : 'FAILED');
    if (!isDone) {
      void this._base._modalService.error('NOTUPDATED');
      return;
    }
    // This closes the dialog. The reload then brings the new rating, which marks the group as
    // done.
    this.submitted.set(undefined);
    this.taskData.reload();
    void this._base._modalService.success('OJTSUBMITMESSEGE');
  }

  /**
   * Sends one choice and settles what is shown afterwards: an accepted one enters the loaded data,
   * a refused one is undone with an alert, and after a failed request the form is loaded again.
   */
  private async choose(task: AssignedTask, choice: Choice, field: HTMLElement): Promise<void> {
    const { option } = choice;
    const record = {
      UTS_Code: task.UTS_Code,
      taskOption_Code: option.TaskOptionCode,
      Is_Submit: false as const,
      ...this.sender,
    };
    const reply = await this.page.run('postTaskStatus', async () => ({
      word: await firstValueFrom(this.service.postTaskData(record)),
    }));
    // Removes this choice unless a later click has replaced it. If A and then B are clicked, the
    // map holds B when the answer to A comes, so B stays. This must happen before `chosen` is read
    // below, or the failed choice would be found there.
    this.choosing.update((all) => new Map([...all].filter(([, one]) => one !== choice)));
    if (reply && !isRefused(reply.word)) {
      this.taskData.set(this.withChoice(task.UTS_Code, option.TaskOptionCode));
      return;
    }
    if (reply) this._base._alertService.error('NOTUPDATED');
    const shown = this.groups()
      .flatMap(({ tasks }) => tasks)
      .find((one) => one.task.UTS_Code === task.UTS_Code)?.chosen;
    // The browser has already ticked the clicked input by itself, so the inputs are set by hand to
    // the option that counts now.
    for (const one of field.querySelectorAll('input')) one.checked = one.value === shown;
    if (!reply) this.taskData.reload(); // the choice may be saved though no answer came
  }

  /**
   * Copies the groups with one option of one task selected and the others cleared. New objects are
   * made along the changed path, so the signals notice the change; other tasks are kept as they
   * are.
   */
  private withChoice(taskCode: string, optionCode: TaskOption['TaskOptionCode']) {
    return (this.known() ?? []).map((group) => ({
      ...group,
      lstTasks: (group.lstTasks ?? []).map((task) =>
        task.UTS_Code === taskCode
          ? {
              ...task,
              lstOpions: (task.lstOpions ?? []).map((option) => ({
                ...option,
                Selected: option.TaskOptionCode === optionCode ? 1 : 0,
              })),
            }
          : task,
      ),
    }));
  }

  /** The decoded text of a parameter; "" if no link of ours has made it. */
  private textIn(parameter: string): string {
    try {
      return this._base._encryptedStorage.decrypt(this.parameters.get(parameter) ?? '');
    } catch {
      return '';
    }
  }

  /**
   * Takes text keys for the result and the status and logs their translations. The action joins
   * the form's name and a translated ending, such as "Mooring a ship (form)".
   */
  private log(result: string, status: string): void {
    const module = this.say('OJTMODULE');
    this.page.log({
      module,
      section: module,
      action: this.formName + this.say('TASKFORMS'),
      message: module,
      result: this.say(result),
      status: this.say(status),
      isPlain: true,
    });
  }
}
