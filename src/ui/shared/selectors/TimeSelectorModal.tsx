import { useRef } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { BaseSelectorModal } from './BaseSelectorModal';
import { getDigitsStringFromSeconds, getSecondsFromDigitsString, getTimeDigitsByPlace } from './digits';
import { useNumberVariant } from './NumberDisplay';
import type { ValueSelectorProps } from './NumberSelectorModal';
import { Shake, type ShakeHandle } from './Shake';
import { useSelectorModalDigits } from './useSelectorModalDigits';
import { useSelectorSave } from './useSelectorSave';

/** Its values are seconds. */
export type TimeSelectorModalProps = ValueSelectorProps;

/** Asks for hours and minutes. */
export function TimeSelectorModal({
  initialValue,
  suggestedValue,
  suggestedValueColor = 'textDisabled',
  hasReset = false,
  onValueSet,
  validator,
  showErrorShake = true,
  initialIsChecked,
  ...frame
}: TimeSelectorModalProps) {
  const { t } = useTranslation('common', { keyPrefix: 'timeUnit' });
  const styles = useStyles();
  const variant = useNumberVariant();
  const display = useRef<ShakeHandle>(null);
  const entry = useSelectorModalDigits({
    validator,
    initialValue,
    suggestedValue,
    initialIsChecked,
    numberToString: getDigitsStringFromSeconds,
    stringToNumber: getSecondsFromDigitsString,
  });
  const { digits, hasEdited, errorMessage, isChecked, toggleIsChecked } = entry;
  const save = useSelectorSave({
    errorMessage,
    refuse() {
      entry.setShowError(true);
      if (showErrorShake) display.current?.shake();
    },
    accept: () => onValueSet?.(entry.value, isChecked),
  });

  const proposedColor = digits ? suggestedValueColor : 'textDisabled';
  const [hours, tens, ones] = getTimeDigitsByPlace(digits);
  const drawPlace = (digit: string, isSignificant: boolean) => (
    <Typography
      variant={variant}
      mode="medium"
      color={isSignificant ? (hasEdited ? 'textPrimary' : proposedColor) : 'textDisabled'}
    >
      {digit}
    </Typography>
  );
  const hasHours = Number(hours) > 0;
  const hasTens = hasHours || tens !== '0';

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
      <Shake ref={display}>
        <View
          role="status"
          accessible={true}
          aria-label={`${frame.title ?? ''}: ${hours} ${t('hour')} ${tens}${ones} ${t('minute')}`}
          style={styles.time}
        >
          <View style={styles.unit}>
            {drawPlace(hours, hasHours)}
            <Typography color="textDisabled">{t('hour').toLowerCase()}</Typography>
          </View>
          <Typography variant={variant} mode="medium" color="textDisabled">
            :
          </Typography>
          <View style={styles.unit}>
            <View style={styles.minutes}>
              {drawPlace(tens, hasTens)}
              {drawPlace(ones, hasTens || ones !== '0')}
            </View>
            <Typography color="textDisabled">{t('minute').toLowerCase()}</Typography>
          </View>
        </View>
      </Shake>
    </BaseSelectorModal>
  );
}

const useStyles = makeStyles(() => ({
  time: { flexDirection: 'row' },
  unit: { alignItems: 'center' },
  minutes: { flexDirection: 'row' },
}));
