import { readAnswer } from '#data/sign-in/outside/provider-window';
import { answerPage } from '#demo-server/answer-page';
import { demoPassword } from '#demo-server/demo-accounts';
import type { World } from '#demo-server/world';

/** The sign-in page of another service, in place of the pop-up that the client opens. */
export class ProviderPage {
  address = '';
  closed = false;

  constructor() {
    vi.spyOn(window, 'open').mockImplementation((address) => {
      this.address = String(address);
      this.closed = false;
      return this as unknown as Window;
    });
  }

  close(): void {
    this.closed = true;
  }

  /** Signs this person in there. Returns the address that leads back to the client. */
  leadBack(world: World, name: string, password = demoPassword): string {
    const body = new URLSearchParams({ name, password }).toString();
    const signIn = (url: string) =>
      answerPage(world, { method: 'POST', url, headers: {}, body })?.headers?.['location'] ?? '';
    return signIn(signIn(this.address)); // the client's own address only leads to the provider
  }

  /**
   * Does what the client's page at that address does: hands the answer to the window that waits.
   */
  static handOver(address: string): void {
    const { code, error, state } = readAnswer(address);
    window.oAuthResponse?.(code, error, error, state);
  }
}
