import type { Clock } from './browser';

/** The page that calls the phone, and may end before the answer. */
interface Caller {
  readonly isOpen: boolean;
}
type Options = Readonly<Record<string, string>>;

/** Milliseconds that a single step takes. */
const moment = 2;
const plenty = 100_000_000;

/** The files in the course's unpacked package. */
export const packageFiles = ['index.html', 'player.js', 'lesson.js'] as const;

/**
 * The phone's files, behind the interface of the real plug-ins. When the app ends, a file that it
 * was writing stays half written.
 */
export class Disk {
  /** Texts of files by path; null for a folder. */
  readonly entries = new Map<string, string | null>();
  /** How many bytes still fit in. */
  room = plenty;

  private stepsLeft = Infinity;
  private cut = (): void => undefined;

  constructor(
    private readonly clock: Clock,
    /** What can be downloaded from an address; undefined without a network. */
    private readonly fetch: (url: string) => string | undefined,
  ) {}

  /** The plug-ins for one page of the app. */
  pluginsFor(caller: Caller): Readonly<Record<string, object>> {
    /**
     * Runs an operation step by step, each of which takes a moment. No step begins once the app has
     * ended.
     */
    const inSteps =
      (work: (options: Options) => Generator<number, unknown>) => (options: Options) =>
        new Promise((resolve, reject) => {
          const steps = work(options);
          const go = () => {
            if (--this.stepsLeft === 0) this.cut();
            if (!caller.isOpen) return;
            try {
              const { done, value } = steps.next();
              if (done) resolve(value);
              else this.clock.after(value, go);
            } catch (error) {
              reject(error instanceof Error ? error : new Error(String(error)));
            }
          };
          this.clock.after(moment, go);
        });
    const write = this.write.bind(this);
    const { entries } = this;
    const at = ({ directory = '', path = '' }: Options) =>
      `${directory}/${path}`.replace(/\/$/, '');
    const found = (path: string) => {
      const text = entries.get(path);
      if (text === undefined) throw refusal('No such file', 'OS-PLUG-FILE-0008');
      return text;
    };
    const under = (path: string) =>
      [...entries.keys()].filter((one) => one === path || one.startsWith(`${path}/`));
    const { fetch } = this;
    return {
      Filesystem: {
        stat: inSteps(function* (options) {
          return { type: found(at(options)) === null ? 'directory' : 'file' };
        }),
        getUri: inSteps(function* (options) {
          return { uri: `file://${at(options)}` };
        }),
        readFile: inSteps(function* (options) {
          return { data: found(at(options)) };
        }),
        writeFile: inSteps(function* (options) {
          const { data = '' } = options;
          write(at(options), data.slice(0, data.length / 2));
          yield moment;
          write(at(options), data);
          return {};
        }),
        readdir: inSteps(function* (options) {
          const start = `${at(options)}/`;
          found(at(options));
          const names = [...entries.keys()].filter(
            (path) => path.startsWith(start) && !path.includes('/', start.length),
          );
          return {
            files: names.map((path) => ({
              name: path.slice(start.length),
              type: entries.get(path) === null ? 'directory' : 'file',
              size: entries.get(path)?.length ?? 0,
            })),
          };
        }),
        mkdir: inSteps(function* (options) {
          write(at(options), null);
        }),
        rmdir: inSteps(function* (options) {
          for (const path of under(at(options)).toReversed()) {
            entries.delete(path);
            yield moment;
          }
        }),
        deleteFile: inSteps(function* (options) {
          found(at(options));
          entries.delete(at(options));
        }),
        // As on real phones, an existing file is removed before another one gets its name.
        rename: inSteps(function* ({
          directory = '',
          from = '',
          to = '',
          toDirectory = directory,
        }) {
          const text = found(at({ directory, path: from }));
          const target = at({ directory: toDirectory, path: to });
          if (entries.delete(target)) yield moment;
          entries.set(target, text);
          entries.delete(at({ directory, path: from }));
        }),
      },
      FileTransfer: {
        downloadFile: inSteps(function* ({ path = '', url = '' }) {
          for (let part = 1; part <= 4; part++) {
            const file = fetch(url);
            if (file === undefined) throw refusal('Failed to connect', 'OS-PLUG-FLTR-0008');
            write(path, file.slice(0, (part * file.length) / 4));
            yield 100;
          }
        }),
        addListener: () => Promise.resolve({ remove: () => Promise.resolve() }),
      },
      CapacitorZip: {
        unzip: inSteps(function* ({ destination = '', source = '' }) {
          const version = /^PK (.*) KP$/.exec(found(source) ?? '')?.[1];
          if (!version) throw refusal('Failed to extract zip archive');
          write(destination, null);
          for (const name of packageFiles) {
            write(`${destination}/${name}`, `${name} ${version}`);
            yield 100;
          }
        }),
      },
    };
  }

  /** Calls `cut` after so many steps, in the middle of an operation. */
  interrupt(steps: number, cut: () => void): void {
    this.stepsLeft = steps + 1;
    this.cut = cut;
  }

  /** Something else takes all that is left. */
  fill(): void {
    this.room = this.used();
  }

  /** Ends that again. */
  makeRoom(): void {
    this.room = plenty;
  }

  get isFull(): boolean {
    return this.room < plenty;
  }

  private used(): number {
    return [...this.entries.values()].reduce((sum, text) => sum + (text?.length ?? 0), 0);
  }

  private write(path: string, text: string | null): void {
    const more = (text?.length ?? 0) - (this.entries.get(path)?.length ?? 0);
    if (more > 0 && this.used() + more > this.room) {
      throw refusal('ENOSPC: no space left on device');
    }
    this.entries.set(path, text);
  }
}

function refusal(message: string, code?: string): Error {
  return Object.assign(new Error(message), { code });
}
