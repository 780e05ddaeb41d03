/*
 * Declares the Redux actions that load preset trees, search them and start cooks from a preset. A
 * load is a request followed by a success or a failure, and a failure carries the `PromiseError`
 * that the reducer stores. The outcomes of `getCalculatorData` have their category in `meta`, so
 * that the reducer can record them for that category too. For cooks, `calculatorSetDevice` and
 * `calculatorSetThermometers` carry the settings, while `calculatorSet` and its two outcomes carry
 * the progress of the attempt.
 */
import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { StartCookCommand } from '@/state/device/actions';
import type { ProcessInstructions } from '@/state/process/types';
import type {
  AlertRuleTemplate,
  CalculatorNodes,
  CalculatorResultOption,
  CalculatorSearchResponse,
  CalculatorTreeType,
  CalculatorType,
} from './types';

/**
 * The reducer uses this id as the key for trees by path, search histories and load states, so that
 * data of one category doesn't overwrite another's.
 */
interface Category {
  deviceCategoryId: string;
}

/**
 * An added text may have spaces around it, because the reducer trims it. For a removal, it must
 * equal the stored text: "veal" removes what was added as " veal ", but " veal " doesn't.
 */
type CategoryText = Category & { text: string };
type CategoryFirmware = Category & { firmwareVersion?: string };

/** Values of a preset, as they are sent to the appliance. */
type SendResults = Record<string, unknown>;

interface DeviceStart {
  deviceId: string;
  sendResults: SendResults;
  processInstructions?: ProcessInstructions;
}

/**
 * Starts one preset on several probes. `selectedDevices` has an entry for each probe, and the
 * other fields are shared by all entries. Two probes of one appliance are two entries with the
 * same `deviceId`.
 */
interface ThermometerStart {
  /** `subDeviceId` is the probe's address. The other fields have the same meaning as in `startCook`. */
  selectedDevices: ({ deviceId: string; subDeviceId: string } & Pick<
    StartCookCommand,
    'sessionId' | 'insteadOf'
  >)[];
  /**
   * The alert rules are still templates here. With a `remove_temp` of 130, a condition of
   * "expr(remove_temp - 5)" stands for 125.
   */
  resultData: { sendResults: SendResults; notifications?: AlertRuleTemplate[] };
  processInstructions?: ProcessInstructions;
  historyData?: Record<string, unknown>;
  isFavorite?: boolean;
}

/**
 * The nodes that are found get merged into those already known for the category, so a tree can be
 * loaded piece by piece.
 */
interface PathRequest extends Category {
  paths: string[];
  version?: string;
  calculatorType?: CalculatorTreeType | '';
  levels?: number;
}

/**
 * A test fixes the type strings. Some differ from the creator's name, such as
 * `RETRIEVE_CALCULATOR_SEARCH` for `getCalculatorSearch`, so match on the creator and don't derive
 * the string from its name.
 */
export const calculatorActionCreators = {
  /**
   * Loads the data that the presets of a category need. `byPath` selects preset trees that are keyed by path instead of
   * by node id.
   */
  getCalculatorData: createAction<CategoryFirmware & { byPath?: boolean }>('GET_CALCULATOR_DATA'),
  getCalculatorDataSuccess: createAction('GET_CALCULATOR_DATA_SUCCESS', (category?: Category) => ({
    payload: undefined,
    meta: category,
  })),
  getCalculatorDataFailed: createAction(
    'GET_CALCULATOR_DATA_FAILED',
    (payload: PromiseError, category?: Category) => ({ payload, meta: category }),
  ),
  getCalculatorType: createAction<CategoryFirmware>('GET_CALCULATOR_TYPE'),
  /** The payload is empty if the service has no record for the category. */
  getCalculatorTypeSuccess: createAction<Partial<CalculatorType>>('GET_CALCULATOR_TYPE_SUCCESS'),
  getCalculatorTypeFailed: createAction<PromiseError>('GET_CALCULATOR_TYPE_FAILED'),
  getCalculatorNodes: createAction<{ nodeIds: string[]; levels?: number }>('GET_CALCULATOR_NODES'),
  getCalculatorNodesSuccess: createAction<CalculatorNodes>('GET_CALCULATOR_NODES_SUCCESS'),
  getCalculatorNodesFailed: createAction<PromiseError>('GET_CALCULATOR_NODES_FAILED'),
  getCalculatorNodesByPath: createAction<PathRequest>('GET_CALCULATOR_NODES_BY_PATH'),
  getCalculatorNodesByPathSuccess: createAction<Category & { nodes: CalculatorNodes }>(
    'GET_CALCULATOR_NODES_BY_PATH_SUCCESS',
  ),
  getCalculatorNodesByPathFailed: createAction<PromiseError>('GET_CALCULATOR_NODES_BY_PATH_FAILED'),
  /**
   * Loads the whole preset tree from a file. Ends with `getCalculatorNodesByPathSuccess` or
   * `getCalculatorNodesByPathFailed`.
   */
  getPresetsFile: createAction<Category>('GET_PRESETS_FILE'),
  clearCalculatorNodesByPath: createAction<Category>('CLEAR_CALCULATOR_NODES_BY_PATH'),
  getResultOptions: createAction<{ calculatorType: string }>('GET_RESULT_OPTIONS'),
  getResultOptionsSuccess: createAction<{ calculatorType: string; resultOptions: CalculatorResultOption[] }>(
    'GET_RESULT_OPTIONS_SUCCESS',
  ),
  getResultOptionsFailed: createAction<PromiseError>('GET_RESULT_OPTIONS_FAILED'),
  getCalculatorSearch: createAction<CategoryText>('RETRIEVE_CALCULATOR_SEARCH'),
  getCalculatorSearchSuccess: createAction<CalculatorSearchResponse | undefined>(
    'RETRIEVE_CALCULATOR_SEARCH_SUCCESS',
  ),
  getCalculatorSearchFailed: createAction<PromiseError>('RETRIEVE_CALCULATOR_SEARCH_FAILED'),
  clearCalculatorSearch: createAction('CLEAR_CALCULATOR_SEARCH'),
  addCalculatorSearchHistory: createAction<CategoryText>('ADD_CALCULATOR_SEARCH_HISTORY'),
  removeCalculatorSearchHistory: createAction<CategoryText>('REMOVE_CALCULATOR_SEARCH_HISTORY'),
  clearAllCalculatorSearchHistory: createAction<Category>('CLEAR_ALL_CALCULATOR_SEARCH_HISTORY'),
  calculatorSetDevice: createAction<DeviceStart>('CALCULATOR_SET_DEVICE'),
  calculatorSetThermometers: createAction<ThermometerStart>('CALCULATOR_SET_THERMOMETERS'),
  calculatorSet: createAction('CALCULATOR_SET'),
  calculatorSetSuccess: createAction('CALCULATOR_SET_SUCCESS'),
  calculatorSetFailed: createAction<PromiseError>('CALCULATOR_SET_FAILED'),
  setDoNotShowAgain: createAction<string>('CALCULATOR_PROMPT_SET_DO_NOT_SHOW_AGAIN'),
};
