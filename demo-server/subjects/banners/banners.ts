/*
 * Serves a tenant's banners to the learners' home page and to the administrators' list, and
 * switches or deletes them in bulk. All of it works on the one array from bannersOf, which is
 * changed in place. A banner and each of its pictures have a switch of their own, and a learner
 * sees a picture only when both are on and the language fits.
 */
import { perTenant } from '#demo-server/memory';
import { type Banner, demoBanners } from '#demo-server/subjects/banners/demo-banners';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import { type BannerFlag, bannerModule, type BannerRow } from '#protocol/content/paths';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { languages } from '#protocol/languages';

const pages = [page('modifydeletebanner', 'Home page', 'Banners', { id: 700 })];

/**
 * The number shifts where the banners lead: for an external tenant banner 1 gets the third link
 * instead of the first.
 */
export const bannersOf = perTenant(({ kind }) => demoBanners(kind === 'external' ? 2 : 0));

/**
 * A languageID is a position in languages counted from 1, so 1 is taken off to find its key. An ID
 * outside the list gives an empty text. The path is that of the first picture.
 */
function bannerRow({ id, header, isActive, isDefault, pictures }: Banner): BannerRow {
  return {
    refBannerID: id,
    bannerHeader: header,
    bannerStatus: isActive ? 'Active' : 'Inactive',
    defaultStatus: isDefault ? 1 : 0,
    bannerFilePath: pictures[0]?.path ?? '',
    languages: pictures
      .map(({ languageID }) => Object.keys(languages)[languageID - 1] ?? '')
      .join(', '),
  };
}

function changeBanners({ tenant, query }: Call): string {
  const banners = bannersOf(tenant);
  const ids = (query.get('bannerID') ?? '').split(',').map(Number);
  const chosen = banners.filter(({ id }) => ids.includes(id));
  const others = banners.filter((banner) => !chosen.includes(banner));
  const flag = query.get('Flag') as BannerFlag;
  if (flag === 'DELETE') {
    if (chosen.some(({ isActive }) => isActive)) return 'You cannot Delete Activate banner.';
    // A banner can be off while one of its pictures is on, as banner 3 is at the start with its
    // Dutch picture. Both checks come before any change, so one such banner stops the whole
    // deletion.
    if (chosen.some(({ pictures }) => pictures.some(({ isActive }) => isActive))) {
      return 'You Cannot Delete Activated Child Banner.';
    }
    // Emptied and refilled in place, because other requests read this same array; a new array
    // would not reach them.
    banners.splice(0, banners.length, ...others);
    return 'Banner Deleted Successfully.';
  }
  const isActive = flag === 'ACTIVATE';
  // One banner must stay active. With 1 and 2 active, turning off 1 passes because 2 is among the
  // others, but turning off both at once is refused.
  if (!isActive && !others.some((banner) => banner.isActive)) {
    return 'Atleast One Banner Should Be Activate.';
  }
  for (const banner of chosen) {
    banner.isActive = isActive;
    // The pictures follow their banner, so activating banner 3 also turns on its English picture,
    // which was off.
    for (const picture of banner.pictures) picture.isActive = isActive;
  }
  return `Selected Banners ${isActive ? 'Activated' : 'Deactivated'} Successfully.`;
}

export const bannerList: Subject = {
  pages,
  users: {
    /** What learners see on their home page, in their language. */
    [`GET ${widgetsModuleKeys.bannerDetails}`]: ({ tenant, query }) =>
      bannersOf(tenant)
        .filter(({ isActive }) => isActive)
        .flatMap(({ id, header, link, pictures }) =>
          pictures
            .filter((one) => one.isActive && one.languageID === Number(query.get('language_id')))
            .map(({ path }): HomeBannerRow => ({
              bannerID: id,
              bannerHeader: header,
              bannerFilePath: path,
              ...link,
            })),
        ),
  },
  administrators: {
    [`GET ${bannerModule.bannerList}`]: onPages('view', pages, ({ tenant }) =>
      bannersOf(tenant).map(bannerRow),
    ),
    [`POST ${bannerModule.modifyBanner}`]: (call) => {
      const right = call.query.get('Flag') === 'DELETE' ? 'delete' : 'edit';
      return onPages(right, pages, (one) => [{ message: changeBanners(one) }])(call);
    },
  },
};
