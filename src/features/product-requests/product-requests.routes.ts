/*
 * Maps addresses of product requests, due diligence and compliance to their page components in two
 * tables, one for learners and one for administrators. Components are reached through functions
 * that call import(), so the code of a page is fetched when the router first needs it and not when
 * these tables are read. A loader that serves several addresses is a shared constant, which keeps
 * those addresses on the same component. Parameter names in the paths, such as enquiryNo, are a
 * contract: other code reads them or builds addresses in the same order.
 */
import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import { leaveUploads } from '#ui/file-field/leave-uploads';

/**
 * Serves both xrq and xrq/managerequest, so the short address opens the same list without a
 * redirect and the address bar keeps what was typed.
 */
const enquiries = () =>
  import('./manage-requests/xrq-manage-request.component').then(
    (file) => file.XRQManageRequestComponent,
  );
/**
 * Shared by the address without an enquiry and the one with a number and a status, for example
 * xrq/newproduct/ENQ2001/1. Both routes carry the leaveUploads guard; another route to this form
 * needs it as well, because guards belong to the route and not to the component.
 */
const enquiryForm = () =>
  import('./enquiry-form/xrq-new-dd-request.component').then(
    (file) => file.XRQNewDDRequestComponent,
  );
const landing = () =>
  import('./landing/newreqpage.component').then((file) => file.NewreqpageComponent);
/**
 * The flatMap below turns each of its two base paths into a pair, the list and a review page under
 * it. From xrquser come xrquser and xrquser/xrqreviewpage/:id.
 */
const exampleList = () =>
  import('./examples/xrquser.component').then((file) => file.XrquserComponent);
/**
 * Reached at three addresses: below both list paths and directly at xrq/xrqreviewpage/:id. The id
 * parameter has the same name in all of them, so the page can read it in one way.
 */
const exampleReview = () =>
  import('./examples/xrq-review-page.component').then((file) => file.XrqReviewPageComponent);
const exampleForSuppliers = () =>
  import('./examples/xrq-supplier-page.component').then((file) => file.XRQSupplierPageComponent);
/**
 * Six addresses end here, one of them with a flag parameter. The enquiry to show isn't part of
 * these paths: the component takes it from the query parameters.
 */
const replies = () => import('./reply/xrq-reply.component').then((file) => file.XrqReplyComponent);

const complianceDashboard = () =>
  import('./compliance/dashboard.component').then((file) => file.DashboardComponent);
const effects = () =>
  import('./compliance/effect-control.component').then((file) => file.EffectControlComponent);
const implementation = () =>
  import('./compliance/implementationcontrol.component').then(
    (file) => file.ImplementationcontrolComponent,
  );
const actionPlan = () =>
  import('./compliance/actionplan.component').then((file) => file.ActionplanComponent);
const workplace = () =>
  import('./compliance/cmworkplace.component').then((file) => file.CmworkplaceComponent);
const requestMap = () =>
  import('./compliance/worldmap.component').then((file) => file.WorldmapComponent);
/**
 * Used in the administrators' table, with and without CheckListGroupCode. The path without a code
 * is the one for a group that doesn't exist yet.
 */
const checklistGroup = () =>
  import('./checklist-groups/add-modify-checklist-group.component').then(
    (file) => file.AddModifyChecklistGroupComponent,
  );

const initiator = () =>
  import('./due-diligence-lists/initiator-request-list.component').then(
    (file) => file.InitiatorRequestListComponent,
  );
const complianceHead = () =>
  import('./due-diligence-lists/compliance-head.component').then(
    (file) => file.ComplianceHeadComponent,
  );
const complianceManager = () =>
  import('./due-diligence-lists/compliance-manager.component').then(
    (file) => file.ComplianceManagerComponent,
  );
/**
 * The stage is optional: one route has a stageType parameter and the other has none, so the
 * component must cope with its absence.
 */
const completed = () =>
  import('./due-diligence-lists/compliance-completed.component').then(
    (file) => file.ComplianceCompletedComponent,
  );
const completedTab = () =>
  import('./due-diligence-lists/compliance-completed-tab.component').then(
    (file) => file.ComplianceCompletedTabComponent,
  );
/**
 * The same form opens below initiator and below compliancehead, so its address tells from which of
 * the two lists somebody came.
 */
const newDueDiligence = () =>
  import('./due-diligence-forms/new-due-diligence-request.component').then(
    (file) => file.NewDueDiligenceRequestComponent,
  );
const questionnaire = () =>
  import('./due-diligence-forms/third-party.component').then((file) => file.ThirdPartyComponent);

/** Product requests, due diligence and compliance. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'xrq', pathMatch: 'full', loadComponent: enquiries },
  { path: 'xrq/managerequest', loadComponent: enquiries },
  { path: 'xrq/newproduct', loadComponent: enquiryForm, canDeactivate: [leaveUploads] },
  {
    path: 'xrq/newproduct/:enquiryNo/:enquiryStatusID',
    loadComponent: enquiryForm,
    canDeactivate: [leaveUploads],
  },
  { path: 'xrq/newreqpage', loadComponent: landing },
  { path: 'newreqpage', loadComponent: landing, data: { standsAlone: true } },
  ...['xrq/xrquser', 'xrquser'].flatMap((path): PageRoute[] => [
    { path, loadComponent: exampleList },
    { path: `${path}/xrqreviewpage/:id`, loadComponent: exampleReview },
  ]),
  { path: 'xrq/xrqreviewpage/:id', loadComponent: exampleReview },
  ...['supplier', 'supplier/supplierpage', 'xrq/supplierpage'].map((path): PageRoute => ({
    path,
    loadComponent: exampleForSuppliers,
  })),
  ...[
    ...['xrq/xrqreply', 'initiator/xrqreply', 'xrq/cmresponse', 'xrq/pgmrequest'],
    ...['xrq/form/:flag', 'xrq/peenquirydecline'],
  ].map((path): PageRoute => ({ path, loadComponent: replies })),
  { path: 'brenholtcmsdashboard', loadComponent: complianceDashboard },
  { path: 'effectcontrol', loadComponent: effects },
  { path: 'implementationcontrol', loadComponent: implementation },
  { path: 'actionplan/:areaID/:strategyID/:TacticID/:planId', loadComponent: actionPlan },
  { path: 'cmworkplace', loadComponent: workplace },
  { path: 'worldmap', loadComponent: requestMap },
  { path: 'initiator', loadComponent: initiator },
  { path: 'initiator/newdd', loadComponent: newDueDiligence },
  { path: 'compliancehead', loadComponent: complianceHead },
  { path: 'compliancehead/newdd', loadComponent: newDueDiligence },
  { path: 'compliancemanager', loadComponent: complianceManager },
  { path: 'compliancemanager/compliancecompleted', loadComponent: completed },
  { path: 'compliancemanager/compliancecompleted/:stageType', loadComponent: completed },
  { path: 'compliancemanager/compliancecompletedtab', loadComponent: completedTab },
  { path: 'thirdparty', loadComponent: questionnaire },
];
/**
 * These paths are relative to wherever the table is mounted. Unlike the learners' table it has the
 * router's own Routes type, and its loaders stand inline where a single route uses them.
 */
export const adminRoutes: Routes = [
  {
    path: 'requests/formbuilder',
    loadComponent: () =>
      import('./form-builder/create-from-scratch.component').then(
        (file) => file.CreateFromScratchComponent,
      ),
  },
  {
    path: 'requests/workflow',
    loadComponent: () =>
      import('./workflows/xrq-admin-workflow.component').then(
        (file) => file.XrqAdminWorkflowComponent,
      ),
  },
  {
    path: 'checklistgroups',
    loadComponent: () =>
      import('./checklist-groups/manage-checklist-group.component').then(
        (file) => file.ManageChecklistGroupComponent,
      ),
  },
  { path: 'addmodifychecklistgroup', loadComponent: checklistGroup },
  { path: 'addmodifychecklistgroup/:CheckListGroupCode', loadComponent: checklistGroup },
];
