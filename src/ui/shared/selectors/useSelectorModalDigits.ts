import { useState } from 'react';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import {
  appendDigit,
  DEFAULT_MAX_DIGITS,
  defaultValueConverter,
  removeLastDigit,
  type ValueConverter,
} from './digits';

interface Start {
  /** Shown as if it had been typed. */
  initialValue?: number;
  /** Shown until something is typed. */
  suggestedValue?: number;
}

interface Options extends Start {
  /** Answers what is wrong with a value. */
  validator?: (value: number) => string | undefined;
  numberToString: (value: number) => string;
  stringToNumber: (digits: string) => number;
  maxDigits?: number;
  initialIsChecked?: boolean;
  valueConverter?: ValueConverter;
}

interface Entry {
  digits: string;
  /** The digits count as typed. */
  hasEdited: boolean;
  /** A value was refused, and the user shall see why. */
  showError: boolean;
  errorMessage?: string;
  value?: number;
  /** What was set before. */
  stored?: number;
}

const empty: Entry = { digits: '', hasEdited: false, showError: false };

/** One value while it is typed, digit by digit. */
export function useSelectorModalDigits({
  validator,
  numberToString,
  stringToNumber,
  maxDigits = DEFAULT_MAX_DIGITS,
  initialIsChecked = false,
  valueConverter = defaultValueConverter,
  ...start
}: Options) {
  const toDigits = (value: number) => numberToString(valueConverter.toDisplayValue(value));

  function type(digits: string, stored: number | undefined): Entry {
    // Nothing typed is 0 in every unit; 0 °C would be 32 °F.
    const value = digits ? valueConverter.toStorageValue(stringToNumber(digits), stored) : 0;
    return { digits, hasEdited: true, showError: false, errorMessage: validator?.(value), value, stored };
  }

  function begin({ initialValue, suggestedValue }: Start): Entry {
    if (initialValue) return type(toDigits(initialValue), initialValue);
    const digits = suggestedValue ? toDigits(suggestedValue) : '';
    return { ...empty, digits, value: suggestedValue, stored: suggestedValue };
  }

  const [entry, setEntry] = useState(() => begin(start));
  const { value: isChecked, toggle: toggleIsChecked } = useBoolean(initialIsChecked);
  const { digits, hasEdited, showError, stored } = entry;

  return {
    ...entry,
    isChecked,
    toggleIsChecked,
    setShowError: (isShown: boolean) => setEntry((current) => ({ ...current, showError: isShown })),
    handleNumberPress(digit: string) {
      const isFresh = !hasEdited || showError;
      setEntry(type(isFresh ? digit : appendDigit(digits, digit, maxDigits), stored));
    },
    handleBackspace: () => setEntry(type(hasEdited ? removeLastDigit(digits) : '', stored)),
    handleReset: () => setEntry({ ...empty, stored }),
    /** Starts anew with other values. */
    reinitialize: (next: Start) => setEntry(begin(next)),
  };
}
