import { useRef } from 'react';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { SelectorFrame } from './BaseSelectorModal';
import type { ValueConverter } from './digits';
import type { ShakeHandle } from './Shake';
import { useSaveTypedValue } from './useSaveTypedValue';
import { useSelectorModalDigits } from './useSelectorModalDigits';
import type { NumberValidator } from './validators';

/**
 * Properties of all dialogs in which the user types a single value. Values are in the unit in which the app stores
 * them.
 */
export interface ValueSelectorProps extends SelectorFrame {
  /** Initial value. It is treated as if the user had typed it. */
  initialValue?: number;
  /** Value that is shown as a suggestion until the user types something. */
  suggestedValue?: number;
  suggestedValueColor?: ColorName;
  /** Shows the button "Clear", which removes the value. */
  hasReset?: boolean;
  onValueSet?: (value: number | undefined, isChecked: boolean) => void;
  validator?: NumberValidator;
  showErrorShake?: boolean;
  initialIsChecked?: boolean;
}

/** Functions that convert the value to typed digits and back. */
interface Typing {
  numberToString: (value: number) => string;
  stringToNumber: (digits: string) => number;
  maxDigits?: number;
  valueConverter?: ValueConverter;
}

/** Returns the state of the value that the user types, and the properties for the dialog's frame. */
export function useValueSelectorDialog(
  {
    validator,
    initialValue,
    suggestedValue,
    initialIsChecked,
    hasReset = false,
    onValueSet,
    showErrorShake = true,
    ...frame
  }: Omit<ValueSelectorProps, 'suggestedValueColor'>,
  typing: Typing,
) {
  const display = useRef<ShakeHandle>(null);
  const start = { initialValue, suggestedValue, initialIsChecked };
  const entry = useSelectorModalDigits({ ...typing, ...start, validator });
  const { errorMessage, isChecked, toggleIsChecked } = entry;
  const save = useSaveTypedValue({
    errorMessage,
    showError() {
      entry.setShowError(true);
      if (showErrorShake) display.current?.shake();
    },
    accept: () => onValueSet?.(entry.value, isChecked),
  });
  return {
    digits: entry.digits,
    hasEdited: entry.hasEdited,
    /** Ref for the view that shows the value. The view shakes if the user tries to save an invalid value. */
    display,
    frame: {
      ...frame,
      isChecked,
      toggleIsChecked,
      errorMessage: entry.showError ? errorMessage : undefined,
      onReset: hasReset ? entry.handleReset : undefined,
      onNumberPress: entry.handleNumberPress,
      onBackspace: entry.handleBackspace,
      onSave: save,
      isSaveDisabled: !!errorMessage,
    },
  };
}
