/** An entry in the tree of calculators. One without others below it is a calculator. */
export interface CalcTopic {
  readonly topicID: number | string;
  /** 0 at the top. */
  readonly parentID: number | string;
  readonly name: string;
  /** The word in the address of its page. */
  readonly path?: string;
  readonly image?: string;
  readonly sequence?: number | string;
}

/** The data of a calculator: all combinations with their articles, packed into texts. */
export interface FlatDataRecord {
  readonly CalCode: string;
  readonly InputMaster?: string;
  readonly InputData?: string;
  readonly OutputMaster?: string;
  readonly OutputData?: string;
  readonly IsLatestData?: number | string | boolean;
}

/** An article that belongs to an entry of the wish list. */
export interface ChildArticle {
  readonly ChildArticleNo?: string;
  readonly ChildArticleDescription?: string;
  readonly ChildQty?: number | string;
}

export interface WishListArticle {
  readonly Ref_WishListArticlet_ID: number | string;
  /** The number by which the shop and reports know the article. */
  readonly ArticleID: string;
  readonly ArticleNo?: string;
  readonly ArticleDescription?: string;
  /** The names of the topics down to the calculator, joined by " > ". */
  readonly CalculatorName?: string;
  readonly ChildData?: readonly ChildArticle[];
}

/**
 * Adds articles to the wish list. Their fields are lists joined by "#", with a place for each
 * article.
 */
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

/** A mat for a drawer. */
export interface DrawerMat {
  readonly Ref_DrawerMat_ID: number | string;
  readonly ArticleNo: string;
  readonly Description: string;
  readonly ImageUrl?: string;
}

/** A question about articles, which goes to a design centre. */
export interface ArticleEnquiry {
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number;
  readonly Ref_DesignCenter_ID: number | string;
  readonly CalculatorName: string;
  readonly ArticleData: string;
  readonly QuantityData: string;
  readonly Message: string;
}

/** The shop's reply for an ordered article: 1 if it was accepted, 0 if the shop doesn't have it. */
export interface ShopArticle {
  readonly ArticleNumber: string;
  readonly Status: number | string;
}

/** A material for doors, with its density. */
export interface DoorMaterial {
  readonly Type: string;
  readonly Name: string;
  readonly Value: number | string;
}
