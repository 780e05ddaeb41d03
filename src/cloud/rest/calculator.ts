/*
 * Declares the read requests for calculator presets as typed operations, all sent as GET. Each
 * operation takes positional arguments, and its tuple type lists them in the same order as the
 * names in `query`. A new parameter therefore has to be added at the same position in both, or
 * values would end up under the wrong names. Names with an exclamation mark are the ones whose
 * argument is required in the tuple. The list format is set only for the two operations that
 * accept arrays.
 */
import type {
  CalculatorNodes,
  CalculatorResultOption,
  CalculatorSearchResponse,
  CalculatorType,
} from '@/state/calculator/types';
import { operation } from './operation';

/**
 * Operations of the calculator service, which has the presets of all appliances. Lists are sent as a single value. No
 * operation requires a signed-in user.
 */
export const CalculatorApi = {
  calculatorSearch: operation<
    [
      query: string,
      version: string,
      calculatorType: string,
      sectionName?: readonly string[],
      sectionKey?: readonly string[],
      includeSuggestion?: boolean,
      fullPathSearch?: boolean,
      size?: number,
    ],
    CalculatorSearchResponse
  >({
    method: 'GET',
    path: '/search',
    lists: 'csv',
    query: [
      'query!',
      'version!',
      'calculator_type!',
      'section_name',
      'section_key',
      'include_suggestion',
      'full_path_search',
      'size',
    ],
  }),
  getAppTree: operation<
    [
      ids?: readonly string[],
      path?: readonly string[],
      levels?: number,
      version?: string,
      calculatorType?: string,
    ],
    CalculatorNodes
  >({
    method: 'GET',
    path: '/app-tree-paginate',
    lists: 'csv',
    query: ['ids', 'path', 'levels', 'version', 'calculator_type'],
  }),
  getCalculatorTypes: operation<
    [
      deviceCategoryId: string,
      type: 'app',
      includeActiveVersion: boolean,
      appVersion: string,
      firmwareVersion: string,
    ],
    CalculatorType[]
  >({
    method: 'GET',
    path: '/calculator-types',
    query: ['device_category_id!', 'type!', 'include_active_version!', 'app_version!', 'firmware_version!'],
  }),
  getResultOptions: operation<
    [includeSubresults?: boolean, calculatorType?: string],
    CalculatorResultOption[]
  >({
    method: 'GET',
    path: '/result-options',
    query: ['include_subresults', 'calculator_type'],
  }),
};

/**
 * `as const` keeps the service name as a literal type instead of widening it to string.
 */
export const CALCULATOR_SERVICE = { service: CalculatorApi, prismaService: 'calculator' } as const;
