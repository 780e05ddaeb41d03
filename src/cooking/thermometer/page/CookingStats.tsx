/*
 * Shows three figures of a running cook in a row and dims them if there is an error. CookingStats
 * turns the raw numbers into texts and picks the colours, and CookingStat only lays out a label
 * above its value. The colour of the ambient temperature follows flags from CookingStatusContext,
 * so it only changes beneath a CookingStatusProvider.
 */
import { memo, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { ERROR_OPACITY } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { CookingStatusContext } from './CookingStatusProvider';

const UNKNOWN = '---';

interface StatProps {
  label: string;
  value: string;
  color: ColorName;
}

/**
 * All props are strings, so memo skips the render when a new reading results in the same text and
 * colour.
 */
export const CookingStat = memo(function CookingStat({ label, value, color }: StatProps) {
  return (
    <View style={styles.stat}>
      <Typography variant="footnote" color="textSecondary" textAlign="center">
        {label}
      </Typography>
      <Typography variant="title1" mode="medium" color={color} textAlign="center">
        {value}
      </Typography>
    </View>
  );
});

interface Props {
  /** In seconds. */
  estimatedRemain: number | undefined;
  /** In °F. */
  ambientTemp: number | undefined;
  /**
   * Formatted in the same way as the ambient temperature, so it must be in °F too.
   */
  targetTemp: number | undefined;
  hasError?: boolean;
}

/** Remaining time, target, and temperature around the food. */
export const CookingStats = memo(function CookingStats({
  estimatedRemain,
  ambientTemp,
  targetTemp,
  hasError = false,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'probeStatusCard' });
  // Undefined until the setting is available, so formatTemperature has to cope with a missing
  // unit.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { isAmbientRise, isAmbientDrop } = useContext(CookingStatusContext);
  const { spacing } = useTheme();
  const format = (temp: number | undefined) =>
    temp ? formatTemperature({ temp, tempUnit, shouldShowUnit: false }) : UNKNOWN;

  // Colour while the temperature neither rises nor drops notably. If both flags were set, the rise
  // would win.
  let ambientColor: ColorName = 'textDestructiveSecondary';
  if (isAmbientRise) ambientColor = 'textDestructionPrimary';
  else if (isAmbientDrop) ambientColor = 'textAccent5';
  // The remaining time is compared with undefined, so 0 seconds still appears as a time. The
  // translation receives the plain number of seconds and has to turn it into a readable duration.
  return (
    <View style={[styles.row, { gap: spacing.s, opacity: hasError ? ERROR_OPACITY : 1 }]}>
      <CookingStat
        label={t('estimatedRemain')}
        value={estimatedRemain === undefined ? UNKNOWN : t('estimatedRemainValue', { time: estimatedRemain })}
        color="textPrimary"
      />
      <CookingStat label={t('ambient')} value={format(ambientTemp)} color={ambientColor} />
      <CookingStat label={t('target')} value={format(targetTemp)} color="textDestructionPrimary" />
    </View>
  );
});

/**
 * The figures wrap onto another line if they don't fit side by side, for example with enlarged
 * texts.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-around' },
  stat: { alignItems: 'center' },
});
