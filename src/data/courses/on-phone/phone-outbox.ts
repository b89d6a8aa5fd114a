import { inject, Service } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { LoggingService } from '#core/logging.service';
import { Retry } from '#protocol/course-run/posting';
import { SentProgress } from '../sent-progress';
import { DeviceRuns } from './device-runs';
import { OfflineElearnSharedDataService } from './offline-elearn-shared-data.service';
import { OfflineLearningPathService } from './offline-learning-path.service';
import { OfflineLibrarySharedDataService } from './offline-library-shared-data.service';

interface Pass {
  /** Whether to stop at the first failure, since somebody waits and the connection may be dead. */
  readonly stopsAtFailure: boolean;
}

/** Sends what a phone's tables hold for the server, whoever asks for it. */
@Service()
export class PhoneOutbox {
  private readonly device = inject(Device);
  private readonly library = inject(OfflineLibrarySharedDataService);
  private readonly logging = inject(LoggingService);
  private readonly offline = inject(OfflineElearnSharedDataService);
  private readonly paths = inject(OfflineLearningPathService);
  private readonly runs = inject(DeviceRuns);
  private readonly sentProgress = inject(SentProgress);
  private readonly session = inject(AppSessionObject);

  /** The uploads in their order, since later ones may need the earlier ones. */
  private readonly uploads: readonly (() => Promise<unknown>)[] = [
    () => this.offline.synDataWithDatabseForScormData(),
    () => this.logging.setEventLogFromLocaljsonToServer(),
    () => this.offline.synDataforSinglefile(),
    () => this.offline.synDataforLearningpath(),
    () => this.paths.synDataforSinglefile(),
    () => this.offline.tellShares(),
    () => this.paths.tellPaths(),
    () => this.library.synDataWithDatabseForPoint(),
  ];

  private running?: Promise<boolean>;
  private next?: Promise<boolean>;
  private readonly retry = new Retry(() => void this.send());
  private readonly sent = new Subject<void>();
  /** Whether something had to wait on when it was tried last. */
  hasToWait = false;

  /** Resolves after the next pass that has sent everything. */
  async whenSent(): Promise<void> {
    await firstValueFrom(this.sent);
  }

  /**
   * Sends the rows of the signed-in learner. Who asks while it runs gets one more pass after it.
   * False when something has to wait on.
   */
  send(pass: Pass = { stopsAtFailure: false }): Promise<boolean> {
    if (!this.running) {
      this.running = this.sendAll(pass).finally(() => (this.running = undefined));
      return this.running;
    }
    this.next ??= this.running.then(() => {
      this.next = undefined;
      return this.send(pass);
    });
    return this.next;
  }

  private async sendAll({ stopsAtFailure }: Pass): Promise<boolean> {
    if (!this.device.isPhone) return true;
    await this.runs.endLeft(); // what is being written belongs to it
    if (!this.session.isSignedIn()) return true;
    if (!this.device.isOnline()) return false;
    const begunAt = performance.now();
    let isDone = true;
    for (const upload of this.uploads) {
      try {
        await upload();
      } catch (error) {
        console.error(error); // it waits for the next pass
        isDone = false;
        if (stopsAtFailure) break;
      }
    }
    if (this.offline.sentSince(begunAt).length) this.sentProgress.grow();
    this.hasToWait = !isDone;
    this.retry.follow(isDone);
    if (isDone) this.sent.next();
    return isDone;
  }
}
