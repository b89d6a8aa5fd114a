import type { LiveCredentials } from '#protocol/coaching/live';

/** A client of `domainList`: an organisation that phones offer to choose from. */
export interface OfferedDomain {
  readonly clientName: string;
  readonly DomainUrl: string;
  readonly BrandingUrl: string;
}

export interface CountrySite {
  readonly Ref_Domain_ID: number;
  readonly DomainName: string;
  readonly Abbreviation: string;
}

/** Credentials that the session server at this address knows. */
function askFor(kind: string): LiveCredentials {
  const SAMPLE_SERVER_BASE_URL = `/outside/live/${kind}`;
  return { SAMPLE_SERVER_BASE_URL, API_KEY: '', SESSION_ID: '', TOKEN: '' };
}

/** A tenant of the demo server: they differ by their hosts, not by the port. */
function demoHost(address: string): string {
  const { location } = globalThis as { readonly location?: { readonly port: string } };
  return location?.port ? `${address}:${location.port}` : address;
}

/**
 * What is fixed when the app is built, and the same for every tenant.
 * The values here are the demo's. A build replaces any of them without a change of code:
 * `npm run build -- --define BUILD_SETTINGS='{"apiurl":"https://api.example.com/api"}'`.
 * An address without a host lies at the page's own origin.
 */
const demo = {
  /** The API root, without a "/" at its end. */
  apiurl: '/api',
  /** The same host, with a "/" at its end. */
  apibaseURL: '/',
  /** Signs requests before a tenant is known. */
  apiSecretKey: 'ZGVtby1idWlsZC1rZXktZm9yLWxvY2FsLXVzZS1vbmw=',
  apiId: '3f0c5a52-6f8e-4b58-9d6b-2f0f6d5f7a11',
  /** The tenant's site that phones and "localhost" open. */
  appDomainbaseURL: '/',
  domainID: 20184,
  /** Answers with the caller's public address as `ip`. */
  ipifyUrl: '/service/ip',
  production: true,
  singleDomain: true,
  version: '9.0.0',
  isDynamicBinding: false,
  isClientBinding: false,
  showCustomText: false,
  /** Parts of the hosts that have the same words of their own at the sign-in. */
  customTextSites: [] as readonly string[],
  isSandbox: false,
  clientName: 'BrenholtConfigurator',
  domainList: [] as readonly OfferedDomain[],

  /** Hosts of one client whose visitors use the service's older pages. */
  clientSites: ['test.client.example', 'learning.client.example'] as readonly string[],
  tagManagerHosts: ['test.client.example', 'learning.client.example'] as readonly string[],
  tagManagerContainer: 'TM-DEMO',
  tagManagerScriptUrl: '/sdks/tag-manager.js',
  analyticsScriptUrl: '/sdks/analytics.js',
  /** Lies at the site's own address, as browsers demand of a push service. */
  pushScriptUrl: '/sdks/push.js',
  /** Encrypts what lies in local storage; the launch pages need the same. */
  storagePassPhrase: 'demo-storage-1',
  /** Fills up the key of texts for the server, which needs the same. */
  payloadPad: 'demo-payload-1',
  identityProviderUrl: '/service/identity/',
  /**
   * The keys that a company's ADFS signs with; its address replaces "{adfs}". Most let no script
   * read them at "{adfs}/adfs/discovery/keys", so a relay hands them on.
   */
  adfsKeysUrl: '/service/adfs-keys?adfs={adfs}',
  /**
   * Where people sign in with accounts of other services, and the ids that those know this client
   * by. They lead back to "/approot/sharecode". Scripts must be allowed to read the keys.
   */
  signInProviders: {
    Google: {
      authorizeUrl: '/outside/accounts/Google',
      keysUrl: '/service/account-keys',
      clientId: 'demo-google',
    },
    Facebook: {
      authorizeUrl: '/outside/accounts/Facebook',
      keysUrl: '/service/account-keys',
      clientId: 'demo-facebook',
    },
    Microsoft: {
      authorizeUrl: '/outside/accounts/Microsoft',
      keysUrl: '/service/account-keys',
      clientId: 'demo-microsoft',
    },
  },
  /** The same of the provider whose codes the service exchanges; tenants have ids of their own. */
  linkedIn: {
    authorizeUrl: '/outside/accounts/LinkedIn',
    tokenUrl: '/outside/accounts/LinkedIn/token',
  },
  fingerprintSecret: 'demofingerprint00001',
  /** Tenants of the fittings calculator. */
  calculatorDomains: [20186] as readonly number[],
  /** Where the maker's web shop takes orders of fittings; the server hands them on. */
  articleShopUrl: '/outside/shop/AddToCart',
  /** Sites of one client, between which its visitors choose at the sign-in. */
  countrySites: [
    { Ref_Domain_ID: 20184, DomainName: demoHost('127.0.0.1'), Abbreviation: 'India' },
    { Ref_Domain_ID: 20185, DomainName: demoHost('127.0.0.7'), Abbreviation: 'SriLanka' },
    { Ref_Domain_ID: 20186, DomainName: demoHost('127.0.0.6'), Abbreviation: 'Bangladesh' },
  ] as readonly CountrySite[],
  /** The script of the live service, which leaves `videoSession`. */
  videoSessionScriptUrl: '/sdks/video-session.js',
  /** The key by which the live service knows the chats; they get their tokens from the server. */
  VideoSessionConfig: { ...askFor('text'), API_KEY: '10000001' },
  /** What opens a live session, by its kind. */
  videoSessions: {
    TEXT: askFor('text'),
    AUDIO: askFor('audio'),
    VIDEO: askFor('video'),
    DEFAULT: askFor('default'),
  },
  /** Stands for somebody who is only heard. */
  voicePictureUrl: '/assets/app/media/img/voice.svg',
  /** The host of the coaching edition, which its sign-ins name. */
  coachingHost: '127.0.0.5',
  /** The host of the sheet templates that all tenants share, with a "/" at its end. */
  sheetTemplateHost: '/',
  /** Shows office documents; the document's address follows. */
  documentViewerUrl: '/outside/viewer?url=',
  /** Shows a film of the video service; its id follows. */
  videoPlayerUrl: '/outside/video/',
  /**
   * Draws maps, finds places and names them; "{key}" is the tenant's own key there. A place is
   * told as `{ display_name, lat, lon }`, a search gives a list of them.
   */
  maps: {
    tilesUrl: '/outside/map/{z}/{x}/{y}?key={key}',
    credit: 'Harbour Survey',
    searchUrl: '/service/places?q={text}&key={key}',
    nameUrl: '/service/place?lat={latitude}&lon={longitude}&key={key}',
  },
  /** Lets browsers use the launch pages that phones use. */
  isDevelopmentHost: false,
  /** Where people play with one another, and where the company's community meets. */
  multiPlayerGameUrl: '/outside/game',
  workPlaceUrl: '/outside/community',
  /** The user masters that say for which subsidiary and which group of products somebody answers. */
  complianceMasters: { subsidiary: 'Subsidiary', level: 'Product group level' },
  /** Whether questions of request forms are deleted as on a trial. */
  deletesFormQuestionsAsTest: true,
  /** Cut from the start of photo addresses. */
  photoFolderPrefix: 'D:\\Photos\\',
  /** Cut from the addresses of certificates' pictures, after "D:". */
  certificateFolderPrefixes: ['\\api\\', '\\certificates\\'] as readonly string[],
  /** The maker's line in the footer. */
  poweredBy: { text: 'Powered by Corvane', address: 'https://corvane.example/' },
  /** Whether phones whose protection was taken off are turned away at the sign-in. */
  refusesRootedPhones: false,
  /**
   * Whether `?phone=android` and `?phone=ios` turn a browser into a simulated phone. It keeps people
   * signed in who were away, so a build with settings has it only if they say so.
   */
  simulatedPhone: true,
};

export type Environment = Readonly<typeof demo>;

/** Put in by the build; absent in Node and in tests. */
declare const BUILD_SETTINGS: Partial<Environment> | undefined;

export const environment: Environment = {
  ...demo,
  ...(typeof BUILD_SETTINGS === 'undefined' ? {} : { simulatedPhone: false, ...BUILD_SETTINGS }),
};
