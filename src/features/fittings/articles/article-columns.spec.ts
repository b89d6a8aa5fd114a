/*
 * Checks which columns each kind of calculator takes for the wish list, and how their values are
 * joined.
 */
import { createCustomizeData } from './article-columns';

/**
 * ArticleNo and articleNo differ only in case, so a mix-up of the two shows in the result.
 */
const row = {
  ArticleNo: 'A1',
  articleNo: 'a1',
  ChildArticleNo: 'C1',
  ChildArticleDescription: 'Side #2',
  ChildQty: '2',
  ProductName: 'Larder',
  ArticleDescription: 'Pivot',
  description: 'Frame</br>wide',
  quantity: '3',
};

// The row is passed twice to show the "#" between articles. A "#" within 'Side #2' becomes a
// blank, hence the two blanks in 'Side  2'.
it.each([
  ['Kitchen > Tall Units', 'A1#A1', '', 'Larder#Larder', '2#2'],
  ['Kitchen > SERLUNA', 'a1#a1', '', 'Frame  wide#Frame  wide', '3#3'],
  ['VELMORA > VELMORA Selector', 'A1#A1', '', 'Pivot#Pivot', '3#3'],
  ['DASQUE', 'A1#A1', 'C1#C1', 'Side  2#Side  2', '2#2'],
])('tells the wish list what %s has found', (path, articles, children, texts, quantities) => {
  expect(createCustomizeData([row, row], path, { domainID: 1, id: 2 })).toEqual({
    ArticleData: articles,
    ChildArticleData: children,
    ChildDescriptionData: texts,
    QuantityData: quantities,
    CalculatorName: path,
    DomainID: 1,
    UserID: 2,
  });
});
