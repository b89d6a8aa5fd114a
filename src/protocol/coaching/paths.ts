/** The coaching edition: paths and records. */
export const CoachingEndpointCatalogue = {
  userKeys: {},
  coachKeys: {},
  masterCoachKeys: {},
  sharedKeys: {},
  adminKeys: {},
  chatKeys: {
    Token: 'Coaching/Chat/Token',
    UserConversationList: 'Coaching/Chat/GetUserConversationList',
    UserChatMessages: 'Coaching/Chat/GetUserChatMessages',
    LogMessage: 'Coaching/Chat/LogMessage',
    ManageMessage: 'Coaching/Chat/ManageMessage',
  },
  authentication: {
    GetFields: 'Admin/MasterManagement/FieldConfiguration',
    FieldsValueCheck: 'Admin/UserManagement/CheckUserFieldValue',
    UserAddModify: 'Admin/UserManagement/User',
    loginProcess: 'v1/UserAuthentication/SignIn',
    GetMasterData: 'v1/Organisation/MasterData',
  },
} as const;
