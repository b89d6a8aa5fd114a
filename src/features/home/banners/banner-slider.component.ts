/*
 * Loads the banners for the learner's language and gives each one its targets: an outside address
 * from a file or redirection, and a place within the app from its module link. The loader waits
 * for the tenant's languages first, because language() finds the number for the request in the
 * session's list of them. The banners change every 2000 milliseconds if the app is embedded or the
 * setting is missing, zero or no number.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { MultiTenancy } from '#core/multi-tenancy';
import { LearningLink, type LearningPlace } from '#data/learning-link';
import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { enAppSession } from '#protocol/session-keys';
import { OutsideLink } from '#ui/outside-link';
import { PageLink } from '#ui/page-link';
import { Slider } from '../slider/slider';
import { isEmbedded } from '../index/embedded';
import { BannerSliderService } from './banner-slider.service';

/** Links to modules that have no page. */
const pageless: readonly string[] = ['/Forum', '/IMS', 'Not Assigned'];
/**
 * The place of a link without a page: it has no address, and opening it reports false.
 */
const nowhere: LearningPlace = { address: '', open: () => Promise.resolve(false) };

/** The box with the tenant's banners in the learner's language. Without any, it doesn't show. */
@Component({
  selector: 'app-widgets-slider-component',
  templateUrl: './banner-slider.component.html',
  styleUrl: './banner-slider.component.css',
  imports: [NgTemplateOutlet, OutsideLink, PageLink, Slider],
})
export class BannerSliderComponent extends BaseComponent {
  private readonly learningLink = inject(LearningLink);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly service = inject(BannerSliderService);

  /**
   * Fields are set in order, so this one must stand above domainUrl and delay, which read from it.
   */
  private readonly session = this._base._appSessionObject;
  private readonly domainUrl = this.session.text(enAppSession.domainUrl);
  /** Milliseconds until the next banner. */
  protected readonly delay =
    (!isEmbedded() &&
      Number(
        this.session.readSettings('txtBannerRotationTimeInterval').txtBannerRotationTimeInterval,
      )) ||
    2000;

  protected readonly banners = load<readonly HomeBannerRow[]>(
    ['Widget', 'Slider', 'getSlider'],
    async () => {
      // Users who were signed in by a link may not have the tenant's languages yet.
      await this.multiTenancy.getGetLanguageMaster();
      const language = this.language();
      const domainID = this.session.text(enAppSession.domainID);
      // If the language isn't known, no request is made and the list stays empty.
      const rows = language && (await firstValueFrom(this.service.getSlider(domainID, language)));
      return rows || [];
    },
    [],
  );

  protected readonly shown = computed(() =>
    this.banners.value().map((banner) => {
      const { documentPath, moduleUrl = '', redirectionURL = '' } = banner;
      // A file of the tenant goes before a redirection when a banner has both.
      const outside = documentPath ? this.below(documentPath) : redirectionURL;
      return { ...banner, outside, place: this.placeOf(moduleUrl) };
    }),
  );

  protected tellMissing(): void {
    void this._base._modalService.success('BANNER_WITHOUT_TARGET');
  }

  /** The page of a module link. "/elearn/12/345" leads to course 345 in topic 12. */
  private placeOf(link: string): LearningPlace {
    // The link begins with a slash, so the first part is empty and skipped: "/elearn/12/345" gives
    // "elearn", "12" and "345".
    const [, module = '', first = '', second] = link.split('/');
    // This has to come before the test for short links, or "/Forum" would be opened as a page.
    if (!link || pageless.includes(link)) return nowhere;
    // Without a third part, as in "/elearn/12", the whole link is taken as the address of a page.
    if (second === undefined) return this.learningLink.page(link);
    // The item comes last in the link but first in the call: 345, then its topic 12.
    if (module === 'elearn') return this.learningLink.course(second, first);
    if (module === 'assess') return this.learningLink.assessment(second, first);
    if (module === 'classroomtraining') return this.learningLink.agenda(second, 'USER');
    // The library opens at its start whatever follows in the link; other modules lead nowhere.
    return module === 'library' ? this.learningLink.page('library') : nowhere;
  }

  /** The address of a tenant's file. */
  protected below(path: string): string {
    // The second replacement makes sure of one slash after the domain: "..//a/b.png" and "a/b.png"
    // both become "/a/b.png".
    return this.domainUrl + path.replace('..//', '/').replace(/^\/?/, '/');
  }

  private language(): number | undefined {
    // A sign-in by a link sets no language.
    const code = this.session.text(enAppSession.defaultLanguage) || 'en';
    const languages = this.session.list(enAppSession.languageMaster);
    return languages.find(({ Language_Code }) => Language_Code === code)?.Ref_Language_ID;
  }
}
