import { demoAccounts, demoStaff } from '#demo-server/demo-accounts';
import type { Account, MenuPage, Settings, Tenant } from '#demo-server/world';

/**
 * Settings that all tenants share unless their plan differs. "{outside}" stands for the host of
 * other systems.
 */
function usualSettings(name: string, domainID: number): Settings {
  const files = `/assets/${domainID}`;
  return {
    txtAPPID: `demo-${domainID}-6f8e-4b58-9d6b-2f0f6d5f7a11`,
    txtAPPKEY: btoa(`demo-key-of-tenant-${domainID}-for-local-use`).slice(0, 44),
    rbtRequestMode: 'HTTP',
    rbtBusinessModel: 'b2b',
    rbtCompleteVersionOfLMS: 'Yes',
    ddlTemplates: 'Template5',
    ddlTopicStructure: 'Multiple Topic Multiple LI',
    ddlChooseRequiringModule: '',
    ddlSelectDefaultLanguage: 'en',

    txtProjectTitle: name,
    brProjectIcon: `${files}/icon.svg`,
    brProjectLogo: `${files}/logo.svg`,
    brTopLeftLogo: `${files}/logo.svg`,
    brLandingPageBackground: `${files}/sign-in.svg`,
    rbtShowProjectLogo: 'Third Party With Project Logo',
    tfAboutUs: `<p><b>${name}</b> moves goods between ship and rail, <span style="color: #0b7a3e">day and night</span>.</p><p>Some 400 people work on the quay.</p>`,
    tfPrivacyPolicy:
      '<p>What you learn stays between you, your manager and the training office.</p>',
    tfTermsandconditions: '<p>Learn in working hours, and tell us what doesn’t work.</p>',
    tfMailTo: `${name}<br />Quay 7<br />2511 The Hague`,
    txtVisit: `${name.toLowerCase()}.example`,
    chkShowPhoneOrFax: ['Phone'],
    txtPhone: '+31 70 555 0142',
    txtFax: '+31 70 555 0143',
    txtCopyright: `© 2026 ${name}. For staff and partners.`,
    txtTopRightText: '',
    rbtPoweredByCorvaneInfo: 'No',
    rbtIsAdvancedFooter: 'No',
    rbtShowAboutUS: 'Yes',
    rbtShowDisclaimer: 'Yes',
    rbtShowTermsAndConditions: 'Yes',
    rbtShowprivacypolicy: 'Yes',
    rbtLeftMenuToggle: 'Open',

    chkLoginAuthenticationType: ['Username', 'Email'],
    txtLoginUsernameText: 'Username / Email ID',
    txtLoginUsernameWatermarkText: 'Enter Username here',
    txtPasswordValidator: '^(?=.*[a-z])(?=.*[A-Z])(?=.*[0-9]).{8,}$',
    txtPasswordPolicy: 'At least 8 characters, with a capital letter, a small one and a digit',
    chkPasswordPolicy: ['NA'],
    txtForgotPasswordTitle: 'FORGOTPASSWORD',
    rbtLoginTopBar: 'Yes',
    rbtShowLanguageDropdown: 'Yes',
    rbtShowChangePassword: 'Yes',
    rbtSignUp: 'No',
    rbtIsNewSignup: 'No',
    rbtIsLoginAfterSignUp: 'Yes',
    rbtIsCorporateEmailID: 'No',
    rbtIsMPIN: 'No',
    rbtIsDomainDropdown: 'No',
    rbtIsAutoLoginbyfingerprint: 'Yes',
    txtAuthenticationWebServiceUrl: '-',
    rbtCustomActiveDirectory: 'No',
    txtCustomActiveDirectoryURL: 'NA',
    rbtADFSSSO: 'No',
    rbtJWTSSO: 'No',
    txtLinkedInClientID: `demo-linkedin-${domainID}`,
    txtHideProfileForSSO: 'No',
    rbtAppRedirectVersion: 'V10',
    rbtEncryptionTechnique: 'AES',
    rbtEncryptedurlinresponse: 'Yes',

    chkAdminViewTemplate: ['Advance Admin View'],
    chkFeedBack: ['ELEARN', 'TRAINING', 'LEARNINGPATH'],
    rbtCertificate: 'YES',
    txtGeofencingRange: '100',
    rbtMapEnable: 'No',
    txtGoogleMapAPIKey: '',
    chkModules: ['IMS', 'LMS', 'AMS', 'LearningPath'],
    rbtAudienceRules: 'Advanced',
    rbtEquivalenceApproach: 'Yes',
    chkModuleExpiry: ['ELEARN', 'ASSESS', 'LEARNING PATH'],
    chkPanels: [
      'Banner',
      'Calender',
      'Achievements',
      'Upcoming Trainings',
      'Performance Report',
      'Ranking',
      'Recent Assignments',
    ],
    rbtBanner: '66',
    rbtCalendar: '33',
    rbtAchievements: '50',
    rbtUpcomingTrainings: '50',
    rbtPerformanceReport: '66',
    rbtRanking: '33',
    rbtRecentAssignments: '100',
    txtBannerRotationTimeInterval: '6000',
    txtGraphRotationTime: '6000',
    chkLeaderBoard: ['My Achievement', 'Team Achievement', 'Organisation Achievement'],
    chkRankingCriteria: ['Overall', 'Master Wise'],
    rbtTop10Rankers: 'Medal',
    chkUsermanual: ['User Side'],
    brUserHelpFile: '/media/crane-signals.pdf',
    rbtIsContachUs: 'Yes',
    rbtTakeScreenshots: 'No',
    rbtShowManageDownload: 'Yes',
    txtEmailTo: `support@${name.toLowerCase()}.example`,

    txtNumberOfActiveBanner: '3',
    txtBannerSize: '1200*300',

    rbtOneSignal: 'No',
    txtOneSignalAppID: '-',
    txtGoogleTrackingID: '-',
  };
}

interface TenantPlan extends Pick<Tenant, 'kind' | 'host' | 'domainID' | 'name'> {
  /** Settings that differ from the usual ones. */
  readonly settings: Settings;
  readonly partners?: Tenant['partners'];
  readonly languages?: Tenant['languages'];
  /** How many people the tenant has beside the accounts to try; 20 by default. */
  readonly staff?: number;
}

const plans: readonly TenantPlan[] = [
  {
    kind: 'b2b',
    host: '127.0.0.1',
    domainID: 20184,
    name: 'Harbour',
    settings: {
      rbtSupportModule: 'Normal',
      rbtSignUp: 'Yes',
      chkModules: [
        ...['IMS', 'LMS', 'AMS', 'LearningPath', 'Catalogue', 'Forum'],
        'Competency-Proficiency Framework',
      ],
      chkCourseCompatibility: ['Mobile Offline', 'Mobile Only'],
      txtTopicImageSize: '350px 142px',
      rbtMapEnable: 'Yes',
      txtGoogleMapAPIKey: 'demo-maps-of-harbour',
    },
    staff: 241,
  },
  {
    kind: 'b2c',
    host: '127.0.0.2',
    domainID: 20187,
    name: 'Lighthouse',
    settings: {
      rbtBusinessModel: 'b2c',
      chkLoginWindowPopUpActivation: ['INVESTOR', 'DISTRIBUTOR'],
      rbtAPIRequestMode: 'Advance',
      rbtSupportModule: 'Normal',
      rbtJWTSSO: 'Yes',
      ddlTemplates: 'Template6',
      rbtSignUp: 'Yes',
      rbtIsAdvancedFooter: 'Yes',
      txtFacebookUrl: 'https://social.example/lighthouse',
      txtYoutubeUrl: 'https://films.example/lighthouse',
      txtLinkedInLink: 'https://work.example/lighthouse',
      txtVisit: 'https://lighthouse.example/',
      tfDisclaimer:
        '<p onmouseover="document.title = 1">Courses explain; they give no advice.</p><script>document.title = 2</script><p><a href="javascript:alert(1)">More</a> is told by <a href="https://advice.example/">those who do</a>.</p>',
    },
    partners: { northline: { logoUrl: '/assets/20189/logo.svg' } },
  },
  {
    kind: 'single',
    host: '127.0.0.3',
    domainID: 20188,
    name: 'Orchard',
    settings: {
      rbtCompleteVersionOfLMS: 'No',
      ddlTopicStructure: 'Single Topic Multiple LI',
      ddlChooseRequiringModule: 'elearn',
      rbtCustomActiveDirectory: 'Yes',
      txtCustomActiveDirectoryURL: '{outside}/directory',
    },
  },
  {
    kind: 'external',
    host: '127.0.0.4',
    domainID: 20189,
    name: 'Northline',
    languages: ['de', 'en', 'nl'],
    settings: {
      rbtSupportModule: 'Full',
      txtAuthenticationWebServiceUrl: '{outside}/authentication',
      rbtLeftMenuToggle: 'Closed',
      rbtTakeScreenshots: 'Yes',
      rbtPoweredByCorvaneInfo: 'Yes',
      chkAdminViewTemplate: ['Advance Admin View', 'Old Admin View'],
      chkLoginPopUpText: ['Employees', 'Associates'],
      rbtADFSSSO: 'Yes',
      txtADFSButtonName: 'Company account,Contractor account',
      txtADFSHostUrl: '{outside},{outside}',
      txtSSOAPPID: 'demo-client-of-northline,demo-contractors-of-northline',
      chkSocialSignIn: ['Google', 'Facebook', 'Microsoft', 'LinkedIn'],
      rbtDeepLinkwithautologin: 'Yes',
      chkUserMastersOnRegistration: ['Phone Number'],
      txtOrganizationMasterNameText: 'Supplier',
      rbtOneSignal: 'Yes',
      txtOneSignalAppID: 'demo-push-of-northline',
      txtGoogleProjectNumber: '20189',
      txtGoogleTrackingID: 'demo-analytics-of-northline',
      chkPanels: ['Recent Assignments', 'Banner', 'Calender', 'Ranking'],
      rbtBanner: '50',
      rbtCalendar: '50',
      rbtRanking: '100',
    },
    staff: 9991,
  },
  {
    kind: 'coaching',
    host: '127.0.0.5',
    domainID: 20190,
    name: 'Summit',
    settings: { rbtBusinessModel: 'quenby', rbtSignUp: 'Yes' },
  },
  {
    kind: 'calculator',
    host: '127.0.0.6',
    domainID: 20186,
    name: 'Foundry',
    settings: { chkRankingCriteria: [] },
  },
  {
    kind: 'signup',
    host: '127.0.0.7',
    domainID: 20185,
    name: 'Palm',
    settings: {
      rbtIsNewSignup: 'Yes',
      rbtSignUp: 'Yes',
      rbtIsDomainDropdown: 'Yes',
      txtEmailTo: 'help@palm.example',
      chkRankingCriteria: ['Master Wise'],
      txtAuthenticationWebServiceUrl: '{outside}/authentication',
    },
  },
  {
    kind: 'investors',
    host: '127.0.0.8',
    domainID: 20191,
    name: 'Beacon',
    settings: {
      rbtBusinessModel: 'b2c',
      chkLoginWindowPopUpActivation: ['INVESTOR'],
      rbtLoadMaintenanceMode: 'ON',
      ddlTemplates: 'Template6',
      rbtIsAdvancedFooter: 'Yes',
      brLandingPageBackground: '/assets/20187/sign-in.svg',
      tfAboutUs: '',
      tfPrivacyPolicy: '',
      tfTermsandconditions: '',
      tfMailTo: '',
    },
  },
];

/** The tenants as they are when the server starts. */
export function demoTenants(pages: readonly MenuPage[]): Tenant[] {
  return plans.map(({ settings, partners = {}, staff = 20, ...plan }) => {
    let others: Account[] | undefined;
    return {
      ...plan,
      settings: { ...usualSettings(plan.name, plan.domainID), ...settings },
      accounts: demoAccounts(plan.domainID, plan.name, plan.kind),
      get staff() {
        return (others ??= demoStaff(plan.domainID, plan.name, staff));
      },
      pages,
      partners,
    };
  });
}
