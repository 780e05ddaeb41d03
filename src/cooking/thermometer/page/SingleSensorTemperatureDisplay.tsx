import { memo, type ReactNode, type Ref } from 'react';
import { View } from 'react-native';
import { writeReading } from '@/cooking/thermometer/graphs/live/sampleTexts';
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import { ToldText, useToldTexts } from '@/cooking/thermometer/graphs/plot/toldTexts';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  ref?: Ref<GraphTextHandle>;
  /** In °F. */
  internalTemp: number | undefined;
  ambientTemp: number | undefined;
  targetTemp: number | undefined;
  /** While the probe is not heard, nobody knows what it reads. */
  isHeard: boolean;
}

/** The temperatures above the graph of a cook. */
export const SingleSensorTemperatureDisplay = memo(function SingleSensorTemperatureDisplay({
  ref,
  internalTemp,
  ambientTemp,
  targetTemp,
  isHeard,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const told = useToldTexts(ref);
  const styles = useStyles();
  const write = (temp: number | undefined) =>
    isHeard && temp !== undefined ? writeReading(temp, tempUnit) : NO_READING;
  return (
    <View style={styles.row}>
      <Typography variant="largeNumber">
        <ToldText told={told} sensor={GraphKey.INTERNAL} live={write(internalTemp)} />
      </Typography>
      <View style={styles.columns}>
        <Column label={t('ambient')} color="textDestructiveSecondary">
          <ToldText told={told} sensor={GraphKey.AMBIENT} live={write(ambientTemp)} />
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
