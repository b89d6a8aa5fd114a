/*
 * Collects a new ticket, stores its file and then posts the ticket with the address of that file.
 * A screenshot from local storage can fill the file field; while it is there, the support mode is
 * 'Normal' and the text may be missing. The mode selects the departments and the request, and also
 * what follows a success: going to the home page or telling the parent.
 */
import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { applyWhen, form, FormField, submit } from '@angular/forms/signals';
import { NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { filter, map } from 'rxjs';
import { BaseHelper } from '#core/base.component';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { Entered } from '#core/leaving';
import { load } from '#core/load';
import { followTop, injectStays } from '#core/on-top';
import type { PageVisit } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { readVisitor } from '#core/visitor';
import { whenDone } from '#core/when-done';
import { TenantEdition } from '#data/edition';
import { listOf } from '#protocol/list-of';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FileField } from '#ui/file-field/file-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { needed } from '#ui/form-row/needed';
import { supportFrames } from '../support-frames';
import { SupportService } from '../support.service';
import { screenshotFile, screenshotKey } from './screenshot';
import { ticketLog } from './ticket-log';

/**
 * Both the first value of the form and the one it returns to after sending. The cast lets the file
 * be a File later, though it starts as text.
 */
const empty = { DepartmentID: '', Subject: '', description: '', file: '' as File | string };

const place = (operation: string) => ['supportmodule', 'support.component', operation] as const;

/** The form for a new ticket. */
@Component({
  selector: 'app-ticket-form',
  templateUrl: './ticket-form.html',
  styleUrl: './ticket-form.css',
  imports: [ChoiceField, FileField, FormField, FormRow, Lock, NzButtonModule, TranslatePipe],
})
export class TicketForm {
  private readonly base = inject(BaseHelper);
  private readonly domainID = readVisitor(this.base._appSessionObject).domainID;
  private readonly fileStore = inject(FileStore);
  private readonly isOnTop = followTop();
  private readonly service = inject(SupportService);
  private readonly userSession = inject(UserSession);

  readonly page = input.required<PageVisit>();
  readonly cancelled = output();
  /** Called when a ticket may have arrived though no answer came. */
  readonly unsure = output();
  /** Called when a ticket has arrived and the page stays open. */
  readonly sent = output();

  protected readonly frame = inject(TenantEdition).of(supportFrames);
  private readonly ticket = signal(empty);
  /** The screenshot in the file field. */
  protected readonly screenshot = signal<File | undefined>(undefined);
  /**
   * A screenshot overrides the tenant's setting, which applies again as soon as the picture is
   * gone.
   */
  protected readonly supportMode = computed(() =>
    this.screenshot()
      ? 'Normal'
      : this.base._appSessionObject.readSettings('rbtSupportModule').rbtSupportModule,
  );
  protected readonly departments = load<readonly Choice[]>(
    place('departmentDropdownBind()'),
    () =>
      this.service
        .getDepartment(this.domainID, this.supportMode())
        .pipe(
          map((reply) =>
            listOf(reply).map((row) => ({ id: row.Department_ID, text: row.Department_Name })),
          ),
        ),
    [],
  );
  protected readonly form = form(
    this.ticket,
    (ticket) =>
      applyWhen(
        ticket,
        () => !this.screenshot(), // with one, the ticket needs no text
        ({ description, Subject }) => {
          // These two rules come and go with the condition above. A department is not demanded
          // here; save() sends 0 without one.
          needed(Subject, 'TICKET_SUBJECT_MISSING');
          needed(description, 'TICKET_DESCRIPTION_MISSING');
        },
      ),
    { submission: { action: () => this.send() } },
  );

  private readonly entered = new Entered(() => this.ticket(), injectStays());
  /** The address of the last screenshot that the field has taken over. */
  private taken = '';

  constructor() {
    // Notices that the field no longer holds the screenshot, because the user removed or replaced
    // it or the form was reset after sending. The stored picture goes too, or the next navigation
    // would bring it back.
    effect(() => {
      const picture = this.screenshot();
      if (!picture || this.ticket().file === picture) return;
      localStorage.removeItem(screenshotKey);
      // Forgotten so that the same picture can be taken over again if it is stored once more.
      this.taken = '';
      this.show(undefined);
    });
    // Picks up a picture that was stored before this form existed; the subscription below covers
    // later ones.
    this.takeScreenshot();
    // The header may take a screenshot of this page, too, and then opens the page again.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd || event instanceof NavigationSkipped),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.takeScreenshot());
  }

  /**
   * Loads the departments only; what the user has entered stays.
   */
  start(): void {
    this.departments.reload();
  }

  protected async submit(): Promise<void> {
    // Angular's submit() runs the form's action, which is send(), only if the fields are valid.
    if (!(await this.entered.send(() => submit(this.form)))) showFirstFault(this.form);
  }

  /**
   * Puts a screenshot into the file field. That may change the departments on offer, and clears the
   * choice.
   */
  private show(picture: File | undefined): void {
    // The mode is compared before and after because the picture may not change it. Where the
    // setting is 'Normal' anyway, the chosen department stays.
    const before = this.supportMode();
    this.screenshot.set(picture);
    if (this.supportMode() === before) return;
    this.ticket.update((ticket) => ({ ...ticket, DepartmentID: '' }));
  }

  private takeScreenshot(): void {
    const address = this.frame.takesScreenshot ? localStorage.getItem(screenshotKey) : '';
    // The picture remains in storage while it is in the field, and this method runs after each
    // navigation. Without the comparison it would replace the user's file with the same picture
    // again and again.
    if (!address || address === this.taken) return;
    this.taken = address;
    const picture = screenshotFile(address);
    if (picture) {
      // File and screenshot are set in the same turn to the same object, so the effect finds them
      // equal and leaves the storage alone.
      this.ticket.update((ticket) => ({ ...ticket, file: picture }));
      this.show(picture);
    } else {
      // Removed because "taken" lasts only as long as this form; the next one would report the
      // same picture again.
      localStorage.removeItem(screenshotKey);
      this.base._alertService.error('SCREENSHOT_UNREADABLE');
    }
  }

  private async send(): Promise<void> {
    const { file } = this.ticket();
    const { attachment } = this.frame;
    // A screenshot goes up under another form field, while the rest of the edition's rule still
    // holds.
    const rule: FileRule = this.screenshot()
      ? { ...attachment, formField: 'canvasImage' }
      : attachment;
    // Without a file the path is '', which counts as stored, so the ticket goes out without an
    // attachment.
    const stored = file
      ? await this.page().run(place('submit()'), () => this.fileStore.store(file, rule))
      : { path: '' };
    if (stored?.refusal) await this.base._modalService.error(stored.refusal);
    // No path means that the file was not stored. The ticket is held back then, and what was
    // entered stays in the form.
    if (stored?.path === undefined) return;
    // Read before the request, as the connection may change during it. After a failure that began
    // online the ticket may still have arrived, so the parent is told; one that began offline
    // raises no such doubt.
    const wasOnline = navigator.onLine;
    // Since save() returns nothing, true marks the success and sets it apart from an empty result
    // of run().
    const send = async () => {
      await this.save(stored.path);
      return true;
    };
    const isSent = await this.page().run(place('SavData()'), send, { adding: this });
    if (!isSent && wasOnline) this.unsure.emit();
  }

  private async save(FileURL: string): Promise<void> {
    this.page().log(ticketLog('TICKETSUBMITE'));
    // Kept in a constant because the reset below drops the screenshot, and the mode may change
    // with it.
    const isNormal = this.supportMode() === 'Normal';
    const { DepartmentID, Subject, description } = this.ticket();
    // No chosen department goes out as 0: '' || 0 gives 0, while an id such as '12' stays as it
    // is.
    const ticket = {
      FileURL,
      Subject,
      description,
      DepartmentID: DepartmentID || 0,
      DomainID: this.domainID,
    };
    await whenDone(
      isNormal
        ? this.service.postTicketMiniSupport(ticket)
        : this.service.postTicketFullSupport(ticket),
    );
    this.base._alertService.success('TICKETRAISEDSUCCESS', true);
    // Comes after the wait for the reply, so a request that throws leaves the entries in place for
    // another try.
    this.form().reset(empty);
    window.scrollTo({ top: 0 });
    // Outside the mode 'Normal' the page stays open, and the parent learns that a ticket was
    // added.
    if (!isNormal) {
      this.sent.emit();
      return;
    }
    // Waits 1300 milliseconds, or 1500 in b2c, before it looks for the home page. The check for
    // the top page comes after the wait, since the user can move on during it.
    this.page().after(this.frame.leavesAfter, () => {
      if (!this.isOnTop()) return; // the user has opened a ticket meanwhile
      void this.userSession.homePath().then((home) => this.base._navigation.navigate(home));
    });
  }
}
