/*
 * Gives administrators the list of their tenant's authorities. The reply is wrapped in `onPages`,
 * with the view right and the page of that list, and each row carries the authority's number
 * twice, as ID and as AuthorityID.
 */
import { onPages } from '#demo-server/menu-rights';
import type { Subject } from '#demo-server/world';
import { type AuthorityRow, rightsManagement } from '#protocol/users';

const { AuthorityManagement } = rightsManagement;
const pages = ['authority/list'];

export const authorities: Subject = {
  administrators: {
    [`GET ${AuthorityManagement.AuthorityList}`]: onPages('view', pages, ({ tenant }) =>
      tenant.authorities.map(({ authorityID, authorityName, authorityType }): AuthorityRow => ({
        ID: authorityID,
        AuthorityID: authorityID,
        AuthorityName: authorityName,
        AuthorityType: authorityType,
      })),
    ),
  },
};
