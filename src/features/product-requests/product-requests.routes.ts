import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import { leaveUploads } from '#ui/file-field/leave-uploads';

const enquiries = () =>
  import('./manage-requests/xrq-manage-request.component').then(
    (file) => file.XRQManageRequestComponent,
  );
const enquiryForm = () =>
  import('./enquiry-form/xrq-new-dd-request.component').then(
    (file) => file.XRQNewDDRequestComponent,
  );
const landing = () =>
  import('./landing/newreqpage.component').then((file) => file.NewreqpageComponent);
const exampleList = () =>
  import('./examples/xrquser.component').then((file) => file.XrquserComponent);
const exampleReview = () =>
  import('./examples/xrq-review-page.component').then((file) => file.XrqReviewPageComponent);
const exampleForSuppliers = () =>
  import('./examples/xrq-supplier-page.component').then((file) => file.XRQSupplierPageComponent);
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
];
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
  {
    path: 'addmodifychecklistgroup/:CheckListGroupCode',
    loadComponent: () =>
      import('./checklist-groups/add-modify-checklist-group.component').then(
        (file) => file.AddModifyChecklistGroupComponent,
      ),
  },
];
