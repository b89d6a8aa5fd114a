/** The fittings calculator: paths and records. */
export const BOM = {
  AddCart: 'v1/BOM/AddCart',
  AddWishList: 'v1/BOM/AddWishList',
  ArticlesNotAvailableInPS: 'v1/BOM/ArticlesNotAvailableInPS',
  CalculatorUsageByUser: 'v1/BOM/CalculatorUsageByUser',
  DeleteWishList: 'v1/BOM/DeleteWishList',
  GetDesignCenterList: 'v1/BOM/GetDesignCenterList',
  GetDoorMaterialValue: 'v1/BOM/GetDoorMaterialValue',
  GetDrawerMat: 'v1/BOM/GetDrawerMat',
  GetFlatData: 'v1/BOM/GetFlatData',
  GetWishList: 'v1/BOM/GetWishList',
  SendMailEnquiry: 'v1/BOM/SendMailEnquiry',
  SendWishListMailToSupport: 'v1/BOM/SendWishListMailToSupport',
} as const;

/**
 * Gives the paths for administering the calculators, which begin with "Admin/" instead of "v1/".
 * They have no slash in front, so the address before them must supply it. Keys can differ from
 * their paths: `ExcelImportProcess` leads to "UploadExcel", while `importProcess` leads to
 * "ImportProcess".
 */
export const BOMAdmin = {
  ExcelImportProcess: 'Admin/BOM/UploadExcel',
  getCalCodeList: 'Admin/BOM/CalCodeList',
  importDesignCenter: 'Admin/BOM/ImportDesignCenter',
  importProcess: 'Admin/BOM/ImportProcess',
  latestExcelData: 'Admin/BOM/LatestExcelData',
  managedesigncenter: 'Admin/BOM/ManageDesignCenter',
} as const;
