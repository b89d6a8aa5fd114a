/** Something that the learner has achieved. */
export interface JourneyRow {
  readonly ModuleName?: string;
  readonly ModuleScore?: number | string;
  /** Day, month, year. */
  readonly CompletionDate?: string;
  readonly ModuleType?: string;
  readonly Year?: number | string;
  readonly Image?: string;
}

/** An achievement in the replies of the portal. */
export interface PortalJourneyRow {
  readonly Name?: string;
  readonly RawScore?: number | string;
  readonly courseCompletionDate?: string;
  readonly moduleType?: string;
  readonly year?: number | string;
}

/** The number of achievements of a kind. */
export interface JourneyCount {
  readonly ModuleType?: string;
  readonly Count: number | string;
}

type JourneyCounts = readonly JourneyCount[] | number | string;

/** The learner's achievements, as the only record of the reply. */
export interface JourneyReply {
  readonly Journey?: readonly JourneyRow[];
  readonly CertificateCount?: JourneyCounts;
  readonly JourneyData?: readonly PortalJourneyRow[];
  readonly OverallData?: JourneyCounts;
}

export interface BadgeRow {
  readonly BadgeName: string;
  readonly Description?: string;
  readonly BadgeImage?: string;
  readonly AchievedOn?: string;
}

export interface CertificateRow {
  /** "LP" for learning paths. */
  readonly moduleType?: string;
  readonly ModuleScore?: string;
  readonly ModuleName: string;
  readonly CompletionDate?: string;
  /** The path of its picture. */
  readonly Image?: string;
}
