import type {
  FaqInstruction,
  FaqItem,
  HelpIndex,
  HelpSearchResultGroup,
  HelpSection,
  SupportCase,
  SupportDevice,
  TroubleshootingSolution,
} from '@/state/help/types';
import { operation } from './operation';

export interface SupportCaseBody extends SupportCase {
  orgid: string;
  origin: string;
  region?: string;
}

/**
 * Support cases and help pages. In requests, the category id "NULL" stands for entries that aren't about an appliance.
 */
export const HelpApi = {
  createSupportCase: operation<[supportCaseBody: SupportCaseBody]>({
    method: 'POST',
    path: '/support-cases',
    auth: 'bearer',
    body: 'supportCaseBody',
    isNonIdempotent: true,
  }),
  getFaqInstructionsSteps: operation<[faqId: string], FaqInstruction[]>({
    method: 'GET',
    path: '/faq/{faq_id}/instructions-steps',
    auth: 'bearer',
  }),
  getHelpFaq: operation<[], FaqItem[]>({ method: 'GET', path: '/faq', auth: 'bearer' }),
  getHelpSectionsAbout: operation<[], HelpSection[]>({
    method: 'GET',
    path: '/sections-about',
    auth: 'bearer',
  }),
  getHelpSectionsFaq: operation<[deviceCategoryId?: string], HelpSection[]>({
    method: 'GET',
    path: '/sections-faq',
    auth: 'bearer',
    query: ['device_category_id'],
  }),
  getHelpSectionsTroubleshooting: operation<[deviceCategoryId?: string], HelpSection[]>({
    method: 'GET',
    path: '/sections-troubleshooting',
    auth: 'bearer',
    query: ['device_category_id'],
  }),
  getSupportDevices: operation<[], SupportDevice[]>({
    method: 'GET',
    path: '/support-devices',
    auth: 'bearer',
  }),
  getTroubleshootingSolutions: operation<[troubleshootingId: string], TroubleshootingSolution[]>({
    method: 'GET',
    path: '/troubleshooting/{troubleshooting_id}/solutions',
    auth: 'bearer',
  }),
  searchHelp: operation<
    [
      query: string,
      indices: readonly HelpIndex[],
      deviceCategoryId?: readonly string[],
      groupByDeviceCategory?: boolean,
      size?: number,
    ],
    HelpSearchResultGroup[]
  >({
    method: 'GET',
    path: '/search',
    auth: 'bearer',
    lists: 'csv',
    query: ['query!', 'indices!', 'device_category_id', 'group_by_device_category', 'size'],
  }),
};

export const HELP_SERVICE = { service: HelpApi, prismaService: 'help' } as const;
