/**
 * Maps a tool's name to how a toolbar shows it: by an icon, a sign, a drop-down or a colour. The
 * type of the names comes from the keys of that table, so the lists of tools below it can only
 * hold names that have a look. Those lists choose tools for a purpose and fix their order; the one
 * for mails and the one for signatures grow from a common list.
 */
interface ToolLook {
  readonly icon?: string;
  /** Where there is no icon. */
  readonly sign?: string;
  /** A drop-down's values with their texts. */
  readonly choices?: readonly (readonly [value: string, text: string])[];
  /**
   * Set for foreColor and backColor, which have no icon, sign or fixed choices.
   */
  readonly isColour?: boolean;
}

/** What a toolbar can offer, by the browser's own names for it. */
const looks = {
  undo: { icon: 'undo' },
  redo: { icon: 'redo' },
  formatBlock: {
    choices: [
      ['p', 'TEXT_PLAIN'],
      ['h2', 'TEXT_TITLE'],
      ['h3', 'TEXT_SUBTITLE'],
    ],
  },
  fontName: {
    choices: [
      ['sans-serif', 'Sans-serif'],
      ['serif', 'Serif'],
      ['monospace', 'Monospace'],
    ],
  },
  fontSize: {
    choices: [
      ['2', 'TEXT_SMALL'],
      ['3', 'TEXT_NORMAL'],
      ['5', 'TEXT_LARGE'],
    ],
  },
  bold: { icon: 'bold' },
  italic: { icon: 'italic' },
  underline: { icon: 'underline' },
  strikeThrough: { icon: 'strikethrough' },
  subscript: { sign: 'x₂' },
  superscript: { sign: 'x²' },
  foreColor: { isColour: true },
  backColor: { isColour: true },
  removeFormat: { icon: 'clear' },
  insertUnorderedList: { icon: 'unordered-list' },
  insertOrderedList: { icon: 'ordered-list' },
  outdent: { icon: 'menu-fold' },
  indent: { icon: 'menu-unfold' },
  justifyLeft: { icon: 'align-left' },
  justifyCenter: { icon: 'align-center' },
  justifyRight: { icon: 'align-right' },
  justifyFull: { icon: 'menu' },
  createLink: { icon: 'link' },
  unlink: { icon: 'disconnect' },
  insertImage: { icon: 'picture' },
  insertSmiley: {
    choices: ['🙂', '😀', '😉', '😎', '😮', '🙁', '👍', '👏', '🎉', '❤️', '⭐', '☕'].map(
      (sign) => [sign, sign] as const,
    ),
  },
  cut: { icon: 'scissor' },
  copy: { icon: 'copy' },
  delete: { icon: 'delete' },
  pasteText: { icon: 'snippets' },
  selectAll: { icon: 'select' },
  insertTable: { icon: 'table' },
} as const satisfies Record<string, ToolLook>;

/**
 * The keys of `looks` as a union. `satisfies` checks the entries but keeps their keys; with a
 * Record<string, ToolLook> annotation instead, this would be plain string and a misspelt tool
 * would compile.
 */
export type TextTool = keyof typeof looks;

/**
 * The same object under a wider type, so that code can ask an arbitrary tool for `icon` or
 * `choices`. The literal types of `looks` don't have those members on entries that leave them out.
 */
export const toolLooks: Readonly<Record<TextTool, ToolLook>> = looks;

/** What most texts need. */
export const usualTools: readonly TextTool[] = [
  ...(['formatBlock', 'bold', 'italic', 'underline', 'strikeThrough', 'removeFormat'] as const),
  ...(['insertUnorderedList', 'insertOrderedList', 'outdent', 'indent'] as const),
  ...(['justifyLeft', 'justifyCenter', 'justifyRight', 'createLink', 'undo', 'redo'] as const),
];

/**
 * A change here reaches both mails and signatures, which add one tool each.
 */
const mailTexts: readonly TextTool[] = [
  ...(['bold', 'italic', 'underline', 'strikeThrough', 'subscript', 'superscript'] as const),
  ...(['removeFormat', 'insertOrderedList', 'insertUnorderedList', 'outdent', 'indent'] as const),
  ...(['justifyLeft', 'justifyCenter', 'justifyRight', 'justifyFull', 'formatBlock'] as const),
  ...(['fontName', 'fontSize', 'insertSmiley', 'cut', 'copy', 'undo', 'redo'] as const),
  ...(['selectAll', 'foreColor', 'backColor', 'createLink', 'unlink'] as const),
];

/** What mails need. */
export const mailTools: readonly TextTool[] = [...mailTexts, 'insertImage'];

/** What their signatures need, which have no pictures and take no foreign looks. */
export const signatureTools: readonly TextTool[] = [...mailTexts, 'pasteText'];
