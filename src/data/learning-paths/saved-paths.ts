import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { DeviceTable } from '#core/device/device-table';
import { readVisitor } from '#core/visitor';
import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/** The newest list of paths on the phone, for the learner whose paths they are. */
@Service()
export class SavedPaths {
  private readonly device = inject(Device);
  private readonly session = inject(AppSessionObject);
  private readonly rows = new DeviceTable<readonly LearningPathListRow[]>(
    this.device,
    'learningpathList.json',
  );
  private readonly owner = new DeviceTable<string>(this.device, 'learningpathListOwner.json');

  async save(rows: readonly LearningPathListRow[]): Promise<void> {
    await this.owner.write('nobody'); // if the phone stops midway, nobody sees another's paths
    await this.rows.write(rows);
    await this.owner.write(this.learner());
  }

  /** Fails when there are none for this learner. */
  async read(): Promise<readonly LearningPathListRow[]> {
    const learner = this.learner();
    const owner = await this.owner.read().catch(() => learner); // older lists don't say whose they are
    if (owner !== learner) throw new Error('The list on the phone is somebody else’s');
    return (await this.rows.read()) ?? [];
  }

  private learner(): string {
    const { domainID, id } = readVisitor(this.session);
    return `${domainID} ${id}`;
  }
}
