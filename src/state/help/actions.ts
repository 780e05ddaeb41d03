/*
 * Defines the actions through which help content, support data and searches are requested and
 * their results reported. Most come in threes: a request, a success with the data and a failure
 * with the error, which the reducer turns into loading, data and error. Where several requests can
 * be open at once, the actions also carry a category or entry id, so that each result reaches its
 * own entry.
 */
import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type {
  FaqInstruction,
  FaqInstructionsFailure,
  HelpSearch,
  HelpSearchResultGroup,
  HelpSection,
  SectionsByCategory,
  SolutionsFailure,
  SupportCase,
  SupportDevice,
  TroubleshootingSolution,
} from './types';

/**
 * Payload of a request for one category's sections. The success payload is instead a record keyed
 * by category, so one response can fill several.
 */
interface OfCategory {
  /**
   * Left out for help about all categories, which `getCategoryKey` stores under a key of its own.
   */
  deviceCategoryId?: string;
}

/**
 * Payload and metadata for a failed request for a category's sections. The category is in `meta`, because the payload
 * is the error.
 */
const sectionsFailed = (error: PromiseError, deviceCategoryId?: string) => ({
  payload: error,
  meta: { deviceCategoryId },
});

/**
 * The type strings are fixed by a test and can differ from the property names, as with
 * `clearHelpTexts`. Creators built with `sectionsFailed` take two arguments: `getFaqFailed(error,
 * '2')` puts the error in `payload` and '2' in `meta`. Failures for solutions and FAQ instructions
 * carry their id inside the payload.
 */
export const helpActionCreators = {
  getAboutVideos: createAction('GET_ABOUT_VIDEOS'),
  getAboutVideosSuccess: createAction<HelpSection[]>('GET_ABOUT_VIDEOS_SUCCESS'),
  getAboutVideosFailed: createAction<PromiseError>('GET_ABOUT_VIDEOS_FAILED'),
  getTroubleshooting: createAction<OfCategory>('GET_TROUBLESHOOTING'),
  getTroubleshootingSuccess: createAction<SectionsByCategory>('GET_TROUBLESHOOTING_SUCCESS'),
  getTroubleshootingFailed: createAction('GET_TROUBLESHOOTING_FAILED', sectionsFailed),
  getSolutions: createAction<{ troubleshootingId?: string }>('GET_SOLUTIONS'),
  getSolutionsSuccess: createAction<{ troubleshootingId?: string; data?: TroubleshootingSolution[] | null }>(
    'GET_SOLUTIONS_SUCCESS',
  ),
  getSolutionsFailed: createAction<SolutionsFailure>('GET_SOLUTIONS_FAILED'),
  getSalesforceDevices: createAction('GET_SALESFORCE_DEVICES'),
  getSalesforceDevicesSuccess: createAction<SupportDevice[]>('GET_SALESFORCE_DEVICES_SUCCESS'),
  getSalesforceDevicesFailed: createAction<PromiseError>('GET_SALESFORCE_DEVICES_FAILED'),
  saveSalesforceCase: createAction<SupportCase>('SAVE_SALESFORCE_CASE'),
  saveSalesforceCaseSuccess: createAction<{ success: true }>('SAVE_SALESFORCE_CASE_SUCCESS'),
  saveSalesforceCaseFailed: createAction<PromiseError>('SAVE_SALESFORCE_CASE_FAILED'),
  getFaq: createAction<OfCategory>('GET_FAQ'),
  getFaqSuccess: createAction<SectionsByCategory>('GET_FAQ_SUCCESS'),
  getFaqFailed: createAction('GET_FAQ_FAILED', sectionsFailed),
  getFaqInstructions: createAction<{ faqId?: string }>('GET_FAQ_INSTRUCTIONS'),
  getFaqInstructionsSuccess: createAction<{ faqId?: string; data?: FaqInstruction[] | null }>(
    'GET_FAQ_INSTRUCTIONS_SUCCESS',
  ),
  getFaqInstructionsFailed: createAction<FaqInstructionsFailure>('GET_FAQ_INSTRUCTIONS_FAILED'),
  searchHelp: createAction<HelpSearch>('SEARCH_HELP'),
  searchHelpSuccess: createAction<HelpSearchResultGroup[]>('SEARCH_HELP_SUCCESS'),
  searchHelpFailed: createAction<PromiseError>('SEARCH_HELP_FAILED'),
  searchHelpClear: createAction('SEARCH_HELP_CLEAR'),
  /** Removes the service's texts after the phone's language has changed. */
  clearHelpTexts: createAction('FORGET_HELP_TEXTS'),
};
