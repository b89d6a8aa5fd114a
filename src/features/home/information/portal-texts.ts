import type { TenantText } from './tenant-text.component';

/** The portal's information pages, for customers and visitors. Two of them have fixed texts. */
export const portalTexts: readonly TenantText[] = [
  {
    page: 'aboutus',
    title: 'About Us',
    setting: 'tfAboutUs',
    look: 'app-aboutus',
    icon: 'breadCrumb_aboutus',
    waysBack: ['registration'],
  },
  {
    page: 'anticorruptionpolicy',
    title: 'Anti-Corruption Policy',
    questions: ['BRIBES', 'GIFTS', 'CORRUPTION_REPORT'],
    look: 'app-anticorruptionpolicy',
    icon: 'breadCrumb_anticorruptionpolicy',
    waysBack: ['registration', 'home'],
  },
  {
    page: 'disclaimer',
    title: 'Disclaimer',
    setting: 'tfDisclaimer',
    look: 'app-disclaimer',
    icon: 'breadCrumb_disclaimer',
    waysBack: ['registration', 'home'],
  },
  {
    page: 'help',
    title: 'Help',
    questions: ['NO_CODE', 'MPIN_FORGOTTEN', 'WHICH_NUMBER', 'COUPON', 'LOCKED_OUT'],
    look: 'app-help',
    icon: 'breadCrumb_help',
    waysBack: ['registration', 'home'],
  },
  {
    page: 'securityandprivacy',
    title: 'Security & Privacy',
    setting: 'tfPrivacyPolicy',
    look: 'app-securityandprivacy',
    icon: 'breadCrumb_securityandprivacy',
    waysBack: ['registration', 'home'],
  },
  {
    page: 'termsandcondition',
    title: 'Terms & Condition',
    setting: 'tfTermsandconditions',
    look: 'app-termsandcondition',
    icon: 'breadCrumb_termsandconditions',
    waysBack: ['home'],
  },
];
