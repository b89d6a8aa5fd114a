/*
 * Derives all that is needed to show, order or keep the found articles from two inputs, the rows
 * and the topic path. The path decides which columns are read, since calculators name them
 * differently. From these come the lines for display, the articles for an order and the record for
 * the wish list, each recomputed when an input changes.
 */
import { afterRenderEffect, Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { readVisitor } from '#core/visitor';
import { BomCalHelper, type FlatDataRow } from '../data/bom-cal-helper';
import { lastTopic } from '../data/shop-reply';
import { columnsOf, createCustomizeData, inLines } from './article-columns';
import type { ChosenArticle } from './cart-order';
import { type ArticleAction, DisplayMessageComponent } from './display-message.component';

/** The articles that a calculator has found, with buttons to order or keep them. */
@Component({
  selector: 'app-article-actions',
  templateUrl: './article-actions.html',
  styleUrl: './article-actions.css',
  imports: [DisplayMessageComponent, TranslatePipe],
  host: { id: 'bom_Scroller' },
})
export class ArticleActions extends BaseComponent {
  /** The articles; undefined until all questions are answered. */
  readonly rows = input<readonly FlatDataRow[]>();
  /** The names of the calculator's topics, from the top. */
  readonly path = input.required<string>();
  /** Whether the user may order. */
  readonly enableAddCartBtn = input(true);

  protected readonly running = signal<ArticleAction | undefined>(undefined);
  /**
   * Without the right to order, the cart action is left out and the other two keep their order.
   */
  protected readonly actions = computed((): readonly { id: ArticleAction; text: string }[] => [
    { id: 'wishlist', text: 'ADD_TO_WISH_LIST' },
    ...(this.enableAddCartBtn() ? [{ id: 'cart' as const, text: 'ADD_TO_CART' }] : []),
    { id: 'enquiry', text: 'ENQUIRY' },
  ]);
  /**
   * Shows the number of the part where the calculator has such a column, else that of the article.
   * Missing cells become "", and no rows give no lines.
   */
  protected readonly lines = computed(() => {
    const { article, child, description, quantity } = columnsOf(this.path());
    return (this.rows() ?? []).map((row) => ({
      number: row[child ?? article] ?? '',
      description: inLines(row[description]),
      quantity: row[quantity] ?? '',
    }));
  });
  /**
   * Takes the article's own number even where the lines show a part: a row with ArticleNo 'A1' and
   * ChildArticleNo 'C1' is displayed as 'C1' but ordered as 'A1'.
   */
  protected readonly articles = computed((): readonly ChosenArticle[] => {
    const { article, quantity } = columnsOf(this.path());
    const CalName = lastTopic(this.path());
    return (this.rows() ?? []).map((row) => ({
      ArticleNo: row[article] ?? '',
      quantity: row[quantity] ?? '',
      CalName,
    }));
  });
  /**
   * Takes the whole path as the calculator's name, unlike the articles above, which use its last
   * topic.
   */
  protected readonly record = computed(() =>
    createCustomizeData(this.rows() ?? [], this.path(), readVisitor(this._base._appSessionObject)),
  );

  constructor() {
    super();
    afterRenderEffect({
      write: () => {
        // Waits for rendering, so the lines are in the page before it scrolls. Reading them here
        // makes the effect run again for new results.
        if (this.lines().length > 0) BomCalHelper.scroller();
      },
    });
  }
}
