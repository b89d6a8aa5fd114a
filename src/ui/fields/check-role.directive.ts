/*
 * Loads the rights for one menu id when the host element is initialised, keeps them and emits them
 * to the page. A later change of the id loads nothing new.
 */
import { Directive, inject, input, type OnInit, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CommonService } from '#core/common.service';
import type { MenuRole } from '#protocol/tenant-settings/paths';

/** Hands a page the rights of one menu entry, once. */
@Directive({ selector: '[check-role]' })
export class CheckRoleDirective implements OnInit {
  private readonly commonService = inject(CommonService);

  readonly menuID = input.required<number>();
  readonly roles = output<MenuRole[]>();
  userRoles: MenuRole[] = [];

  /**
   * Required inputs can't be read in the constructor yet. If loading fails, nothing is emitted and
   * userRoles stays empty.
   */
  ngOnInit(): void {
    this.read().catch(() => undefined); // without rights nothing is allowed
  }

  private async read(): Promise<void> {
    const domainID = Number(this.commonService.domainID);
    const rows = await firstValueFrom(this.commonService.getUserMenuRoles(domainID, this.menuID()));
    this.userRoles = await this.commonService.processedRolesObj(rows);
    this.roles.emit(this.userRoles);
  }
}
