import { AdminLibrary } from '#protocol/course-admin/paths';

/** Where a file goes; the server sorts them by the module's name. */
export function uploadPath(
  domainID: number | string,
  userID: number | string,
  moduleName: string,
): string {
  return `${AdminLibrary.saveFile}${domainID}&Ref_User_Id=${userID}&ModuleName=${moduleName}`;
}
