/*
 * Defines the list of sender addresses and shows it on the shared master page. `openMaster` binds
 * it to `SenderEmailService`, which also supplies the domains that an entry can choose from. The
 * password is of the kind secret, so the list has no column for it. When the user leaves the form
 * without a save, the rows load again.
 */
import { Component, inject } from '@angular/core';
import { audit, domains, ids, isActive, nameAndDescription, rowsOf } from './common-fields';
import { type Master, openMaster } from './master';
import { MasterPage } from './master-page';
import { SenderEmailService } from './sender-email.service';

const senders: Master<SenderEmailService> = {
  title: 'SENDER_EMAILS',
  code: 'senderEmailCode',
  fields: [
    ...nameAndDescription,
    {
      name: 'identifier',
      label: 'IDENTIFIER',
      kind: 'choice',
      isNeeded: true,
      choices: ['{{Admin}}', '{{Support}}', '{{Trainer}}', '{{Others}}'],
    },
    { name: 'email', label: 'EMAIL', isNeeded: true },
    { name: 'password', label: 'MAILBOX_PASSWORD', kind: 'secret' },
    {
      name: 'domainName',
      label: 'DOMAIN',
      kind: 'choice',
      isNeeded: true,
      choices: { ...domains, load: (service) => rowsOf(service.GetDomain()) },
    },
    isActive,
  ],
  blank: {
    ...ids,
    senderEmailCode: '',
    name: '',
    description: '',
    identifier: null,
    email: '',
    password: '',
    domainName: null,
    ...audit,
    isActive: true,
  },
  load: (service, domainID) => service.getEmails(domainID),
  save: (service, record) => service.createEmails(record),
  // `textIDs` concerns saves only: the page's deletion takes the domain straight from the tenant
  // signal, so here it stays a number.
  remove: (service, record) => service.deleteSenderEmail(record),
  says: {
    added: 'Sender Email Added Successfully.',
    updated: 'Sender Email Updated Successfully.',
    deleted: 'Sender Email Deleted Successfully.',
    nothing: 'Please Select Emails',
    taken: ['MODE NAME EXIST', 'Mail name already exist'],
  },
  logs: {
    save: ['senderemails', 'createEmails', 'submit'],
    remove: ['sendemail', 'deleteSenderEmail', 'delete'],
  },
  textIDs: ['refUserID', 'refDomainID'],
};

/** The list of addresses from which mails are sent. */
@Component({
  selector: 'app-senderemails',
  template: '<app-master-page [of]="master" (left)="master.rows.reload()" />',
  imports: [MasterPage],
})
export class SenderEmailsComponent {
  /**
   * The template reloads the rows through this same object, so the list and the reload share one
   * state.
   */
  protected readonly master = openMaster(senders, inject(SenderEmailService));
}
