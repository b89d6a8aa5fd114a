/*
 * Builds and reads the JSON for sharing a picture on LinkedIn, without sending anything itself.
 * `uploadFor` announces the picture, `readUpload` takes the upload address and the asset's name
 * from the reply, and `postOf` puts that asset into a post.
 */
import type {
  LinkedInPost,
  RegisteredUpload,
  RegisterUpload,
} from '#protocol/sign-in/social-sign-in';

/** Announces a picture of this member. */
export function uploadFor(owner: string): RegisterUpload {
  return {
    registerUploadRequest: {
      recipes: ['urn:li:digitalmediaRecipe:feedshare-image'],
      owner,
      serviceRelationships: [
        { relationshipType: 'OWNER', identifier: 'urn:li:userGeneratedContent' },
      ],
    },
  };
}

/** Where the picture goes, and what posts call it. */
export function readUpload(reply: string) {
  // The cast checks nothing: a reply without `value` or without this upload mechanism throws here
  // or just below.
  const { asset, uploadMechanism } = (JSON.parse(reply) as RegisteredUpload).value;
  const way = uploadMechanism['com.linkedin.digitalmedia.uploading.MediaUploadHttpRequest'];
  return { asset, uploadUrl: way.uploadUrl };
}

/** A public post that shows one picture. */
export function postOf(
  author: string,
  asset: string,
  commentary: string,
  title: string,
  description: string,
): LinkedInPost {
  // `as const` keeps 'READY' a literal type instead of widening it to string.
  const picture = {
    status: 'READY',
    description: { text: description },
    media: asset,
    title: { text: title },
  } as const;
  return {
    author,
    lifecycleState: 'PUBLISHED',
    specificContent: {
      'com.linkedin.ugc.ShareContent': {
        shareCommentary: { text: commentary },
        shareMediaCategory: 'IMAGE',
        media: [picture],
      },
    },
    visibility: { 'com.linkedin.ugc.MemberNetworkVisibility': 'PUBLIC' },
  };
}
