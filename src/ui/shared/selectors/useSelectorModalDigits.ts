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
  /** Initial value. It is treated as if the user had typed it. */
  initialValue?: number;
  /** Value that is shown as a suggestion until the user types something. */
  suggestedValue?: number;
}

interface Options extends Start {
  /** Returns an error message if the value is invalid. */
  validator?: (value: number) => string | undefined;
  numberToString: (value: number) => string;
  stringToNumber: (digits: string) => number;
  maxDigits?: number;
  initialIsChecked?: boolean;
  valueConverter?: ValueConverter;
}

interface Entry {
  digits: string;
  /** Whether the digits count as typed by the user. */
  hasEdited: boolean;
  /** Whether to show the error message, because the user tried to save an invalid value. */
  showError: boolean;
  errorMessage?: string;
  value?: number;
  /** The value that the app has stored before the dialog opened. */
  stored?: number;
}

const empty: Entry = { digits: '', hasEdited: false, showError: false };

/** State of one value that is typed digit by digit. */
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
    // Don't convert an empty input. It is 0 in every unit, but 0 °C would become 32 °F.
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
    reinitialize: (next: Start) => setEntry(begin(next)),
  };
}
