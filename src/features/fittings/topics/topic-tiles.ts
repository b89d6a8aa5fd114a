import { Component, inject, input } from '@angular/core';
import { resource } from '@angular/core';
import { Device } from '#core/device/device';
import type { CalcTopic } from '#protocol/fittings/records';
import { PageLink } from '#ui/page-link';
import { TopicPictures } from '../data/topic-pictures';
import { TopicLinks } from './topic-links';

/** Topics to choose from. */
@Component({
  selector: 'app-topic-tiles',
  template: `
    <ul class="cards">
      @for (topic of topics(); track topic.topicID) {
        <li>
          <a class="card" [appLink]="links.topic(topic, word() || topic.path)">
            @if (pictures.value()?.get(topic); as picture) {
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
  /** The word of the page that shows them all; else each topic names its own. */
  readonly word = input('');

  protected readonly pictures = resource({
    params: () => ({ topics: this.topics(), isOnline: this.device.isOnline() }),
    loader: async ({ params }) =>
      new Map(
        await Promise.all(
          params.topics.map(async (topic) => [topic, await this.kept.find(topic.image)] as const),
        ),
      ),
  });
}
