import { type PictureSize, pictureSize } from './picture-size';

/** Who sends a file. */
export interface FileSender {
  readonly domainID: string;
  readonly userID: string;
}

type Limit<Kinds extends string, Value> = Partial<Record<Kinds, Value>> & {
  /** What the user reads about a file beyond it; may name `width`, `height` and `megabytes`. */
  readonly message: string;
};

/** What a page accepts as its file, and where that goes. */
export interface FileRule {
  /** The name under which the server sorts the page's files. */
  readonly moduleName: string;
  /** For pages that send to another path, or their query in another order. */
  readonly path?: (sender: FileSender) => string;
  /** The form's field that holds the file; "uploadFile" unless given. */
  readonly formField?: string;
  /** Where the log has failures of files that are sent at once. */
  readonly logPlace?: readonly [module: string, component: string, operation: string];
  /** Whether it comes from people who aren't signed in, so that no user signs it. */
  readonly isVisitors?: boolean;
  /** Whether the path comes as it is, though the tenant has others wrapped. */
  readonly isPlain?: boolean;
  /** Media types in lower case. With neither these nor extensions every file will do. */
  readonly types?: readonly string[];
  /** Ends of names, exactly as written: browsers know no media type for some files. */
  readonly extensions?: readonly string[];
  /** Judges files by more than that. */
  readonly accepts?: (file: File) => boolean;
  /** What the user reads about another type. */
  readonly otherType: string;
  readonly bytes?: Limit<'most' | 'below', number>;
  /** The most or the exact pixels of a picture. */
  readonly pixels?: Limit<'most' | 'exactly', PictureSize>;
}

/** The numbers in the rule, as texts name them. */
export function limitsOf({ bytes, pixels }: FileRule) {
  const size = bytes?.most ?? bytes?.below ?? 0;
  const megabytes = Math.floor(size / 100_000) / 10; // never more than is true
  return { ...(pixels?.exactly ?? pixels?.most), megabytes };
}

/** The message about a file that the rule refuses; undefined when it can be taken. */
export async function faultOf(file: File, rule: FileRule): Promise<string | undefined> {
  const { bytes, pixels, otherType } = rule;
  if (!fitsType(file, rule)) return otherType;
  const { most = Infinity, below = Infinity } = bytes ?? {};
  if (file.size > most || file.size >= below) return bytes?.message;
  if (!pixels) return undefined;
  const size = await pictureSize(file).catch(() => undefined);
  if (!size) return otherType; // no picture, whatever it is called
  const { width, height } = pixels.exactly ?? pixels.most ?? size;
  const isLarger = size.width > width || size.height > height;
  const isSmaller = size.width < width || size.height < height;
  return isLarger || (pixels.exactly && isSmaller) ? pixels.message : undefined;
}

/** What browsers call some types today. */
const newNames: Readonly<Record<string, string>> = {
  'audio/mp3': 'audio/mpeg',
  'application/x-rar-compressed': 'application/vnd.rar',
};

/** The rule's media types under each of their names. */
export const mediaTypes = ({ types = [] }: FileRule): string[] => [
  ...new Set(types.flatMap((type) => [type, newNames[type] ?? type])),
];

function fitsType(file: File, rule: FileRule): boolean {
  const { name, type } = file;
  const { accepts, extensions, types } = rule;
  if (accepts && !accepts(file)) return false;
  if (!types && !extensions) return true;
  const ending = name.slice(name.lastIndexOf('.') + 1);
  return extensions?.includes(ending) || mediaTypes(rule).includes(type.toLowerCase());
}
