import { inject, Service } from '@angular/core';
import { NavigationService } from '#core/navigation.service';
import { wayBack } from '#core/kept';
import type { CalcTopic } from '#protocol/fittings/records';

/** Addresses of the calculators' pages. */
@Service()
export class TopicLinks {
  private readonly navigation = inject(NavigationService);

  home(): string {
    return this.navigation.addressOf(['bomcalhome']);
  }

  /** The page of a topic; `word` says which, where the page itself shows all topics below it. */
  topic({ path, topicID }: Pick<CalcTopic, 'path' | 'topicID'>, word = path): string {
    return word ? this.navigation.addressOf([word, Number(topicID)]) : '';
  }

  open(address: string): Promise<boolean> {
    return this.navigation.router.navigateByUrl(address, { info: wayBack });
  }
}
