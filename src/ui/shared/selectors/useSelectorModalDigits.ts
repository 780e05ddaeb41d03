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

  function type(digits: string): Entry {
    // Nothing typed is 0 in every unit; 0 °C would be 32 °F.
    const value = digits ? valueConverter.toStorageValue(stringToNumber(digits)) : 0;
    return { digits, hasEdited: true, showError: false, errorMessage: validator?.(value), value };
  }

  function begin({ initialValue, suggestedValue }: Start): Entry {
    if (initialValue) {
      // Not what the digits stand for: 145 °F read 63 °C, which are 145.4 °F, and nobody has changed anything.
      const errorMessage = validator?.(initialValue);
      return { ...type(toDigits(initialValue)), errorMessage, value: initialValue };
    }
    return { ...empty, digits: suggestedValue ? toDigits(suggestedValue) : '', value: suggestedValue };
  }

  const [entry, setEntry] = useState(() => begin(start));
  const { value: isChecked, toggle: toggleIsChecked } = useBoolean(initialIsChecked);
  const { digits, hasEdited, showError } = entry;

  return {
    ...entry,
    isChecked,
    toggleIsChecked,
    setShowError: (isShown: boolean) => setEntry((current) => ({ ...current, showError: isShown })),
    handleNumberPress(digit: string) {
      const isFresh = !hasEdited || showError;
      setEntry(type(isFresh ? digit : appendDigit(digits, digit, maxDigits)));
    },
    handleBackspace: () => setEntry(type(hasEdited ? removeLastDigit(digits) : '')),
    handleReset: () => setEntry(empty),
    /** Starts anew with other values. */
    reinitialize: (next: Start) => setEntry(begin(next)),
  };
}
