import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';

/** Kinds of help that a search can include. */
export const Indices = { Faq: 'faq', Troubleshooting: 'troubleshooting' } as const;
export type HelpIndex = (typeof Indices)[keyof typeof Indices];

/** Reasons for contacting support. */
export const CaseReason = {
  HARDWARE_ISSUES: 'HardwareIssues',
  CONNECTIVITY: 'Connectivity',
  CULINARY: 'Culinary',
  OTHER: 'Other',
} as const;

/** Used instead of a category's id for help that isn't about an appliance. */
export const NO_CATEGORY_ID = 'NULL';

export interface AboutVideo {
  about_video_id: string;
  title?: string;
  subtitle?: string;
  photo?: string;
  video?: string;
}

export interface FaqInstructionStep {
  step_id: string;
  title?: string;
  description?: string;
  asset?: { url?: string };
}

export interface FaqInstruction {
  instruction_id: string;
  /** Whether to show the pictures side by side instead of one below the other. */
  horizontal?: boolean;
  description?: string;
  steps?: FaqInstructionStep[];
}

export interface FaqItem {
  faq_id: string;
  question?: string;
  answer?: string;
  asset?: { type?: 'illustration' | 'image'; url?: string };
  link?: { text?: string; icon?: string; url?: string };
  /** Only set in search results. */
  section?: { title?: string };
  instructions?: FaqInstruction[];
}

export interface TroubleshootingSolution {
  solution_id: string;
  issue?: string;
  solution?: string;
}

export interface TroubleshootingItem {
  troubleshooting_id: string;
  title?: string;
  /** Only set in search results. */
  section?: { title?: string };
  solutions?: TroubleshootingSolution[];
}

/** A heading with the entries below it: videos, questions or problems, depending on the page. */
export interface HelpSection {
  title?: string;
  videos?: AboutVideo[];
  faq?: FaqItem[];
  troubleshooting?: TroubleshootingItem[];
}

export interface HelpSearchHit {
  _id: string;
  /**
   * Name of the search index that contains the entry. Begins with "faq" for questions. All other entries are problems.
   */
  _index: string;
  _source: FaqItem | TroubleshootingItem;
}

export interface HelpSearchResultGroup {
  device_category_id: string;
  name?: string;
  hits?: HelpSearchHit[];
}

/** An appliance as the support service has recorded it. */
export interface SupportDevice {
  Name?: string;
  Contact__r?: { Name?: string };
}

export interface SupportCase {
  reason: (typeof CaseReason)[keyof typeof CaseReason];
  description: string;
  phone?: string;
  device_name?: string;
}

export interface HelpSearch {
  query: string;
  indices: readonly HelpIndex[];
  /** If undefined, all categories are searched. */
  deviceCategoryId?: readonly string[];
}

/** State of the request for one entry. A failure contains the payload of the failed action, with the entry's id. */
interface EntryState<Data, Failure> {
  loading: boolean;
  data?: Data;
  error: Failure | null;
}

export interface SolutionsFailure {
  troubleshootingId?: string;
  error: PromiseError;
}

export interface FaqInstructionsFailure {
  faqId?: string;
  error: PromiseError;
}

export type SectionsByCategory = Record<string, HelpSection[]>;

/** Requests for sections, keyed by category, so that a late response doesn't replace another category's data. */
type CategoryRequests = Record<string, EntryState<HelpSection[], PromiseError>>;

/** Empty before the first request. */
type Request<Data> = Partial<PromiseState<Data>>;

export interface HelpSliceState {
  aboutVideosState: Request<HelpSection[]>;
  troubleshootingState: CategoryRequests;
  faqState: CategoryRequests;
  salesforceDevicesState: Request<SupportDevice[]>;
  salesforceCaseState: Request<{ success: true }>;
  searchState: Request<HelpSearchResultGroup[]>;
  solutionsById: Record<string, EntryState<TroubleshootingSolution[], SolutionsFailure>>;
  faqInstructionsById: Record<string, EntryState<FaqInstruction[], FaqInstructionsFailure>>;
}
