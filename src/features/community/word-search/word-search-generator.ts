import { Injectable } from '@angular/core';
import { WordSearch } from './word-search';

/** Makes puzzles. Each page has its own. */
@Injectable()
export class WordSearchGenerator {
  generate(width: number, height: number, words: readonly string[]): WordSearch {
    const search = new WordSearch(width, height);
    search.generate(words);
    return search;
  }
}
