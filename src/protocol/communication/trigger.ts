/** Sends the mails of events to audiences. All codes are in capitals. */
export interface TriggerAudienceRequest {
  readonly DomainID: number;
  readonly domainName: '';
  readonly Audiene_Code: readonly string[];
  readonly Event_Code: readonly string[];
  readonly Template_Code: readonly string[];
}
