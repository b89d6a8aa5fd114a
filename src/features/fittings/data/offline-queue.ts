import type { DeviceTable } from '#core/device/device-table';
import { DeviceError } from '#core/device/device';

export type Queued<Entry> = Entry & { readonly isSync: string };

/** What a phone has to tell the server once there is a network, each entry once. */
export class OfflineQueue<Entry extends object> {
  constructor(
    private readonly table: DeviceTable<readonly Queued<Entry>[]>,
    /** Whether two entries would say the same; without it each counts. */
    private readonly isSame: (a: Entry, b: Entry) => boolean = () => false,
  ) {}

  /** False for what waits there already. */
  async add(entry: Entry): Promise<boolean> {
    let isNew = true;
    await this.table.change([], (entries) => {
      isNew = !entries.some((one) => this.isSame(one, entry));
      return isNew ? [...entries, { ...entry, isSync: '0' }] : entries;
    });
    return isNew;
  }

  /** Each entry leaves the phone as soon as the server has it; what failed waits on. */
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

  /** Only this one: others may have come meanwhile, even equal ones. */
  private async remove(entry: Queued<Entry>): Promise<void> {
    const text = JSON.stringify(entry);
    await this.table.change([], (entries) => {
      const at = entries.findIndex((one) => JSON.stringify(one) === text);
      return entries.filter((_, place) => place !== at);
    });
  }
}
