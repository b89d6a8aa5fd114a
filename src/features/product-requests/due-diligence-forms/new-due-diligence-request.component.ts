/*
 * Runs the form for a new request from the first level to the message that it is filed. The
 * answers live in `values`, which the level form writes and the open points are computed from.
 * `steps` is shared by the form and the list of open points, so a link in the list moves the form.
 * On submission, a short record for the list and the full answers go to the request service, and
 * then `showMessage` swaps the form for the message.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Entered } from '#core/leaving';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import { LevelForm } from '../level-form/level-form';
import { LevelSteps } from '../level-form/level-steps';
import { answered, type LevelValues } from '../level-form/levels';
import { requesterText } from '../level-form/requester';
import { Filed } from './filed';
import { newRequestLevels, newRequestStages } from './new-request-levels';
import { OpenPointList } from './open-point-list';
import { openPoints } from './open-points';

/** The form for a new due-diligence request on a third party. */
@Component({
  selector: 'app-disclaimer-disclaimer',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'NEW_DILIGENCE_REQUEST' | translate }}</h1>
      </div>
    </div>
    @if (showMessage()) {
      <app-filed title="REQUEST_FILED" text="REQUEST_KEPT_HERE" />
    } @else {
      <app-level-form
        button="SUBMIT_FORM"
        [levels]="levels"
        [stages]="stages"
        [steps]="steps"
        [(values)]="values"
        (sent)="submitFormData()"
      >
        <ng-template #more>
          @if (steps.isLast()) {
            <app-open-point-list [levels]="levels" [points]="points()" [steps]="steps" />
          }
        </ng-template>
      </app-level-form>
    }
  `,
  imports: [Filed, LevelForm, OpenPointList, TranslatePipe],
})
export class NewDueDiligenceRequestComponent extends BaseComponent {
  private readonly requests = inject(DueDiligenceRequests);

  protected readonly page = openPage('InitiatorModule', {
    component: 'NewDueDiligenceRequestComponent',
  });
  protected readonly levels = newRequestLevels;
  protected readonly stages = newRequestStages;
  protected readonly steps = new LevelSteps({
    totalLevel: newRequestLevels.length,
    stopsAtProgress: true,
    startsSubmitted: false,
  });
  /**
   * Keys consist of the level's number and the field's name. The requester is filled in from the
   * visitor, so `page` has to be initialised above.
   */
  protected readonly values = signal<LevelValues>({
    'level1.dueDiligenceRequested': requesterText(this.page.visitor),
  });
  protected readonly points = computed(() => openPoints(newRequestLevels, this.values()));
  protected readonly showMessage = signal(false);
  private readonly form = viewChild(LevelForm);
  /**
   * Once the request is filed, this yields false instead of the answers. The form is looked up
   * with `?.` because it exists only while the message isn't shown.
   */
  protected readonly entered = new Entered(
    () => !this.showMessage() && [answered(this.values()), this.form()?.isHalf()],
  );

  constructor() {
    super();
    // Taken from the route, so that the trail leads back to the address that opened the form: the
    // segments "initiator" and "newdd" would give "/initiator/newdd".
    const address = `/${inject(ActivatedRoute).snapshot.url.join('/')}`;
    const { _breadCrumbService: trail } = this._base;
    const name = injectSay()('New Due Diligence Request');
    trail.add(name, address, 'Initiator', '/initiator', '');
  }

  protected submitFormData(): Promise<void> {
    return this.page.run('submitFormData', async () => {
      if (this.showMessage()) return;
      const values = this.values();
      // Open questions don't stop the submission, so a key may be missing or hold just spaces;
      // both become "". Three columns then show "-", but the country stays "", because the request
      // map leaves out empty countries and would count "-" as one.
      const entered = (key: string) => (values[key] ?? '').trim();
      await this.requests.submit(
        {
          thirdPartyName: entered('level2.fullLegalNameOfThe3rdParty') || '-',
          country: entered('level2.country'),
          mulItem: entered('level1.thirdPartyEnagemnetType') || '-',
          projectNO: entered('level3.projectTendeProposalReferenceNo') || '-',
        },
        values,
      );
      // Reached only when the request was stored. If `submit` throws, the form stays with its
      // answers for another try.
      this.steps.submitFormData();
      this.showMessage.set(true);
    });
  }
}
