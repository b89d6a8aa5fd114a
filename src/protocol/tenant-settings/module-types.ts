/**
 * Holds the paths for app revisions and for purchases of module types. `GetAllDomainList` repeats
 * the path of `multitenancy.getAllDomain`, so change both together.
 */
export const AppRevision = {
  GetAllDomainList: 'v1/DomainSettings/GetAllDomain',
  GetAppRevision: 'Admin/AppRevision/GetAppRevision',
  SetAppRevision: 'Admin/AppRevision/SetAppRevision',
} as const;

export const AssignModuleType = {
  AssignModuleTypePurchase: 'Admin/ModuleType/AssignModuleTypePurchase',
  GetModuleTypePurchase: 'Admin/ModuleType/ModuleTypePurchase',
  ModuleActivitiesPurchase: 'Admin/ModuleType/ModuleActivitiesPurchase',
} as const;
