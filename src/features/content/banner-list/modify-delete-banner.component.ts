/*
 * Shows the banners of the visitor's domain and lets an administrator activate, deactivate or
 * delete the ticked ones. The class mostly describes the page to ListPage: columns, actions and
 * the meaning of replies. For an action, refusal gets the ticked banners and can stop it with a
 * reason; send passes their ids to the service, and bannerReplies interprets the answer. Links to
 * the editor carry an id made by addressId.
 */
import { Component, inject, signal, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { BannerFlag, BannerRow } from '#protocol/content/paths';
import { isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { DocumentDialog } from '#ui/document-dialog/document-dialog';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { bannerReplies } from './banner-replies';
import { ModifyDeleteBannerService } from './modify-delete-banner.service';

/** The list of banners. */
@Component({
  selector: 'app-admin-modifydeletebanner',
  templateUrl: './modify-delete-banner.component.html',
  imports: [DocumentDialog, ListPage, TranslatePipe],
})
export class ModifyDeleteBannerComponent extends BaseComponent {
  private readonly bannerService = inject(ModifyDeleteBannerService);
  private readonly say = injectSay();
  /**
   * The signal itself goes into the columns below, since the template can't be found until the
   * view exists.
   */
  private readonly picture = viewChild<TemplateRef<unknown>>('picture');

  /**
   * Must stay above banners, whose initializer uses it.
   */
  protected readonly page = openPage('modifydeletebanner', {
    component: 'modifydeletebanner.component',
  });
  protected readonly banners = this.page.load(
    'getBannerList',
    () => this.bannerService.getBannerList(this.page.visitor.domainID),
    [],
  );
  /**
   * A new banner has the id 0, which is put into the address in the same way as a stored one's.
   */
  protected readonly newBanner = this.editor(0);
  protected readonly columns: readonly GridColumn<BannerRow>[] = [
    {
      field: 'bannerHeader',
      title: 'BANNER_NAME',
      opens: ({ refBannerID }) => this.editor(refBannerID),
    },
    { field: 'languages', title: 'BANNER_LANGUAGES' },
    { field: 'defaultStatus', title: 'BANNER_DEFAULT', isSpare: true, text: isForAll },
    { field: 'bannerFilePath', title: 'BANNER_PICTURE', template: this.picture },
    { field: 'bannerStatus', title: 'STATUS' },
  ];
  protected readonly actions: ListActions<BannerRow, BannerFlag> = {
    name: 'setActiveDeleteBanner',
    inTickOrder: true,
    offered: [
      { flag: 'ACTIVATE' },
      { flag: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_BANNERS' },
    ],
    refusal: ({ length }) => this.refusal(length),
    send: (banners, flag) => {
      // The service joins the ids with commas, so banners 4 and 9 go out as "4,9".
      const ids = banners.map(({ refBannerID }) => refBannerID);
      return this.bannerService.modifyStatusDeleteBanner(ids, this.page.visitor.domainID, flag);
    },
    replies: bannerReplies,
  };
  /** The banner whose picture shows in the dialog. */
  protected readonly shown = signal<BannerRow | undefined>(undefined);

  /**
   * The reason why so many banners can't be changed at once: not more than may be active. Without
   * that setting, none can.
   */
  private refusal(count: number): string | undefined {
    const { txtNumberOfActiveBanner: limit } =
      this._base._appSessionObject.readSettings('txtNumberOfActiveBanner');
    // With a limit of "3", three banners pass and four are refused. For "" or "none" parseInt
    // gives NaN, and no comparison with NaN is true, so any count is refused.
    if (count <= parseInt(limit)) return undefined;
    return `${this.say('YOUCANNOTACTIVATE')} ${limit} ${this.say('BANNER')}`;
  }

  private editor(id: number): readonly string[] {
    return ['addmodifybanner', this._base._encryptedStorage.addressId(id)];
  }

  /**
   * A row without a picture has no path, and the default keeps undefined from tenantFile.
   */
  protected address({ bannerFilePath = '' }: BannerRow): string {
    return tenantFile(this.page.visitor.domainUrl, bannerFilePath);
  }
}

function isForAll({ defaultStatus }: BannerRow): string {
  return isOn(defaultStatus) ? 'Yes' : 'No';
}
