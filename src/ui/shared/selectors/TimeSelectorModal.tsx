import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenChange } from '../SpokenChange';
import { BaseSelectorModal } from './BaseSelectorModal';
import {
  getDigitsStringFromSeconds,
  getSecondsFromDigitsString,
  getTimeDigitsByPlace,
  minutesConverter,
} from './digits';
import { useNumberVariant } from './NumberDisplay';
import { Shake } from './Shake';
import { useValueSelectorDialog, type ValueSelectorProps } from './useValueSelectorDialog';

/** Values are in seconds. */
export type TimeSelectorModalProps = ValueSelectorProps;

/** Dialog to enter hours and minutes. */
export function TimeSelectorModal({
  suggestedValueColor = 'textSecondary',
  ...rest
}: TimeSelectorModalProps) {
  const { t } = useTranslation('common', { keyPrefix: 'timeUnit' });
  const styles = useStyles();
  const variant = useNumberVariant();
  const { digits, hasEdited, display, frame } = useValueSelectorDialog(rest, {
    numberToString: getDigitsStringFromSeconds,
    stringToNumber: getSecondsFromDigitsString,
    valueConverter: minutesConverter,
  });

  const proposedColor = digits ? suggestedValueColor : 'textDisabled';
  const [hours, tens, ones] = getTimeDigitsByPlace(digits);
  const renderDigit = (digit: string, isSignificant: boolean) => (
    <Typography
      variant={variant}
      mode="medium"
      color={isSignificant ? (hasEdited ? 'textPrimary' : proposedColor) : 'textDisabled'}
    >
      {digit}
    </Typography>
  );
  const accessibilityName = `${hours} ${t('hour')} ${tens}${ones} ${t('minute')}`;
  const hasHours = Number(hours) > 0;
  const hasTens = hasHours || tens !== '0';

  return (
    <BaseSelectorModal {...frame}>
      <SpokenChange text={accessibilityName} />
      <Shake ref={display}>
        <View
          role="group"
          accessible={true}
          aria-label={`${rest.title ?? ''}: ${accessibilityName}`}
          style={styles.time}
        >
          <View style={styles.unit}>
            {renderDigit(hours, hasHours)}
            <Typography color="textSecondary">{t('hour').toLowerCase()}</Typography>
          </View>
          <Typography variant={variant} mode="medium" color="textDisabled">
            :
          </Typography>
          <View style={styles.unit}>
            <View style={styles.minutes}>
              {renderDigit(tens, hasTens)}
              {renderDigit(ones, hasTens || ones !== '0')}
            </View>
            <Typography color="textSecondary">{t('minute').toLowerCase()}</Typography>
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
