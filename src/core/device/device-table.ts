import { type Device, DeviceError } from './device';

/** A JSON file on the phone. Reads and writes follow one another, so that none undoes another. */
export class DeviceTable<Content> {
  private readonly path: string;
  private last: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly device: Device,
    name: string,
  ) {
    this.path = `data/${name}`;
  }

  /** Reads the table; null for an empty file. Fails with 'missing' or 'damaged'. */
  read(): Promise<Content | null> {
    return this.inTurn(() => this.load());
  }

  /** Replaces the whole content; fails when nothing was written. Only phones keep tables. */
  write(content: Content): Promise<Content> {
    const text = JSON.stringify(content); // the caller may change it before its turn comes
    return this.inTurn(async () => {
      await this.save(text);
      return content;
    });
  }

  /** Reads, changes and writes in one turn. A table that isn't there begins as `empty`. */
  change(empty: Content, change: (content: Content) => Content): Promise<Content> {
    return this.inTurn(async () => {
      const changed = change((await this.load().catch(unlessUnreadable)) ?? empty);
      await this.save(JSON.stringify(changed));
      return changed;
    });
  }

  private async load(): Promise<Content | null> {
    if (!this.device.isPhone) throw new DeviceError('missing', 'A browser keeps no tables');
    const text = await this.text();
    try {
      return text ? (JSON.parse(text) as Content) : null;
    } catch (cause) {
      // Callers then write an empty table. The damaged one is moved aside, so that it can be
      // rescued.
      await this.device.files.move(this.path, `${this.path}.damaged`);
      throw new DeviceError('damaged', `${this.path} is no JSON`, { cause });
    }
  }

  /** Writes to a second file first, so that a write that breaks off leaves the old table whole. */
  private async save(text: string): Promise<void> {
    if (!this.device.isPhone) return;
    await this.device.files.write(`${this.path}.new`, text);
    await this.takeNew();
  }

  /**
   * Reads the file. If the app ended just before the new version took its place, that happens now.
   */
  private async text(): Promise<string> {
    const { files } = this.device;
    try {
      return await files.read(this.path);
    } catch (error) {
      if (!(error instanceof DeviceError && error.code === 'missing')) throw error;
      await this.takeNew();
      return files.read(this.path);
    }
  }

  private takeNew(): Promise<void> {
    return this.device.files.move(`${this.path}.new`, this.path);
  }

  private inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.last.then(work);
    this.last = turn.catch(() => undefined);
    return turn;
  }
}

/**
 * For a table that is missing or damaged: null, as it holds nothing. One that just can't be read
 * fails: it may hold anything, and must not be replaced by an empty one.
 */
export function unlessUnreadable(error: unknown): null {
  if (error instanceof DeviceError && ['missing', 'damaged'].includes(error.code)) return null;
  throw error;
}
