/*
 * Loads the template that the entry names, along with the lists, and shows its form only once all
 * of these are there. Details of a custom template are renamed to the members of a standard one,
 * so the form handles a single record type. The form also gets a function that asks for the
 * template again, which it needs to merge the changes of others when it saves. A failed request
 * shows a retry in place of the form.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { map, type Observable, tap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { NotThere } from '#core/refusal';
import type { MailTemplateRecord } from '#protocol/communication/templates';
import { FormHost } from '#ui/edit-form/form-host';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import type { TabLook } from '#ui/tabs/tabs';
import { MailTemplateService } from '../mail-template.service';
import { TemplateForm } from './template-form';
import type { TemplateEntry, TemplateKind } from './template-kind';
import { openTemplateLists } from './template-lists';
import { standardRecord } from './template-values';

/** Loads a template and all lists for its form, and then opens that. */
@Component({
  selector: 'app-template-desk',
  template: `
    @if (details.error() || lists.hasFailed()) {
      <app-load-failed [of]="details" (retry)="lists.retry()" />
    } @else if (isReady()) {
      <app-template-form
        [kind]="kind()"
        [kinds]="kinds()"
        [latest]="latest"
        [lists]="lists"
        [stored]="details.value()[0]"
        (switched)="switched.emit($event)"
      />
    } @else {
      <app-waiting titled lines="3" />
    }
  `,
  imports: [LoadFailed, TemplateForm, Waiting],
})
export class TemplateDesk {
  private readonly alerts = inject(AlertService);
  private readonly list = inject(FormHost);
  private readonly service = inject(MailTemplateService);
  private readonly page = this.list.page();

  readonly kind = input.required<TemplateKind>();
  readonly kinds = input.required<readonly (TabLook & { readonly key: TemplateKind })[]>();
  /** The template; undefined for a new one. */
  readonly entry = input<TemplateEntry>();
  readonly switched = output<TemplateKind>();

  protected readonly lists = openTemplateLists(this.page, this.service);
  protected readonly details = this.page.load<Partial<MailTemplateRecord>[]>(
    'operationAction',
    () =>
      this.loadTemplate()?.pipe(
        tap((found) => {
          // An empty reply means that the template is no longer there, so the form is left and an
          // alert says so. Otherwise isReady would stay false for good.
          if (found.length) return;
          this.list.leave();
          this.alerts.error('SOMETHING_WENT_WRONG');
        }),
      ),
    [],
  );
  /**
   * A new template waits for the lists alone. A stored one also waits for its row, as the form
   * takes its first values from that.
   */
  protected readonly isReady = computed(
    () => this.lists.isReady() && (!this.entry() || this.details.value().length > 0),
  );

  /** The template as it is now; undefined for a new one. */
  protected readonly latest = async (): Promise<Partial<MailTemplateRecord> | undefined> => {
    const request = this.loadTemplate();
    if (!request) return undefined;
    const [latest] = (await ask(request)) ?? [];
    // Undefined already stands for a new template, and a save would then send an INSERT. A missing
    // template must therefore throw.
    if (!latest) throw new NotThere('There is no such template');
    return latest;
  };

  private loadTemplate(): Observable<Partial<MailTemplateRecord>[]> | undefined {
    const entry = this.entry();
    if (!entry) return undefined;
    const { domainID } = this.page.visitor;
    const { code, identifier } = entry;
    // The kind picks the endpoint. Both get the same code and identifier, but only custom rows
    // need renaming.
    return this.kind() === 'STANDARDTEMPLATE'
      ? this.service.GetTemplateDetails(domainID, code, identifier)
      : this.service
          .GetCustomTemplateDetails(domainID, code, identifier)
          .pipe(map((found) => found.map(standardRecord)));
  }
}
