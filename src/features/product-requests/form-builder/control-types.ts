/*
 * Loads the kinds of answers that a question can have, as a list that is empty until the reply is
 * there. The loading belongs to the page of `QuestionSaves`, and each type is reduced to its code
 * and name.
 */
import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { ControlTypeInfo } from '#protocol/product-requests/forms';
import { QuestionSaves } from './question-saves';
import { XrqAdminService } from './xrq-admin.service';

/** The ways to answer a question, in the server's order. */
@Injectable()
export class ControlTypes {
  private readonly page = inject(QuestionSaves).page;
  private readonly service = inject(XrqAdminService);

  readonly types = this.page.load(
    'getControlsName()',
    () => {
      const { domainID: Ref_Domain_ID, id: UserId } = this.page.visitor;
      // The request also has fields about a user and an enquiry, which stay blank here.
      const nobody = {
        UserCode: '',
        UserType_Id: 0,
        EnquiryStatus_Id: 0,
        EnquiryCode: '',
      } as const;
      // A missing reply or list becomes an empty list, and a missing code or name an empty text.
      return this.service
        .getControlTypes({ UserId, ...nobody, IsFlagged: true, Ref_Domain_ID })
        .pipe(
          map((reply) =>
            (reply?.objFieldControlTypeInfoList ?? []).map(
              ({ ControlTypeCode = '', ControlTypeName = '' }): ControlTypeInfo => ({
                ControlTypeCode,
                ControlTypeName,
              }),
            ),
          ),
        );
    },
    [],
  );
}
