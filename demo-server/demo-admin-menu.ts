interface Folder {
  readonly name: string;
  /** Addresses below the menu id, by caption. */
  readonly pages: Readonly<Record<string, string>>;
}

/** The menu of the administration. The folders' ids count from 1. */
export const adminMenu: readonly Folder[] = [
  {
    name: 'Users',
    pages: {
      'Search users': 'users/list',
      'Add a user': 'users/addmodify',
      'Import users': 'users/import',
      Masters: 'users/masters',
      'Master data': 'users/masterdata',
      Rights: 'authority/list',
    },
  },
  {
    name: 'Courses',
    pages: {
      'Search courses': 'searchcourse',
      'Add a course': 'addmodifycourse',
      Topics: 'coursetopics',
      'Assign courses': 'coursesearch',
      'Assign by spreadsheet': 'assigncoursebyexcel',
      Library: 'modifylibrarystatus',
    },
  },
  {
    name: 'Learning paths',
    pages: {
      'Learning paths': 'learningpath/list',
      'Blended paths': 'blendedlearningpath/list',
      'Master paths': 'masterlearningpath/list',
      Equivalences: 'equivalencelist',
    },
  },
  {
    name: 'Assessments',
    pages: {
      Assessments: 'assessment/list',
      Questions: 'assess/questionlist',
      'Assign assessments': 'searchassess',
      Unlock: 'assessment/unlock',
    },
  },
  {
    name: 'Classroom training',
    pages: {
      Batches: 'classroomtraining/addmodifytraining',
      'Names of trainings': 'classroomtraining/trainingnames',
      Venues: 'venuelist',
      Attendance: 'searchtrainingattend',
    },
  },
  {
    name: 'Audiences',
    pages: { Audiences: 'audience/list', Rules: 'audience/rules' },
  },
  {
    name: 'Content',
    pages: {
      Banners: 'modifydeletebanner',
      News: 'newsandannouncementlist',
      'Splash pages': 'modifydeletesplash',
      'Questions and answers': 'faqadmin/faqlist',
    },
  },
  {
    name: 'Reports',
    pages: {
      'E-learning': 'reports/elearn/individual',
      Assessments: 'reports/assess/individual',
      'Portal access': 'reports/portalaccess',
    },
  },
  {
    name: 'Communication',
    pages: { Events: 'communication/events', Templates: 'communication/templates' },
  },
  {
    name: 'Tenant',
    pages: {
      Settings: 'tenant/settings',
      Menu: 'tenant/menustructure',
      Holidays: 'tenant/holidays',
    },
  },
];
