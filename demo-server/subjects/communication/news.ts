/*
 * Keeps a list of announcements for each tenant and answers administrators who search, read, add,
 * change or switch them. Reading filters the array that newsOf gives. Writing changes that same
 * array in place, so the next search sees the result. Each request names the right it needs, view
 * or edit, in its onPages call.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import type {
  NewsAnnouncementRecord,
  NewsManageRequest,
  NewsRow,
} from '#protocol/communication/news';
import { NewsAnnouncement } from '#protocol/content/paths';

const pages = [
  page('newsandannouncementlist', 'Communication', 'News', { files: 'NEWSANDANNOUNCEMENT' }),
  page('newsandannouncement', 'Communication', 'Add news'),
];

/**
 * The remainders vary the rows predictably. For i = 5 this gives NewID 6, header "Road closed",
 * date 2026-06-06, flag 1 and status "Deactive". Month and day stay within 1 to 9, so the fixed
 * leading zero is right.
 */
export const newsOf = perTenant((): NewsRow[] =>
  Array.from({ length: 60 }, (_, i) => ({
    NewID: i + 1,
    News_Header: ['New cranes', 'Canteen & bar', 'Road closed'][i % 3] ?? '',
    News_Headline: `Number ${i + 1}`,
    News_Date: `2026-0${1 + (i % 9)}-0${1 + (i % 9)}T00:00:00`,
    flag: i % 2,
    Status: i % 5 ? 'Active' : 'Deactive',
  })),
);

export const news: Subject = {
  pages,
  administrators: {
    [`GET ${NewsAnnouncement.getSearchNewsDetails}`]: onPages(
      'view',
      pages,
      ({ query, tenant }) => {
        // The value "2" lets both kinds of flag through. Without a Flag the value is null, which
        // equals no row's text, so nothing is found.
        const flag = query.get('Flag');
        const header = (query.get('HeaderName') ?? '').toLowerCase();
        return newsOf(tenant).filter(
          (row) =>
            (flag === '2' || String(row.flag) === flag) &&
            row.News_Header?.toLowerCase().includes(header),
        );
      },
    ),
    [`GET ${NewsAnnouncement.getNewsDetailsById}`]: onPages('view', pages, ({ query, tenant }) =>
      newsOf(tenant).filter(({ NewID }) => NewID === Number(query.get('Ref_News_ID'))),
    ),
    [`POST ${NewsAnnouncement.AddModifyNews}`]: onPages('edit', pages, ({ body, tenant }) => {
      const sent = body as NewsAnnouncementRecord;
      const rows = newsOf(tenant);
      const at = rows.findIndex(({ NewID }) => NewID === sent.NewID);
      // NewID and Status stand after the spread, so they win over what was sent. With 60 rows the
      // next number is 61; rows are not removed here, so it is free.
      if (at < 0) rows.push({ ...sent, NewID: rows.length + 1, Status: 'Active' });
      else rows[at] = { ...rows[at], ...sent }; // without a new picture the stored one stays
      return [{ message: `News/Announcement ${at < 0 ? 'Added' : 'Updated'} Successfully.` }];
    }),
    [`POST ${NewsAnnouncement.manageNewsDetails}`]: onPages('edit', pages, ({ body, tenant }) => {
      const { Action, NewsID } = body as NewsManageRequest;
      const ids = NewsID.split(',').map(Number);
      const isOn = Action === 'ACTIVATE';
      const rows = newsOf(tenant);
      // Checks the ids before the first change, so one unknown id leaves the statuses as they
      // were.
      if (!ids.every((id) => rows.some(({ NewID: own }) => own === id))) {
        return [{ message: 'Some of the news are gone.' }];
      }
      for (const [i, row] of rows.entries()) {
        if (ids.includes(row.NewID)) rows[i] = { ...row, Status: isOn ? 'Active' : 'Deactive' };
      }
      const word = isOn ? 'Activated' : 'Deactivated';
      return [{ message: `News/Announcements ${word} Successfully.` }];
    }),
  },
};
