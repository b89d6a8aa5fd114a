import type { DeviceTable } from '#core/device/device-table';
import { DeviceError } from '#core/device/device';

export type Queued<Entry> = Entry & { readonly isSync: string };

/** Entries on a phone that wait to be sent until there is a network. */
export class OfflineQueue<Entry extends object> {
  constructor(
    private readonly table: DeviceTable<readonly Queued<Entry>[]>,
    /** Whether two entries mean the same, so that one is enough. By default each counts. */
    private readonly isSame: (a: Entry, b: Entry) => boolean = () => false,
  ) {}

  /** Adds an entry. Resolves with false if the same one waits already. */
  async add(entry: Entry): Promise<boolean> {
    let isNew = true;
    await this.table.change([], (entries) => {
      isNew = !entries.some((one) => this.isSame(one, entry));
      return isNew ? [...entries, { ...entry, isSync: '0' }] : entries;
    });
    return isNew;
  }

  /** Sends the entries. Each is removed once the server has it; those that failed stay. */
  async send(deliver: (entry: Entry) => Promise<unknown>): Promise<void> {
    const entries = await this.table.read().catch((error: unknown) => {
      if (error instanceof DeviceError && error.code === 'missing') return [];
      throw error;
    });
    const results = await Promise.allSettled(
      (entries ?? []).map(async (entry) => {
        const { isSync, ...told } = entry;
        if (isSync !== '0') return;
        await deliver(told as unknown as Entry);
        await this.remove(entry);
      }),
    );
    const failed = results.find((result) => result.status === 'rejected');
    if (failed) throw new Error('Not everything was sent', { cause: failed.reason });
  }

  /** Removes one entry. Others that were added meanwhile stay, even equal ones. */
  private async remove(entry: Queued<Entry>): Promise<void> {
    const text = JSON.stringify(entry);
    await this.table.change([], (entries) => {
      const at = entries.findIndex((one) => JSON.stringify(one) === text);
      return entries.filter((_, place) => place !== at);
    });
  }
}
