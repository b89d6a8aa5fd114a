import type { PageVisit } from '#core/open-page';

/** The event log knows these pages by words about classrooms, and reports count on them. */
export function logOpening(page: PageVisit): void {
  page.after(1000, () =>
    page.log({
      module: 'TMSASSIGN',
      section: 'TMSASSIGN',
      action: 'CLASSROOMLISTCLICKED',
      message: 'CLASSROOMLIST',
      result: 'CLICKEDSUCCESSFUL',
      status: 'SUCCESS',
    }),
  );
}
