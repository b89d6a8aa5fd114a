import { openPage, type PageVisit } from '#core/open-page';

/** What a block that offers the user masters knows of its page. */
export function openMasters(): PageVisit {
  const entry = {
    module: 'Get Master With its Master Data',
    section: 'GlobalFilterForReport',
    action: 'Loading Masters',
    message: 'Get Success',
    result: 'Success',
    status: '',
    isPlain: true,
  };
  return openPage(entry, { menuRights: false });
}
