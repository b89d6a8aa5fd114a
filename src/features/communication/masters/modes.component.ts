/*
 * Defines the list of modes and shows it on the shared master page. `openMaster` binds the
 * definition to `ModeService` and loads the rows, and the page builds columns, form and deletion
 * from it. The definition names no tenants, so the page offers no choice of one and the rows are
 * those of the visitor's own domain.
 */
import { Component, inject } from '@angular/core';
import { audit, ids, isOffered, nameAndDescription } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { ModeService } from './mode.service';

const modes: Master<ModeService> = {
  title: 'COMMUNICATION_MODES',
  code: 'modeCode',
  fields: [
    ...nameAndDescription,
    {
      name: 'contentType',
      label: 'CONTENT_TYPE',
      kind: 'choice',
      isNeeded: true,
      choices: ['HTML', 'PLAIN'],
    },
    { name: 'isSubjectSupported', label: 'HAS_SUBJECT', kind: 'tick' },
    { name: 'isCcAndBccSupported', label: 'HAS_CC_AND_BCC', kind: 'tick' },
    { name: 'isAttachmentSupported', label: 'HAS_ATTACHMENTS', kind: 'tick' },
    { name: 'isSignatureSupported', label: 'HAS_SIGNATURE', kind: 'tick' },
    isOffered,
  ],
  blank: {
    ...ids,
    modeCode: '',
    name: '',
    description: '',
    contentType: null,
    ...audit,
    isActive: true,
    isDeleted: false,
    isSubjectSupported: false,
    isCcAndBccSupported: false,
    isAttachmentSupported: false,
    isSignatureSupported: false,
  },
  // The domain comes from the open master's tenant signal, which starts as the visitor's domain.
  load: (service, domainID) => service.GetModes(domainID),
  save: (service, record) => service.CreateUpdateMode(record),
  remove: (service, record) => service.DeleteMode(record),
  says: {
    added: 'Mode Added Successfully.',
    updated: 'Mode Updated Successfully.',
    deleted: 'Mode Deleted Successfully.',
    nothing: 'Please Select Modes',
    taken: ['MODE NAME EXIST', 'Mode Name Already Exists.'],
  },
  logs: {
    save: ['mode', 'createNewRecord', 'submit'],
    remove: ['mode', 'delete mode', 'delete'],
  },
};

/** The list of modes, such as e-mail, with the parts that a text can have in each. */
@Component({
  selector: 'app-modes',
  template: '<app-master-page [of]="master" />',
  imports: [MasterPage],
})
export class ModesComponent {
  /**
   * Has to stay a field initializer or move to the constructor, since both `inject` and
   * `openMaster` need Angular's injection context.
   */
  protected readonly master = openMaster(modes, inject(ModeService));
}
