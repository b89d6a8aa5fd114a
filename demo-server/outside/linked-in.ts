/*
 * Plays the service's part between the client and LinkedIn: it trades a sign-in code for an access
 * token, then lets the token's owner post a picture of a certificate. The calls build on each
 * other through the world's outside memory. A token from the exchange identifies the owner,
 * announcing a picture reserves an address under that owner, sending fills the entry at that
 * address, and publishing accepts only a picture that was filled. A call out of this order is
 * refused.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { randomUUID } from 'node:crypto';
import { outsideUrl } from '#demo-server/tenants';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import {
  linkedIn,
  type LinkedInCode,
  type LinkedInEmail,
  type LinkedInPost,
  type LinkedInProfile,
  type RegisteredUpload,
  type RegisterUpload,
  separator,
} from '#protocol/sign-in/social-sign-in';

/** The member's profile, address and access token for a code, which counts once. */
function exchangeCode({ body, world }: Call): string {
  const { client_id, code, redirect_uri } = body as LinkedInCode;
  const { memberGrants, memberTokens } = outsideOf(world);
  const grant = memberGrants.get(code);
  // The code goes before it is checked, so a wrong client, a wrong redirect address or a late
  // attempt uses it up as well.
  memberGrants.delete(code);
  // For an unknown code the client is undefined, which differs from the id that was sent, so the
  // later tests don't touch a missing grant.
  if (grant?.client !== client_id || grant.redirect !== redirect_uri || grant.ends < Date.now()) {
    return '';
  }
  const { email, firstName, id, lastName } = grant.member;
  const token = randomUUID();
  memberTokens.set(token, id);
  const profile: LinkedInProfile = {
    id,
    localizedFirstName: firstName,
    localizedLastName: lastName,
  };
  const address: LinkedInEmail = { elements: [{ 'handle~': { emailAddress: email } }] };
  return [JSON.stringify(profile), JSON.stringify(address), token].join(separator);
}

/** The member to whom the request's access token belongs. */
function ownerOf({ query, world }: Call): string {
  const id = outsideOf(world).memberTokens.get(query.get('idToken') ?? '');
  if (!id) throw new Refusal(401);
  return `urn:li:person:${id}`;
}

/**
 * Reserves an upload address for a new asset. The whole address is the key in `pictures`, so
 * sendPicture finds the entry only if the client hands back exactly the same text.
 */
function announcePicture(call: Call): string {
  const { owner } = (call.body as RegisterUpload).registerUploadRequest;
  if (owner !== ownerOf(call)) throw new Refusal();
  const asset = `urn:li:digitalmediaAsset:${randomUUID()}`;
  const uploadUrl = `${outsideUrl(call.tenant, call.origin)}/pictures?asset=${encodeURIComponent(asset)}`;
  outsideOf(call.world).pictures.set(uploadUrl, { asset, certificate: '' });
  const way = 'com.linkedin.digitalmedia.uploading.MediaUploadHttpRequest';
  const reply: RegisteredUpload = {
    value: { asset, uploadMechanism: { [way]: { uploadUrl } } },
  };
  return JSON.stringify(reply);
}

/** Makes a picture of a certificate, and sends it to the address that was announced for it. */
function sendPicture(call: Call): string {
  ownerOf(call);
  const { query, world } = call;
  // The client sends the upload address in Base64, so it has to be decoded before it can match a
  // key.
  const picture = outsideOf(world).pictures.get(atob(query.get('uploadURL') ?? ''));
  if (!picture) throw new Refusal(404);
  // The colon keeps this text from being empty even if both names are missing, so the picture
  // counts as sent from here on.
  picture.certificate = `${query.get('userName') ?? ''}: ${query.get('moduleName') ?? ''}`;
  return 'SUCCESS';
}

function publish(call: Call): string {
  const post = call.body as LinkedInPost;
  const outside = outsideOf(call.world);
  const [{ media }] = post.specificContent['com.linkedin.ugc.ShareContent'].media;
  // An announced picture still has "" as its certificate, which is falsy, so a post can't refer to
  // it before sendPicture has run.
  const isSent = [...outside.pictures.values()].some(
    ({ asset, certificate }) => asset === media && certificate,
  );
  if (post.author !== ownerOf(call) || !isSent) throw new Refusal();
  outside.posts.push(post);
  return 'SUCCESS';
}

/** The service's part in sign-ins and posts at the professional network. */
export const linkedInRelay: Subject = {
  anybody: {
    [`POST ${linkedIn.token}`]: exchangeCode,
    [`POST ${linkedIn.createAssets}`]: announcePicture,
    [`POST ${linkedIn.uploadAssets}`]: sendPicture,
    [`POST ${linkedIn.mediaShare}`]: publish,
  },
};
