/** The support desk: paths and records. */
export const supportModule = {
  getDepartmentList: 'v1/Support/DepartmentList',
  getIMSReportData: 'Admin/AdminReport/IMSReport',
  getSupportManagerDetailsById: 'Admin/SupportManagement/SupportManagerDetails',
  getSupportManagerList: 'Admin/SupportManagement/SupportManagerList',
  getTicketDetails: 'v1/Support/TicketDetails/',
  getTicketTypePendingClose: 'v1/Support/TicketList',
  postmobileBackendDta: 'v1/Support/MobileBackendData',
  postSupportDepartment: 'Admin/SupportManagement/SupportDepartment',
  postTicketConversation: 'v1/Support/TicketConversation?DomainID=',
  postTicketFullSupport: 'v1/Support/FullSupportTicket',
  postTicketManageClosed: 'v1/Support/CloseTicket?DomainID=',
  postTicketMiniSupport: 'v1/Support/MiniSupportTicket',
  supportManagerDelete: 'Admin/SupportManagement/ManageSupportManager',
} as const;
