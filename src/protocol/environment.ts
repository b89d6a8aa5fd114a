import type { LiveCredentials } from '#protocol/coaching/live';

/** An organisation that phone users can choose, in `domainList`. */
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

/** The keys of this kind of live session, which the server at this address gives. */
function askFor(kind: string): LiveCredentials {
  const SAMPLE_SERVER_BASE_URL = `/outside/live/${kind}`;
  return { SAMPLE_SERVER_BASE_URL, API_KEY: '', SESSION_ID: '', TOKEN: '' };
}

/** The address of a tenant of the demo server. Tenants have different hosts and the same port. */
function demoHost(address: string): string {
  const { location } = globalThis as { readonly location?: { readonly port: string } };
  return location?.port ? `${address}:${location.port}` : address;
}

/**
 * The settings of a build, which are the same for all tenants. Those here are the demo's. A build
 * replaces any of them without a change of code: `npm run build -- --define
 * BUILD_SETTINGS='{"apiurl":"https://api.example.com/api"}'`. An address without a host lies at the
 * page's own origin.
 */
const demo = {
  /** The API root, without a "/" at its end. */
  apiurl: '/api',
  /** The API's host, with a "/" at its end. */
  apibaseURL: '/',
  /** Signs requests before a tenant is known. */
  apiSecretKey: 'ZGVtby1idWlsZC1rZXktZm9yLWxvY2FsLXVzZS1vbmw=',
  apiId: '3f0c5a52-6f8e-4b58-9d6b-2f0f6d5f7a11',
  /** The tenant's site that phones and "localhost" open. */
  appDomainbaseURL: '/',
  domainID: 20184,
  /** The address that tells the caller's public IP address, as `ip`. */
  ipifyUrl: '/service/ip',
  production: true,
  singleDomain: true,
  version: '9.0.0',
  isDynamicBinding: false,
  isClientBinding: false,
  showCustomText: false,
  /** Parts of hosts whose sign-in page has other texts. */
  customTextSites: [] as readonly string[],
  isSandbox: false,
  clientName: 'BrenholtConfigurator',
  domainList: [] as readonly OfferedDomain[],

  /** Hosts of a customer whose visitors go to the service's older pages. */
  clientSites: ['test.client.example', 'learning.client.example'] as readonly string[],
  tagManagerHosts: ['test.client.example', 'learning.client.example'] as readonly string[],
  tagManagerContainer: 'TM-DEMO',
  tagManagerScriptUrl: '/sdks/tag-manager.js',
  analyticsScriptUrl: '/sdks/analytics.js',
  /** The push service's script. Browsers want it at the site's own address. */
  pushScriptUrl: '/sdks/push.js',
  /** Encrypts local storage. The launch pages need the same one. */
  storagePassPhrase: 'demo-storage-1',
  /**
   * Makes the key long enough by which texts for the server are encrypted. The server needs the
   * same one.
   */
  payloadPad: 'demo-payload-1',
  identityProviderUrl: '/service/identity/',
  /**
   * The public keys of a company's ADFS, whose address replaces "{adfs}". Scripts may seldom read
   * them directly at "{adfs}/adfs/discovery/keys", so the service passes them on.
   */
  adfsKeysUrl: '/service/adfs-keys?adfs={adfs}',
  /**
   * The sign-in pages of other services, and this client's ids there. They must lead back to
   * "/approot/sharecode", and scripts must be allowed to read their keys.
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
  /**
   * Where people sign in by their account at the professional network. The service exchanges its
   * codes, and tenants have ids of their own there.
   */
  linkedIn: {
    authorizeUrl: '/outside/accounts/LinkedIn',
    tokenUrl: '/outside/accounts/LinkedIn/token',
  },
  fingerprintSecret: 'demofingerprint00001',
  /** Tenants that have the fittings calculator. */
  calculatorDomains: [20186] as readonly number[],
  /** The address for orders at the maker's web shop, to which the service passes them on. */
  articleShopUrl: '/outside/shop/AddToCart',
  /** Sites of one customer, among which visitors choose at the sign-in. */
  countrySites: [
    { Ref_Domain_ID: 20184, DomainName: demoHost('127.0.0.1'), Abbreviation: 'India' },
    { Ref_Domain_ID: 20185, DomainName: demoHost('127.0.0.7'), Abbreviation: 'SriLanka' },
    { Ref_Domain_ID: 20186, DomainName: demoHost('127.0.0.6'), Abbreviation: 'Bangladesh' },
  ] as readonly CountrySite[],
  /** The live service's script, which defines `videoSession`. */
  videoSessionScriptUrl: '/sdks/video-session.js',
  /** The live service's key for chats. Their tokens come from the service. */
  VideoSessionConfig: { ...askFor('text'), API_KEY: '10000001' },
  /** The keys for calls, by their kind. */
  videoSessions: {
    TEXT: askFor('text'),
    AUDIO: askFor('audio'),
    VIDEO: askFor('video'),
    DEFAULT: askFor('default'),
  },
  /** The picture of a participant who sends only sound. */
  voicePictureUrl: '/assets/app/media/img/voice.svg',
  /** The host of the coaching edition, which requests for a sign-in there name. */
  coachingHost: '127.0.0.5',
  /** The host of spreadsheet templates for all tenants, with a "/" at its end. */
  sheetTemplateHost: '/',
  /** The page that shows office documents. The document's address follows. */
  documentViewerUrl: '/outside/viewer?url=',
  /** The page that plays films. The film's id follows. */
  videoPlayerUrl: '/outside/video/',
  /**
   * The map service: pictures of maps, the search for places, and their names. "{key}" is the
   * tenant's key there. A place has the form `{ display_name, lat, lon }`, a search returns a list.
   */
  maps: {
    tilesUrl: '/outside/map/{z}/{x}/{y}?key={key}',
    credit: 'Harbour Survey',
    searchUrl: '/service/places?q={text}&key={key}',
    nameUrl: '/service/place?lat={latitude}&lon={longitude}&key={key}',
  },
  /** Whether browsers may use the phones' launch pages. */
  isDevelopmentHost: false,
  /** The address of games for several players. Next comes the company's community. */
  multiPlayerGameUrl: '/outside/game',
  workPlaceUrl: '/outside/community',
  /** The user masters that say for which subsidiary and group of products somebody answers. */
  complianceMasters: { subsidiary: 'Subsidiary', level: 'Product group level' },
  /** Whether the deletion of a form's questions is sent as a test. */
  deletesFormQuestionsAsTest: true,
  /** The beginning of photo addresses, which is cut off. */
  photoFolderPrefix: 'D:\\Photos\\',
  /** Folders that are cut off certificates' pictures, together with "D:". */
  certificateFolderPrefixes: ['\\api\\', '\\certificates\\'] as readonly string[],
  /** The product's name and link in the footer. */
  poweredBy: { text: 'Powered by Corvane', address: 'https://corvane.example/' },
  /** Whether the sign-in refuses phones whose protection was removed. */
  refusesRootedPhones: false,
  /**
   * Whether `?phone=android` and `?phone=ios` make a browser simulate a phone. Since that keeps
   * users signed in who were away, builds with settings have it only if they set it.
   */
  simulatedPhone: true,
};

export type Environment = Readonly<typeof demo>;

/** The build's settings. They are missing in Node and in tests. */
declare const BUILD_SETTINGS: Partial<Environment> | undefined;

export const environment: Environment = {
  ...demo,
  ...(typeof BUILD_SETTINGS === 'undefined' ? {} : { simulatedPhone: false, ...BUILD_SETTINGS }),
};
