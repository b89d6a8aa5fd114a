import { inject, Service } from '@angular/core';
import { NavigationService, wayBack } from '#core/navigation.service';
import type { CalcTopic } from '#protocol/fittings/records';

/** The addresses of the calculators' pages. */
@Service()
export class TopicLinks {
  private readonly navigation = inject(NavigationService);

  home(): string {
    return this.navigation.addressOf(['bomcalhome']);
  }

  /**
   * The address of a topic. `word` names its page if one shows all topics; by default each names
   * its own.
   */
  topic({ path, topicID }: Pick<CalcTopic, 'path' | 'topicID'>, word = path): string {
    return word ? this.navigation.addressOf([word, Number(topicID)]) : '';
  }

  open(address: string): Promise<boolean> {
    return this.navigation.router.navigateByUrl(address, { info: wayBack });
  }
}
