/** Requests to the professional network for signed-in members, which the service passes on. */
export const linkedIn = {
  token: 'v1/token/oauth/linkedIn',
  createAssets: 'v1/token/linkedIn/createassets',
  uploadAssets: 'v1/token/linkedIn/uploadassets',
  mediaShare: 'v1/token/linkedIn/MediaShare',
  certificate: 'Admin/Certificate/UserCertificateUrl',
} as const;

/** Joins the parts of the reply to a code: profile, e-mail address and access token. */
export const separator = 'seprator';

export interface LinkedInProfile {
  readonly id: string;
  readonly localizedFirstName: string;
  readonly localizedLastName?: string;
}

export interface LinkedInEmail {
  readonly elements: readonly [{ readonly 'handle~': { readonly emailAddress: string } }];
}

export interface LinkedInCode {
  readonly code: string;
  readonly client_id: string;
  readonly redirect_uri: string;
  readonly grant_type: 'authorization_code';
  readonly adfsTokenUri: string;
  /** The tenant's id. */
  readonly deviceID: string | number;
}

/** Announces the upload of a picture. */
export interface RegisterUpload {
  readonly registerUploadRequest: {
    readonly recipes: readonly ['urn:li:digitalmediaRecipe:feedshare-image'];
    readonly owner: string;
    readonly serviceRelationships: readonly [
      {
        readonly relationshipType: 'OWNER';
        readonly identifier: 'urn:li:userGeneratedContent';
      },
    ];
  };
}

/** The address for the picture, and its name in posts. */
export interface RegisteredUpload {
  readonly value: {
    readonly uploadMechanism: {
      readonly 'com.linkedin.digitalmedia.uploading.MediaUploadHttpRequest': {
        readonly uploadUrl: string;
      };
    };
    readonly asset: string;
  };
}

export interface LinkedInPost {
  readonly author: string;
  readonly lifecycleState: 'PUBLISHED';
  readonly specificContent: {
    readonly 'com.linkedin.ugc.ShareContent': {
      readonly shareCommentary: { readonly text: string };
      readonly shareMediaCategory: 'IMAGE';
      readonly media: readonly [
        {
          readonly status: 'READY';
          readonly description: { readonly text: string };
          readonly media: string;
          readonly title: { readonly text: string };
        },
      ];
    };
  };
  readonly visibility: { readonly 'com.linkedin.ugc.MemberNetworkVisibility': 'PUBLIC' };
}

/**
 * Takes the reply of a provider's sign-in page. The window that has opened that page defines it.
 */
export type OAuthResponse = (
  code: string,
  error: string,
  errorDescription: string,
  state: string,
) => void;

declare global {
  interface Window {
    oAuthResponse?: OAuthResponse | undefined;
  }
}
