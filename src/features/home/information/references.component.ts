/*
 * Shows a tenant's references under their topics. One request brings topics and references as two
 * flat lists, which `topics` joins into groups for the template. A click on a reference goes
 * through redirectUrl, which steps in on phones and leaves browsers to follow the link.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { outsideAddress, withScheme } from '#core/open-external';
import { injectSay } from '#core/say';
import type { ReferencesReply } from '#protocol/home/topic-entries';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { ReferenceService } from './reference.service';

/** The page with the tenant's references by topic. */
@Component({
  selector: 'app-references-index',
  templateUrl: './references.component.html',
  imports: [EmptyState, TranslatePipe, Waiting],
})
export class ReferencesComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly referenceService = inject(ReferenceService);

  protected readonly page = openPage({
    module: 'REFERENCE',
    section: 'REFERENCE',
    action: 'REFERENCECLICKED',
    message: 'USERCLICKEDONREFERENCE',
  });
  protected readonly loaded = load<ReferencesReply>(
    ['reference', 'index', 'getReferenceData'],
    () => this.referenceService.getReferenceData(this.page.visitor.domainID),
    {},
  );
  protected readonly topics = computed(() => {
    // The fallback value is {}, so both lists need a default here.
    const { ReferenceList = [], TopicList = [] } = this.loaded.value();
    // IDs are compared as numbers, so '7' matches 7. A topic without references stays with empty
    // QAs; a reference whose topic is not listed does not show.
    return TopicList.map((topic) => ({
      ...topic,
      QAs: ReferenceList.filter(({ Topic_ID }) => Number(Topic_ID) === Number(topic.Topic_ID)).map(
        ({ Title, URL = '' }) => ({ title: Title, address: outsideAddress(withScheme(URL)) }),
      ),
    }));
  });

  constructor() {
    super();
    const say = injectSay();
    const icon = 'breadCrumb_references';
    this._base._breadCrumbService.add(
      say('references'),
      '/references',
      say('References'),
      'references',
      icon,
      true,
      true,
    );
  }

  /** Phones open a reference over the app. */
  protected redirectUrl(click: Event, address: string): void {
    if (!this.device.isPhone) return;
    // Without this the link would also be followed inside the app and replace the page.
    click.preventDefault();
    this.device.openWindow(address, () => undefined);
  }
}
