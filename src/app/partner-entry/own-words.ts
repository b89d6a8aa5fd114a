/** First words of this system's own addresses, whether or not a page opens there. */
const words = `
  404 OJTModule aboutus accomplishments actionplan addmodifybanner addmodifychecklistgroup
  addmodifycourse addmodifylibrary addmodifysplash addvenue admin annualcertification
  anticorruptionpolicy approot assess assessment assignbyimport assigncoursebyexcel
  assignlibrarybyexcel assignlpbyexcel attendanceupload audience authority b2b b2c b2caboutus
  b2cadminsso b2canticorruptionpolicy b2cdisclaimer b2cdistributor b2chelp b2chome
  b2cinvestorregistration b2cnotfound b2croot b2csecurityandprivacy b2ctermsandcondition
  b2cthirdpartylogin badgerules badges blendedlearningpath bomcalhome bomcalwishlist
  brenholtcmsdashboard calculator catalogue changepassword checklistgroups classroomtraining
  clearhistory cmworkplace coachingpackages communication companies competency compliancehead
  compliancemanager contact coupons coursesearch coursetopics dashboard deeplinkurl disclaimer
  doorweight download effectcontrol elearn employeeengagement equivalence equivalencelist error
  faq faqadmin feedback feedbackimport feedbacksurvey forgotpassword forum gamification global
  globalsearch help home implementationcontrol importdownload index initiatesso initiator
  interventions jwtauthenticate kitchenfittings launchassessment launchmedia launchscorm
  leaderboard learningpath learningpathreport learningpathsummaryreport library librarytopics lna
  lnacp login logout mailconfirmation managepassword managerfeedback masterdata masterlearningpath
  modifycoursestatus modifydeletebanner modifydeletesplash modifylibrarystatus moodometer
  multiplayergame newproductrequest newreqpage newsandannouncement newsandannouncementlist ojt
  ojtmodule passwordmanagement qrcodescanner quenby rankers rankingmanagement recommendation
  redirect references report reportdownload reports requests rootederror search searchassess
  searchcourse searchlibrary searchlp searchtraining searchtrainingattend securityandprivacy
  securityprivacy selector serlunaconfigurator setnewpassword sso subpagelist supplier support
  supportmanagement survey tenant termsandcondition termsandconditions thirdparty tmsassign
  trainerimport undertaking unsubscribe updatecoursestatus updatecoursestatusdetails user users
  usersearch velmora venueimport venuelist videos widgets words workplace worldmap xrq xrquser
`;

/** Whether an address that begins so is one of ours, though it names no page. */
export function isOwnWord(word: string): boolean {
  // Compares whole words and heeds capitals, which is why both "OJTModule" and "ojtmodule" are
  // listed; "course" is not found, although "coursesearch" is. The list begins and ends with a
  // line break, so splitting it yields an empty string at either end. The empty word therefore
  // counts as one of ours, and PartnerEntry, which passes '' when the address has no words,
  // doesn't look for a partner without a name. A word missing from the list would be tried as a
  // partner's name and stored as such on tenants that have partners.
  return words.split(/\s+/).includes(word);
}
