import { Service } from '@angular/core';

export interface BreadcrumbEntry {
  readonly label: string;
  readonly params: unknown;
  readonly url: string;
  readonly title: string;
  readonly rootmodule: string;
  readonly iconclass: string;
  readonly isRoot: boolean;
}

/** The trail of the pages that led here. */
@Service()
export class BreadcrumbService {
  breadcrumbs: BreadcrumbEntry[] = [];

  add(
    _label: string,
    _url: string,
    _title: string,
    _rootmodule: string,
    _iconclass: string,
    _reset = false,
    _isRoot = false,
    _params: unknown = '',
  ): void {
    // being built
  }

  clearAll(): void {
    this.breadcrumbs = [];
  }
}
