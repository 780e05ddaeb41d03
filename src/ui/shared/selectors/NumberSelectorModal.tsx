import { useRef } from 'react';
import type { ColorName } from '@/ui/design/tokens/colors';
import { BaseSelectorModal, type SelectorFrame } from './BaseSelectorModal';
import { getDigitsStringFromNumber, getNumberFromDigitsString, type ValueConverter } from './digits';
import { NumberDisplay } from './NumberDisplay';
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

export interface NumberSelectorModalProps extends ValueSelectorProps {
  unitSymbol?: string;
  maxDigits?: number;
  valueConverter?: ValueConverter;
}

/** Asks for a whole number. */
export function NumberSelectorModal({
  initialValue,
  suggestedValue,
  suggestedValueColor,
  hasReset = false,
  onValueSet,
  unitSymbol,
  validator,
  maxDigits,
  showErrorShake = true,
  initialIsChecked,
  valueConverter,
  ...frame
}: NumberSelectorModalProps) {
  const display = useRef<ShakeHandle>(null);
  const entry = useSelectorModalDigits({
    validator,
    initialValue,
    suggestedValue,
    maxDigits,
    initialIsChecked,
    valueConverter,
    numberToString: getDigitsStringFromNumber,
    stringToNumber: getNumberFromDigitsString,
  });
  const { errorMessage, isChecked, toggleIsChecked } = entry;
  const save = useSelectorSave({
    errorMessage,
    refuse() {
      entry.setShowError(true);
      if (showErrorShake) display.current?.shake();
    },
    accept: () => onValueSet?.(entry.value, isChecked),
  });

  return (
    <BaseSelectorModal
      {...frame}
      {...{ isChecked, toggleIsChecked }}
      errorMessage={entry.showError ? errorMessage : undefined}
      onReset={hasReset ? entry.handleReset : undefined}
      onNumberPress={entry.handleNumberPress}
      onBackspace={entry.handleBackspace}
      onSave={save}
      isSaveDisabled={!!errorMessage}
    >
      <NumberDisplay
        ref={display}
        label={frame.title ?? ''}
        digits={entry.digits}
        hasEdited={entry.hasEdited}
        {...{ maxDigits, unitSymbol, suggestedValueColor }}
      />
    </BaseSelectorModal>
  );
}
