import { useRef } from 'react';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { SelectorFrame } from './BaseSelectorModal';
import type { ValueConverter } from './digits';
import type { ShakeHandle } from './Shake';
import { useSelectorModalDigits } from './useSelectorModalDigits';
import { useSelectorSave } from './useSelectorSave';
import type { NumberValidator } from './validators';

/** Of every selector of one value. Values are in the unit in which they are kept. */
export interface ValueSelectorProps extends SelectorFrame {
  /** Shown as if it had been typed. */
  initialValue?: number;
  /** Shown until something is typed. */
  suggestedValue?: number;
  suggestedValueColor?: ColorName;
  /** Offers "Clear", after which there is no value. */
  hasReset?: boolean;
  onValueSet?: (value: number | undefined, isChecked: boolean) => void;
  validator?: NumberValidator;
  showErrorShake?: boolean;
  initialIsChecked?: boolean;
}

/** How the value is typed. */
interface Typing {
  numberToString: (value: number) => string;
  stringToNumber: (digits: string) => number;
  maxDigits?: number;
  valueConverter?: ValueConverter;
}

/** A value while it is typed, with the properties of the frame around it. */
export function useValueSelector(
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
  const save = useSelectorSave({
    errorMessage,
    refuse() {
      entry.setShowError(true);
      if (showErrorShake) display.current?.shake();
    },
    accept: () => onValueSet?.(entry.value, isChecked),
  });
  return {
    digits: entry.digits,
    hasEdited: entry.hasEdited,
    /** Of the view that shows the value, which shakes when it is refused. */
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
