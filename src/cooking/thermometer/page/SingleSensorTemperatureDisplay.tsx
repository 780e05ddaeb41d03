/*
 * Shows the internal temperature in large type, with the ambient and target temperatures in two
 * columns beside it. The first two are live readings that a graph can replace through the ref:
 * useScrubTexts turns it into the texts that each ScrubText prefers or ignores in favour of its
 * live one. The target isn't measured, so it bypasses this and stays visible while the probe is
 * disconnected.
 */
import { memo, type ReactNode, type Ref } from 'react';
import { View } from 'react-native';
import { formatReading } from '@/cooking/thermometer/graphs/live/sampleTexts';
import { ScrubText, useScrubTexts } from '@/cooking/thermometer/graphs/plot/scrubTexts';
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  /**
   * Goes to useScrubTexts and not to a view, so its holder gets a handle for the texts and no
   * native element.
   */
  ref?: Ref<GraphTextHandle>;
  /** In °F. */
  internalTemp: number | undefined;
  ambientTemp: number | undefined;
  targetTemp: number | undefined;
  /** Whether the probe is connected. If it isn't, its readings are unknown. */
  isConnected: boolean;
}

/** Temperatures above a cook's graph. */
export const SingleSensorTemperatureDisplay = memo(function SingleSensorTemperatureDisplay({
  ref,
  internalTemp,
  ambientTemp,
  targetTemp,
  isConnected,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  // Undefined as long as the setting has no data. The formatters receive it as it is.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const scrubTexts = useScrubTexts(ref);
  const styles = useStyles();
  // The test is against undefined, so a reading of 0 is formatted like any other. Without a
  // connection, even a temperature that is still passed in becomes NO_READING.
  const formatTemp = (temp: number | undefined) =>
    isConnected && temp !== undefined ? formatReading(temp, tempUnit) : NO_READING;
  return (
    <View style={styles.row}>
      <Typography variant="largeNumber">
        <ScrubText scrubTexts={scrubTexts} sensor={GraphKey.INTERNAL} live={formatTemp(internalTemp)} />
      </Typography>
      <View style={styles.columns}>
        <Column label={t('ambient')} color="textDestructiveSecondary">
          <ScrubText scrubTexts={scrubTexts} sensor={GraphKey.AMBIENT} live={formatTemp(ambientTemp)} />
        </Column>
        <Column label={t('target')} color="textDestructionPrimary">
          {targetTemp ? formatTemperature({ temp: targetTemp, tempUnit, shouldShowUnit: false }) : NO_READING}
        </Column>
      </View>
    </View>
  );
});

interface ColumnProps {
  label: string;
  color: ColorName;
  /**
   * A node and not a string, because the ambient column holds a ScrubText.
   */
  children: ReactNode;
}

const Column = ({ label, color, children }: ColumnProps) => (
  <View style={useStyles().column}>
    <Typography variant="caption1" color="textSecondary">
      {label}
    </Typography>
    <Typography variant="headline" color={color}>
      {children}
    </Typography>
  </View>
);

/**
 * If large texts don't fit side by side, the columns wrap below the internal temperature. Only
 * columnGap is set, so no extra space appears between the wrapped lines.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    columnGap: spacing.sm,
    paddingHorizontal: spacing.sm,
  },
  columns: { flexDirection: 'row', gap: spacing.sm, paddingBottom: spacing.s },
  column: { alignItems: 'center' },
}));
