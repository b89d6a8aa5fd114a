import { inject, Service } from '@angular/core';
import { Device, DeviceError } from '#core/device/device';

/** As much room as the largest table needs while it is written anew. */
const reserve = { path: 'data/reserve', size: 4_000_000 } as const;

export function isFull(error: unknown): boolean {
  return error instanceof DeviceError && error.code === 'full';
}

/** Room on the phone for what must be written even when it is full. */
@Service()
export class RoomAside {
  private readonly files = inject(Device).files;

  async set(): Promise<void> {
    const { path, size } = reserve;
    if (await this.files.exists(path)) return;
    try {
      await this.files.write(path, ' '.repeat(size));
    } catch (error) {
      await this.files.remove(path).catch(() => undefined); // part of it is no room
      throw error;
    }
  }

  /** Does again on a full phone what can be repeated, in the room that was set aside. */
  async use<Result>(work: () => Promise<Result>): Promise<Result> {
    try {
      return await work();
    } catch (error) {
      if (!isFull(error)) throw error;
      await this.files.remove(reserve.path); // or another call has just made that room
      return work();
    }
  }
}
