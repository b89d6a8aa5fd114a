/** A topic of the calculators' tree; a leaf is a calculator. Ids come as numbers or as text. */
export interface CalcTopic {
  readonly topicID: number | string;
  /** 0 at the top. */
  readonly parentID: number | string;
  readonly name: string;
  /** The word of the page that shows it. */
  readonly path?: string;
  readonly image?: string;
  readonly sequence?: number | string;
}

/** All combinations of a calculator with the articles that each needs, packed into texts. */
export interface FlatDataRecord {
  readonly CalCode: string;
  readonly InputMaster?: string;
  readonly InputData?: string;
  readonly OutputMaster?: string;
  readonly OutputData?: string;
  readonly IsLatestData?: number | string | boolean;
}

/** A part of what an entry of the wish list stands for. */
export interface ChildArticle {
  readonly ChildArticleNo?: string;
  readonly ChildArticleDescription?: string;
  readonly ChildQty?: number | string;
}

export interface WishListArticle {
  readonly Ref_WishListArticlet_ID: number | string;
  /** The number that the shop and the reports know. */
  readonly ArticleID: string;
  readonly ArticleNo?: string;
  readonly ArticleDescription?: string;
  /** The names of the topics down to the calculator, joined by " > ". */
  readonly CalculatorName?: string;
  readonly ChildData?: readonly ChildArticle[];
}

/** Articles for the wish list: lists joined by "#", in which each place is one article. */
export interface WishListAddRecord {
  readonly ArticleData: string;
  readonly ChildArticleData: string;
  readonly ChildDescriptionData: string;
  readonly QuantityData: string;
  readonly CalculatorName: string;
  readonly DomainID: number | string;
  readonly UserID: number | string;
}

export interface DesignCenter {
  readonly Ref_DesignCenter_ID: number | string;
  readonly DesignCenterName: string;
}

/** A mat that lies in a drawer. */
export interface DrawerMat {
  readonly Ref_DrawerMat_ID: number | string;
  readonly ArticleNo: string;
  readonly Description: string;
  readonly ImageUrl?: string;
}

/** A question about articles, for one of the design centres. */
export interface ArticleEnquiry {
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number;
  readonly Ref_DesignCenter_ID: number | string;
  readonly CalculatorName: string;
  readonly ArticleData: string;
  readonly QuantityData: string;
  readonly Message: string;
}

/** What the web shop says of an ordered article: 1 when it took it, 0 when it doesn't have it. */
export interface ShopArticle {
  readonly ArticleNumber: string;
  readonly Status: number | string;
}

/** A material of a cabinet's door, with its density. */
export interface DoorMaterial {
  readonly Type: string;
  readonly Name: string;
  readonly Value: number | string;
}
