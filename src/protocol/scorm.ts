/** What a SCORM 1.2 course finds as `API`. Packages call it with and without arguments. */
export interface ScormApi {
  /** The data elements as they stand. */
  readonly values: Readonly<Record<string, string>>;
  LMSInitialize(parameter?: string): string;
  LMSGetValue(element?: string): string;
  LMSSetValue(element?: string, value?: unknown): string;
  LMSCommit(parameter?: string): string;
  LMSFinish(parameter?: string): string;
  LMSGetLastError(): string;
  LMSGetErrorString(code?: string | number): string;
  LMSGetDiagnostic(code?: string | number): string;
}
