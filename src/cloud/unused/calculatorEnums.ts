/*
 * Lists the fixed texts that such records may hold, one constant object for each field. `as const`
 * keeps each value as a literal type, so unions can be derived from them.
 */
import { CalculatorAppTreeSectionKeyEnum } from '@/cloud/rest/calculatorEnums';

// Values that the app doesn't use, from records of the calculator service.

export const AppTreeResultsV2ReminderTypeEnum = {
  SafetyAlert: 'safety_alert',
  Tip: 'tip',
} as const;

export const CalculatorAppTreeNodeTypeEnum = {
  Root: 'root',
  Internal: 'internal',
  External: 'external',
} as const;

export const CalculatorAppTreeSectionTypeEnum = {
  Regular: 'regular',
  Carousel: 'carousel',
} as const;

export const CalculatorResultOptionResultTypeEnum = {
  Display: 'display',
  Send: 'send',
} as const;

export const CalculatorResultOptionValueTypeEnum = {
  Time: 'time',
  Temp: 'temp',
  SendValue: 'send_value',
} as const;

/**
 * Repeats the values of `CalculatorAppTreeNodeTypeEnum` as a separate object, so a change to one
 * doesn't reach the other.
 */
export const CalculatorSearchSourceNodeTypeEnum = {
  Root: 'root',
  Internal: 'internal',
  External: 'external',
} as const;

/**
 * The same object under a second name, so it follows each change to the original.
 */
export const CalculatorSearchSourceSectionKeyEnum = CalculatorAppTreeSectionKeyEnum;

export const CalculatorSearchSourceSectionTypeEnum = {
  Regular: 'regular',
  Carousel: 'carousel',
} as const;

export const CalculatorTreeVersionCalculatorTypeEnum = {
  Asc: 'ASC',
  Ast: 'AST',
  Aso: 'ASO',
} as const;
