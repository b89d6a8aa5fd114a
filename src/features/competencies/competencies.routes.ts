/*
 * Maps addresses to the pages of this feature, in one list for learners and one for
 * administrators. Each component is loaded through a dynamic import when its route is first
 * opened, so listing a page here doesn't load its code. Paths are relative to the place where the
 * lists are mounted and therefore have no leading slash.
 */
import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

/** The title for the router, which differs from those that people read. */
const ojt = 'OJT';

/** The pages of competencies, needs analysis and learning at work. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    ...nestedPage(
      'OJTModule',
      () => import('./on-the-job/ojt-index.component').then((file) => file.OjtIndexComponent),
      [
        {
          path: 'form/:sssignment_Code/:ojtname',
          data: { breadcrumb: 'On Job Training', title: ojt },
          // Both parts of the address are required: "form/12/Welding" gives "12" as
          // sssignment_Code and "Welding" as ojtname. The router hands the values over under
          // exactly these names, so a change of spelling must also be made wherever they are read.
          // A slash within a value has to be escaped, or it would count as a further part.
          loadComponent: () =>
            import('./on-the-job/ojt-task-form.component').then(
              (file) => file.OjtTaskFormComponent,
            ),
        },
      ],
    ),
    data: { breadcrumb: 'Index', title: ojt },
  },
  {
    path: 'lna',
    data: { title: 'Lna', breadcrumb: '' },
    loadComponent: () =>
      import('./training-requests/lna.component').then((file) => file.LnaComponent),
  },
  {
    path: 'lnacp',
    // The router compares whole parts of an address, so "lna" above doesn't catch "lnacp". This
    // route sets no title or breadcrumb.
    loadComponent: () => import('./ratings/lna-cp.component').then((file) => file.LnaCpComponent),
  },
];
/**
 * These entries carry no data, so a title or breadcrumb isn't set here for them.
 */
export const adminRoutes: Routes = [
  {
    path: 'competency/types',
    loadComponent: () =>
      import('./masters/competancy-type-management.component').then(
        (file) => file.CompetancyTypeManagementComponent,
      ),
  },
  {
    path: 'competency/list',
    loadComponent: () =>
      import('./masters/competancy-management.component').then(
        (file) => file.CompetancyManagementComponent,
      ),
  },
  {
    path: 'competency/proficiencies',
    loadComponent: () =>
      import('./masters/proficiency-management.component').then(
        (file) => file.ProficiencyManagementComponent,
      ),
  },
  {
    path: 'competency/mapping',
    loadComponent: () =>
      import('./masters/competancy-proficiency-mapping.component').then(
        (file) => file.CompetancyProficiencyMappingComponent,
      ),
  },
  {
    path: 'competency/import',
    // Class names here are spelled both "Competency" and "Competancy". Each must match the export
    // of its file, which the type check enforces.
    loadComponent: () =>
      import('./framework-import/competency-proficiency-import.component').then(
        (file) => file.CompetencyProficiencyImportComponent,
      ),
  },
  {
    path: 'competency/mastermapping',
    loadComponent: () =>
      import('./master-mapping/competancy-master-mapping.component').then(
        (file) => file.CompetancyMasterMappingComponent,
      ),
  },
  {
    path: 'lna/trainings',
    loadComponent: () =>
      import('./trainings/training-add.component').then((file) => file.TrainingAddComponent),
  },
  {
    path: 'lna/roletraining',
    loadComponent: () =>
      import('./role-trainings/role-training.component').then((file) => file.RoleTrainingComponent),
  },
  {
    path: 'lna/uploadmapping',
    // The path doesn't tell the folder: this page and the question bank below both come from
    // position-sheet.
    loadComponent: () =>
      import('./position-sheet/search-training.component').then(
        (file) => file.SearchTrainingComponent,
      ),
  },
  {
    path: 'lna/questionbank',
    loadComponent: () =>
      import('./position-sheet/survey-question-bank.component').then(
        (file) => file.SurveyQuestionBankComponent,
      ),
  },
  {
    path: 'lna/report',
    loadComponent: () =>
      import('./training-decisions/lna-report.component').then((file) => file.LnaReportComponent),
  },
  {
    path: 'ojt/importforms',
    loadComponent: () =>
      import('./job-forms/ojt-excel.component').then((file) => file.OjtExcelComponent),
  },
  {
    path: 'ojt/assignforms',
    loadComponent: () =>
      import('./job-forms/ojt-form.component').then((file) => file.OjtFormComponent),
  },
];
