/*
 * Defines which files a question may carry and where they are sent. Both exported rules come from
 * ruleFor and differ just in their accepted types; the path is a function because it depends on
 * the sender's domain and user.
 */
import type { FileRule, FileSender } from '#core/file-rule';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { queryText } from '#protocol/query-text';

const shown = [
  ...['image/jpg', 'image/jpeg', 'image/gif', 'image/png'],
  ...['audio/mp3', 'video/mp4', 'video/mov', 'video/mpeg', 'video/quicktime'],
];
/**
 * The common start of the three Office types below, which add their own endings to it.
 */
const office = 'application/vnd.openxmlformats-officedocument';
const documents = [
  'application/msword',
  `${office}.wordprocessingml.document`,
  'application/vnd.ms-excel',
  `${office}.spreadsheetml.sheet`,
  'application/pdf',
  'application/vnd.ms-powerpoint',
  `${office}.presentationml.presentation`,
  'application/zip',
  'application/x-rar-compressed',
  'application/x-7z-compressed',
  'application/x-zip-compressed',
];

/** The path for uploads of questions' files. */
export const questionFilePath = ({ domainID, userID }: FileSender): string =>
  queryText(classroomTrainingModuleKeys.saveFile, {
    DomainID: domainID,
    ModuleName: 'LIBRARYADMINDOCUMENT',
    Ref_User_Id: userID,
  });

/**
 * The limit is in decimal bytes, a little under 2 MiB, which would be 2,097,152. Changing it here
 * affects pictures and attachments alike.
 */
const ruleFor = (types: readonly string[]): FileRule => ({
  moduleName: 'LIBRARYADMINDOCUMENT',
  path: questionFilePath,
  logPlace: ['assessmentmanagementmodule', 'AddModifyQuestionComponent', 'fileUpload()'],
  types,
  otherType: 'Invalid File Type.',
  bytes: { below: 2_000_000, message: 'File Size Exceeded' },
});

/** The rule for pictures in a question or option. */
export const pictureRule = ruleFor(shown);
/** The rule for attachments of a question. */
export const attachmentRule = ruleFor([...shown, ...documents]);
