/*
 * Cuts a text at each match and escapes every piece on its own, so the only markup in the result
 * is the `mark` elements added here.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** A text as HTML with each occurrence of the words marked; bind it to `innerHTML`. */
@Pipe({ name: 'highlight' })
export class HighlightPipe implements PipeTransform {
  transform(text: string | null | undefined, term: string): string {
    if (!text) return '';
    if (!term) return escapeHtml(text);
    // The term is matched literally: `a.b` finds `a.b` but not `axb`.
    const words = new RegExp(term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'gi');
    let end = 0;
    let html = '';
    // Matching comes before escaping; in `R&amp;D` the term `r&d` would no longer be found.
    for (const { 0: found, index } of text.matchAll(words)) {
      html += `${escapeHtml(text.slice(end, index))}<mark class='highlight_color_global'>${escapeHtml(found)}</mark>`;
      end = index + found.length;
    }
    return html + escapeHtml(text.slice(end));
  }
}

function escapeHtml(text: string): string {
  // The ampersand goes first, or `<` would end as `&amp;lt;`.
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;');
}
