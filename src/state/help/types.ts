import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';

/** Which kinds of help a search looks through. */
export const Indices = { Faq: 'faq', Troubleshooting: 'troubleshooting' } as const;
export type HelpIndex = (typeof Indices)[keyof typeof Indices];

/** What somebody writes to the support about. */
export const CaseReason = {
  HARDWARE_ISSUES: 'HardwareIssues',
  CONNECTIVITY: 'Connectivity',
  CULINARY: 'Culinary',
  OTHER: 'Other',
} as const;

/** In place of a category's id, for help that belongs to no appliance. */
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
  /** Pictures side by side instead of one below the other. */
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
  /** Only in search hits. */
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
  /** Only in search hits. */
  section?: { title?: string };
  solutions?: TroubleshootingSolution[];
}

/** A heading with the one list that its page asks for. */
export interface HelpSection {
  title?: string;
  videos?: AboutVideo[];
  faq?: FaqItem[];
  troubleshooting?: TroubleshootingItem[];
}

export interface HelpSearchHit {
  _id: string;
  /** Begins with "faq" for a question; anything else is a problem. */
  _index: string;
  _source: FaqItem | TroubleshootingItem;
}

export interface HelpSearchResultGroup {
  device_category_id: string;
  name?: string;
  hits?: HelpSearchHit[];
}

/** An appliance as the support desk knows it. */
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
  /** Without it, all categories. */
  deviceCategoryId?: readonly string[];
}

/** One entry's request; a failure keeps the failed action's payload, which names the entry. */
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

/** Each category's request, so that a slow answer never takes another category's place. */
type CategoryRequests = Record<string, EntryState<HelpSection[], PromiseError>>;

/** Empty until the request's first phase. */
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
