import { BaseSelectorModal } from './BaseSelectorModal';
import { getDigitsStringFromNumber, getNumberFromDigitsString, type ValueConverter } from './digits';
import { NumberDisplay } from './NumberDisplay';
import { useValueSelectorDialog, type ValueSelectorProps } from './useValueSelectorDialog';

export interface NumberSelectorModalProps extends ValueSelectorProps {
  unitSymbol?: string;
  maxDigits?: number;
  valueConverter?: ValueConverter;
}

/** Dialog to enter a whole number. */
export function NumberSelectorModal({
  suggestedValueColor,
  unitSymbol,
  maxDigits,
  valueConverter,
  ...rest
}: NumberSelectorModalProps) {
  const { digits, hasEdited, display, frame } = useValueSelectorDialog(rest, {
    numberToString: getDigitsStringFromNumber,
    stringToNumber: getNumberFromDigitsString,
    maxDigits,
    valueConverter,
  });
  return (
    <BaseSelectorModal {...frame}>
      <NumberDisplay
        ref={display}
        label={rest.title ?? ''}
        {...{ digits, hasEdited, maxDigits, unitSymbol, suggestedValueColor }}
      />
    </BaseSelectorModal>
  );
}
