import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { DeviceTable } from '#core/device/device-table';
import { readVisitor } from '#core/visitor';
import type { LearningPathDetailsRow, LearningPathListRow } from '#protocol/learning-paths/paths';

/** What the phone keeps of learning paths for times without a network. */
@Service()
export class SavedPaths {
  private readonly device = inject(Device);
  private readonly session = inject(AppSessionObject);

  readonly list = new LearnersRows<LearningPathListRow>(
    this.device,
    this.session,
    'learningpathList',
  );
  /** The steps of the path that was opened last. */
  readonly details = new LearnersRows<LearningPathDetailsRow>(
    this.device,
    this.session,
    'learningpathDetails',
  );
}

/** A phone's rows that only the learner they belong to can read. */
class LearnersRows<Row> {
  private readonly rows: DeviceTable<readonly Row[]>;
  private readonly owner: DeviceTable<string>;
  private requests = 0;
  /** The number of the request whose rows were saved last. */
  private newest = 0;

  constructor(
    device: Device,
    private readonly session: AppSessionObject,
    name: string,
  ) {
    this.rows = new DeviceTable(device, `${name}.json`);
    this.owner = new DeviceTable(device, `${name}Owner.json`);
  }

  /** Called with each request: saves its rows, unless a later request was answered first. */
  saver(): (rows: readonly Row[]) => Promise<void> {
    const number = ++this.requests;
    return async (rows) => {
      if (number < this.newest) return;
      this.newest = number;
      await this.owner.write('nobody'); // if the phone stops midway, nobody sees another's rows
      await this.rows.write(rows);
      await this.owner.write(this.learner());
    };
  }

  /** Fails when there are none for this learner. */
  async read(): Promise<readonly Row[]> {
    const learner = this.learner();
    const owner = await this.owner.read().catch(() => learner); // older files don't say whose they are
    if (owner !== learner) throw new Error('What the phone keeps is somebody else’s');
    const rows = await this.rows.read();
    if (!rows) throw new Error('The phone keeps nothing yet');
    return rows;
  }

  private learner(): string {
    const { domainID, id } = readVisitor(this.session);
    return `${domainID} ${id}`;
  }
}
