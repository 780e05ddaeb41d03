import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenChange } from '../SpokenChange';
import { BaseSelectorModal, type SelectorFrame } from './BaseSelectorModal';
import {
  DEFAULT_MAX_DIGITS,
  defaultValueConverter,
  getDigitsStringFromNumber,
  getNumberFromDigitsString,
  type ValueConverter,
} from './digits';
import { RangeBar } from './RangeBar';
import { Shake, type ShakeHandle } from './Shake';
import { useSaveTypedValue } from './useSaveTypedValue';
import { useSelectorModalDigits } from './useSelectorModalDigits';
import type { RangeSelectorModalValue, RangeValidator } from './validators';

/** Values are in the stored unit. `valueConverter` converts them to the unit that the user sees. */
export interface RangeSelectorModalProps extends SelectorFrame {
  initialBottomValue?: number;
  initialTopValue?: number;
  suggestedBottomValue?: number;
  suggestedTopValue?: number;
  /** Values at the ends of the bar. They don't limit the input: `validator` does. */
  minValue: number;
  maxValue: number;
  hasReset?: boolean;
  unitSymbol?: string;
  onValueSet?: (range: RangeSelectorModalValue, isChecked: boolean) => void;
  maxDigits?: number;
  numDashes?: number;
  validator?: RangeValidator;
  showErrorShake?: boolean;
  initialIsChecked?: boolean;
  valueConverter?: ValueConverter;
}

type Side = 'bottom' | 'top';

/** Dialog in which the user types a range: a lower and an upper number. Both are optional. */
export function RangeSelectorModal({
  initialBottomValue,
  initialTopValue,
  suggestedBottomValue,
  suggestedTopValue,
  minValue,
  maxValue,
  hasReset = false,
  unitSymbol = '',
  onValueSet,
  maxDigits = DEFAULT_MAX_DIGITS,
  numDashes = maxDigits,
  validator,
  showErrorShake = true,
  initialIsChecked,
  valueConverter = defaultValueConverter,
  ...frame
}: RangeSelectorModalProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  const styles = useStyles();
  const numberVariant = useHasLargeTexts() ? 'largeTitle' : 'largeNumber';
  const common = {
    maxDigits,
    valueConverter,
    numberToString: getDigitsStringFromNumber,
    stringToNumber: getNumberFromDigitsString,
  };
  const bottom = useSelectorModalDigits({
    ...common,
    initialValue: initialBottomValue,
    suggestedValue: suggestedBottomValue,
    initialIsChecked,
  });
  const top = useSelectorModalDigits({
    ...common,
    initialValue: initialTopValue,
    suggestedValue: suggestedTopValue,
  });
  const [selected, setSelected] = useState<Side>('bottom');
  const active = selected === 'bottom' ? bottom : top;
  const range = { bottom: bottom.value, top: top.value };
  const errorMessage = validator?.({ ...range, selected });

  const bottomShake = useRef<ShakeHandle>(null);
  const topShake = useRef<ShakeHandle>(null);
  const save = useSaveTypedValue({
    errorMessage,
    showError() {
      // Show the error. The next digit that the user types then starts a new number.
      active.setShowError(true);
      if (!showErrorShake) return;
      bottomShake.current?.shake();
      topShake.current?.shake();
    },
    accept: () => onValueSet?.(range, bottom.isChecked),
  });
  const reset = () => {
    top.handleReset();
    bottom.handleReset();
  };

  const select = (side: Side) => {
    // Hide the error when the user selects the other number.
    active.setShowError(false);
    setSelected(side);
  };

  const renderSide = (side: Side) => {
    const { digits, hasEdited } = side === 'bottom' ? bottom : top;
    const label = t(side === 'bottom' ? 'below' : 'above');
    const color = side === selected ? 'textPrimary' : 'textSecondary';
    return (
      <PressableOpacity
        role="radio"
        aria-checked={side === selected}
        aria-label={`${label}: ${digits ? digits + unitSymbol : '–'}`}
        onPress={() => select(side)}
        style={styles.side}
      >
        <Shake ref={side === 'bottom' ? bottomShake : topShake} style={styles.number}>
          <Typography variant="headline" color={color}>
            {label}
          </Typography>
          <Typography variant={numberVariant} mode="medium" color={color} textAlign="center">
            {digits || (hasEdited ? '' : '–'.repeat(numDashes))}
            <Typography color="textDisabled">{unitSymbol}</Typography>
          </Typography>
        </Shake>
      </PressableOpacity>
    );
  };
  const renderBound = (bound: number) => (
    <Typography variant="footnote" color="textSecondary">
      {valueConverter.toDisplayValue(bound) + unitSymbol}
    </Typography>
  );

  return (
    <BaseSelectorModal
      {...frame}
      isChecked={bottom.isChecked}
      toggleIsChecked={bottom.toggleIsChecked}
      errorMessage={active.showError ? errorMessage : undefined}
      onReset={hasReset ? reset : undefined}
      onNumberPress={active.handleNumberPress}
      onBackspace={active.handleBackspace}
      onSave={save}
      isSaveDisabled={!!errorMessage}
    >
      <SpokenChange key={selected} text={active.digits && active.digits + unitSymbol} />
      <View role="radiogroup" style={styles.sides}>
        {renderSide('bottom')}
        <View style={styles.divider} />
        {renderSide('top')}
      </View>
      <RangeBar {...range} min={minValue} max={maxValue} />
      <View style={styles.bounds}>
        {renderBound(minValue)}
        {renderBound(maxValue)}
      </View>
    </BaseSelectorModal>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  sides: { flexDirection: 'row', width: '100%', marginVertical: spacing.sm },
  side: { flex: 1 },
  number: { alignItems: 'center' },
  divider: { width: 0.5, backgroundColor: colors.borderPrimary },
  bounds: { flexDirection: 'row', justifyContent: 'space-between', width: '100%', marginTop: spacing.xs },
}));
