import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Competencies, needs analysis and on-the-job training. */
export const learnerRoutes: readonly PageRoute[] = [];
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
