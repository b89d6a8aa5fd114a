/*
 * Serves the banners of a tenant to learners' home page and lets administrators list, add, change
 * and delete them. Readers and writers share the one array that bannersOf gives for a tenant, and
 * it is changed in place. Learners get an active banner if it is a default one or is mapped to
 * their audience, and of its pictures only the active ones in their language. Saving and
 * deactivating both look at the other banners first, so that one always stays active. Rules that
 * are broken are answered with a message, not with a refusal.
 */
import { perTenant } from '#demo-server/memory';
import { isMapped } from '#demo-server/subjects/audiences/mapping';
import {
  type Banner,
  bannerLanguages,
  demoBanners,
  linkOf,
} from '#demo-server/subjects/content/demo-banners';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type { BannerRecord, BannerSaved, StoredBanner } from '#protocol/content/banners';
import { type BannerFlag, bannerModule, type BannerRow } from '#protocol/content/paths';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { languages } from '#protocol/languages';

const pages = [
  page('modifydeletebanner', 'Home page', 'Banners', { id: 700 }),
  page('addmodifybanner', 'Home page', 'New banner', { files: 'Banner' }),
];

/**
 * The first argument shifts which link each banner gets, and the second says how many are active
 * at first: four for b2c, otherwise the default of two.
 */
export const bannersOf = perTenant(({ kind }) =>
  // In the portal, the banners show each kind of link.
  kind === 'b2c' ? demoBanners(0, 4) : demoBanners(kind === 'external' ? 2 : 0),
);

/**
 * Language ids count from 1 through the keys of `languages`, hence the index less one. Pictures
 * without a path don't count as a language of the banner.
 */
function bannerRow({ id, header, isActive, isDefault, pictures }: Banner): BannerRow {
  return {
    refBannerID: id,
    bannerHeader: header,
    bannerStatus: isActive ? 'Active' : 'Inactive',
    defaultStatus: isDefault ? 1 : 0,
    bannerFilePath: pictures[0]?.path ?? '',
    languages: pictures
      .filter(({ path }) => path)
      .map(({ languageID }) => Object.keys(languages)[languageID - 1] ?? '')
      .join(', '),
  };
}

function changeBanners({ tenant, query }: Call): string {
  const banners = bannersOf(tenant);
  // "3,5" becomes 3 and 5. Ids that no banner has are ignored.
  const ids = (query.get('bannerID') ?? '').split(',').map(Number);
  const chosen = banners.filter(({ id }) => ids.includes(id));
  const others = banners.filter((banner) => !chosen.includes(banner));
  const flag = query.get('Flag') as BannerFlag;
  if (flag === 'DELETE') {
    if (chosen.some(({ isActive }) => isActive)) return 'You cannot Delete Activate banner.';
    // A banner can be inactive while one of its pictures is active. With the default demo data
    // that holds for banner 3, whose second picture is active, so deleting it ends here.
    if (chosen.some(({ pictures }) => pictures.some(({ isActive }) => isActive))) {
      return 'You Cannot Delete Activated Child Banner.';
    }
    // Refills the same array, because it is the stored one. A new array in the variable would
    // leave the tenant's banners untouched.
    banners.splice(0, banners.length, ...others);
    return 'Banner Deleted Successfully.';
  }
  const isActive = flag === 'ACTIVATE';
  // Only banners outside the selection count. While just 1 and 2 are active, either can be
  // switched off, but not both in one call.
  if (!isActive && !others.some((banner) => banner.isActive)) {
    return 'Atleast One Banner Should Be Activate.';
  }
  // The pictures follow their banner, so activating it also switches on pictures that were off one
  // by one.
  for (const banner of chosen) {
    banner.isActive = isActive;
    for (const picture of banner.pictures) picture.isActive = isActive;
  }
  return `Selected Banners ${isActive ? 'Activated' : 'Deactivated'} Successfully.`;
}

/**
 * Whether somebody sees a banner: default ones are for everybody, others only for their audiences.
 */
function isFor(tenant: Tenant, account: Account | undefined, { id, isDefault }: Banner): boolean {
  return isDefault || (account !== undefined && isMapped(tenant, account, objectOf(id)));
}

/** The module's code and the object's, by which audiences are mapped to banners. */
const moduleCode = 'm-banner';
/**
 * Gives "m-banner/b7" for banner 7. The answer of save carries the same two parts separately, so
 * both have to keep this form.
 */
const objectOf = (id: number) => `${moduleCode}/b${id}`;

/**
 * Gives one row for each picture, with the banner's own values repeated in each. An unknown id
 * gives an empty list. A path gets two dots in front, as in "../assets/demo/crane.svg", while an
 * empty path stays empty.
 */
function storedRows({ tenant, segment }: Call): StoredBanner[] {
  const banner = bannersOf(tenant).find(({ id }) => id === Number(segment));
  const { kind, module = 0, item = 0, topic = 0, address, document } = banner?.link ?? {};
  return (banner?.pictures ?? []).map(({ id, path, isActive }) => ({
    bannerHeader: banner?.header ?? '',
    bannerDescription: banner?.description ?? '',
    bannerType: module,
    bannerDocFile: document ?? '',
    bannerText: address ?? '',
    bannerID: id,
    typeOfBanner: 'Banner',
    frequency: 0,
    moduleTopic_ID: topic,
    defaultBannerStatus: Number(banner?.isDefault),
    switchLink_ID: kind ?? '0',
    moduleData_ID: item,
    bannerFiles: [
      { bannerStatus: isActive ? 'True' : 'False', bannerFilePath: path && `..${path}` },
    ],
  }));
}

function save({ tenant, body }: Call): BannerSaved[] {
  const record = body as BannerRecord;
  const banners = bannersOf(tenant);
  const stored = banners.find(({ id }) => id === record.bannerID);
  // For a new banner nothing is stored yet, so this holds all banners. For a change it leaves out
  // the banner itself, which may therefore keep its own name.
  const others = banners.filter((banner) => banner !== stored);
  const header = record.bannerHeader.trim();
  if (others.some((one) => one.header.toLowerCase() === header.toLowerCase()))
    return [{ Response: 'Banner Name Already Exists.' }];
  // One active picture makes the whole banner active.
  const isActive = record.bannerFiles.some(({ bannerStatus }) => bannerStatus === 'ACTIVE');
  if (!isActive && !others.some((one) => one.isActive))
    return [{ Response: 'Atleast one banner should be Active' }];
  // The highest picture id in use, from which new ones count on. The 0 keeps the result from being
  // -Infinity when there are no banners. With the untouched demo data it is 112, so the next new
  // picture gets 113.
  let last = Math.max(0, ...banners.flatMap(({ pictures }) => pictures.map(({ id }) => id)));
  // A picture sent with the id 0 is new and takes the next number; others keep theirs. The list
  // replaces the old one, so a picture that isn't sent is gone.
  const pictures = record.bannerFiles.map((file) => ({
    id: file.bannerID || ++last,
    languageID: file.languageID,
    path: file.bannerFilePath,
    isActive: file.bannerStatus === 'ACTIVE',
  }));
  // The id can be set only here, as it is fixed afterwards. It is that of the first picture, or
  // the next free number if there are no pictures.
  const banner: Banner = stored ?? {
    id: pictures[0]?.id ?? ++last,
    header,
    description: '',
    isDefault: false,
    link: { kind: '0' },
    isActive,
    pictures,
  };
  // Writes into the stored object, so a changed banner keeps its id and its place in the list. A
  // new one gets its description, link and default mark here too.
  Object.assign(banner, {
    header,
    description: record.bannerDescription,
    isDefault: record.defaultBannerStatus === 1,
    isActive,
    pictures,
    link: {
      kind: record.switchLink_ID,
      module: record.bannerType,
      item: record.moduleData_ID,
      topic: record.moduleTopic_ID,
      address: record.bannerText,
      document: record.bannerDocFile,
    },
  });
  if (!stored) banners.push(banner);
  // The id follows the message after a bar, as in "Banner Added Successfully.|113".
  const Response = `Banner ${stored ? 'Modified' : 'Added'} Successfully.|${banner.id}`;
  return [{ Response, ModuleCode: moduleCode, AMObjectCode: `b${banner.id}` }];
}

export const bannerList: Subject = {
  pages,
  users: {
    /** The banners on learners' home page, in their language. */
    [`GET ${widgetsModuleKeys.bannerDetails}`]: ({ account, tenant, query }) =>
      bannersOf(tenant)
        .filter((banner) => banner.isActive && isFor(tenant, account, banner))
        .flatMap((banner) =>
          banner.pictures
            .filter((one) => one.isActive && one.languageID === Number(query.get('language_id')))
            .map(({ id, path }): HomeBannerRow => ({
              bannerID: id,
              bannerHeader: banner.header,
              bannerFilePath: path,
              ...linkOf(banner),
            })),
        ),
  },
  administrators: {
    [`GET ${bannerModule.bannerList}`]: onPages('view', pages, ({ tenant }) =>
      bannersOf(tenant).map(bannerRow),
    ),
    [`GET ${bannerModule.getBannerLanguageList}`]: onPages('view', pages, () => bannerLanguages),
    [`GET ${bannerModule.getBannerModuleList}`]: onPages('view', pages, () =>
      ['LMS', 'AMS', 'TMS', 'KMS', 'IMS', 'Forum'].map((Name, i) => ({ ID: i + 1, Name })),
    ),
    [`GET ${bannerModule.getTMSBatchID}`]: onPages('view', pages, ({ tenant }) =>
      batchesOf(tenant).map(({ id, name }) => ({ ID: id, Name: name, Ref_Topic_ID: id })),
    ),
    [`GET ${bannerModule.modifyBannerListData}`]: onPages('view', pages, storedRows),
    [`POST ${bannerModule.bannerAddModify}`]: onPages('edit', pages, save),
    // The right depends on the flag of the call, so the check is made anew for each call instead
    // of once for the route.
    [`POST ${bannerModule.modifyBanner}`]: (call) => {
      const right = call.query.get('Flag') === 'DELETE' ? 'delete' : 'edit';
      return onPages(right, pages, (one) => [{ message: changeBanners(one) }])(call);
    },
  },
};
