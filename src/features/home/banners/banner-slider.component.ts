import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { MultiTenancy } from '#core/multi-tenancy';
import { openExternal } from '#core/open-external';
import { LearningLink } from '#data/learning-link';
import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { enAppSession } from '#protocol/session-keys';
import { Slider } from '#ui/slider/slider';
import { isEmbedded } from '../index/embedded';
import { BannerSliderService } from './banner-slider.service';

const pageless: readonly string[] = ['/Forum', '/IMS'];

/** News in pictures, in the learner's language. Without any, there is no box. */
@Component({
  selector: 'app-widgets-slider-component',
  templateUrl: './banner-slider.component.html',
  styleUrl: './banner-slider.component.css',
  imports: [Slider],
})
export class BannerSliderComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly learningLink = inject(LearningLink);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly service = inject(BannerSliderService);

  private readonly session = this._base._appSessionObject;
  private readonly domainUrl = this.session.text(enAppSession.domainUrl);
  /** Milliseconds. */
  protected readonly delay =
    (!isEmbedded() &&
      Number(
        this.session.readSettings('txtBannerRotationTimeInterval').txtBannerRotationTimeInterval,
      )) ||
    2000;

  protected readonly banners = load<readonly HomeBannerRow[]>(
    'unlogged',
    async () => {
      // Whoever was signed in by a link has seen no page that asks for the languages.
      await this.multiTenancy.getGetLanguageMaster();
      const language = this.language();
      const domainID = this.session.text(enAppSession.domainID);
      const rows = language && (await firstValueFrom(this.service.getSlider(domainID, language)));
      return rows || [];
    },
    [],
  );

  /** "/Forum" and "/IMS" have no page. */
  protected leads({ documentPath, moduleUrl, redirectionURL }: HomeBannerRow): boolean {
    return Boolean(documentPath || redirectionURL || (moduleUrl && !pageless.includes(moduleUrl)));
  }

  protected open({ documentPath, moduleUrl, redirectionURL }: HomeBannerRow): void {
    if (documentPath) openExternal(this.device, this.below(documentPath));
    else if (redirectionURL) openExternal(this.device, redirectionURL);
    else if (moduleUrl) this.redirectModuleWiseURL(moduleUrl);
  }

  /** "/elearn/12/345" leads to course 345 of topic 12. */
  private redirectModuleWiseURL(link: string): void {
    if (link === 'Not Assigned') {
      void this._base._modalService.success('BANNER_WITHOUT_TARGET');
      return;
    }
    if (pageless.includes(link)) return;
    const [, module = '', first = '', second] = link.split('/');
    if (second === undefined) void this._base._navigation.navigate([link]);
    else if (module === 'elearn') void this.learningLink.openCourse(second, first);
    else if (module === 'assess') void this.learningLink.openAssessment(second, first);
    else if (module === 'classroomtraining') void this.learningLink.openAgenda(second, 'USER');
    else if (module === 'library') void this.learningLink.openLibrary();
  }

  /** A file of the tenant. */
  protected below(path: string): string {
    return this.domainUrl + path.replace('..//', '/').replace(/^\/?/, '/');
  }

  private language(): number | undefined {
    const code = this.session.text(enAppSession.defaultLanguage) || 'en'; // a link's sign-in forgets it
    const languages = this.session.list(enAppSession.languageMaster);
    return languages.find(({ Language_Code }) => Language_Code === code)?.Ref_Language_ID;
  }
}
