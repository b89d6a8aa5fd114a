/*
 * Resolves the links that mails contain, using the outside world's memory, where they are kept by
 * their unique text. Each request looks its link up anew and may change the stored entry.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { signedIn } from '#demo-server/subjects/sign-in/sign-in';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { type DeepLinkReply, type DeepLinkRequest, loginModule } from '#protocol/sign-in/paths';

/**
 * Returns the stored object, so what callers set on it lasts. An unknown link ends the request
 * with 404.
 */
function linkOf({ world, body }: Call) {
  const link = outsideOf(world).deepLinks.get((body as DeepLinkRequest).UniqueUrl);
  if (!link) throw new Refusal(404);
  return link;
}

/** Links in mails: where they lead, and whom they sign in. The client tells when one was opened. */
export const deepLinks: Subject = {
  applications: {
    [`POST ${loginModule.deeplinkurl}`]: (call): DeepLinkReply => {
      const { page, signsIn } = linkOf(call);
      return { ReturnUrl: page, IsAutoLogin: signsIn };
    },
    [`POST ${loginModule.ssoLoginDeeplink}`]: (call) => {
      const link = linkOf(call);
      const account = call.tenant.accounts.find(({ person }) => person.id === link.userID);
      if (!account || !link.signsIn) return null;
      // A link signs in once; a repeated request gets null.
      link.signsIn = false;
      return signedIn(call.tenant, account);
    },
    [`POST ${loginModule.updateDeepLinkDetails}`]: (call) => (linkOf(call).isOpened = true),
  },
};
