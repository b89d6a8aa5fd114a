import { Component, inject, input } from '@angular/core';
import { defer } from 'rxjs';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import type { CalcTopic } from '#protocol/fittings/records';
import { PageLink } from '#ui/page-link';
import { TopicPictures } from '../data/topic-pictures';
import { TopicLinks } from './topic-links';

/** Tiles for the topics below another one. */
@Component({
  selector: 'app-topic-tiles',
  template: `
    <ul class="cards">
      @for (topic of topics(); track topic.topicID) {
        <li>
          <a class="card" [appLink]="links.topic(topic, word() || topic.path)">
            @if (pictures.value().get(topic); as picture) {
              <img class="picture" alt="" [src]="picture" />
            }
            <strong>{{ topic.name }}</strong>
          </a>
        </li>
      }
    </ul>
  `,
  imports: [PageLink],
})
export class TopicTiles {
  private readonly device = inject(Device);
  private readonly kept = inject(TopicPictures);
  protected readonly links = inject(TopicLinks);

  readonly topics = input.required<readonly CalcTopic[]>();
  /** The word in the address of the page for all topics; by default each topic names its own. */
  readonly word = input('');

  protected readonly pictures = load(
    'unlogged',
    () => {
      const topics = this.topics();
      this.device.isOnline(); // without a network, the phone's copies show
      return defer(() => this.find(topics));
    },
    new Map<CalcTopic, string>(),
  );

  private async find(topics: readonly CalcTopic[]): Promise<ReadonlyMap<CalcTopic, string>> {
    const found = topics.map(async (one) => [one, await this.kept.find(one.image)] as const);
    return new Map(await Promise.all(found));
  }
}
