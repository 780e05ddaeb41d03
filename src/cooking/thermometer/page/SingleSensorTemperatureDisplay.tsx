import { memo, type Ref, useImperativeHandle, useState } from 'react';
import { View } from 'react-native';
import { writeReading } from '@/cooking/thermometer/graphs/live/sampleTexts';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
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
}

/** While a finger moves over the graph, what stood there at that time. */
interface Overrides {
  internal?: string;
  ambient?: string;
}

const NONE: Overrides = {};

/** The temperatures above the graph of a cook. */
export const SingleSensorTemperatureDisplay = memo(function SingleSensorTemperatureDisplay({
  ref,
  internalTemp = 0,
  ambientTemp = 0,
  targetTemp = 0,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const [overrides, setOverrides] = useState(NONE);
  const styles = useStyles();
  useImperativeHandle(
    ref,
    () => ({
      internalTextOnChange: (internal) => setOverrides((last) => ({ ...last, internal })),
      ambientTextOnChange: (ambient) => setOverrides((last) => ({ ...last, ambient })),
      resetToDefault: () => setOverrides(NONE),
    }),
    [],
  );
  return (
    <View style={styles.row}>
      <Typography variant="largeNumber">
        {overrides.internal ?? writeReading(internalTemp, tempUnit)}
      </Typography>
      <View style={styles.columns}>
        <Column
          label={t('ambient')}
          value={overrides.ambient ?? writeReading(ambientTemp, tempUnit)}
          color="textDestructiveSecondary"
        />
        <Column
          label={t('target')}
          value={formatTemperature({ temp: targetTemp, tempUnit, shouldShowUnit: false })}
          color="textDestructionPrimary"
        />
      </View>
    </View>
  );
});

const Column = ({ label, value, color }: { label: string; value: string; color: ColorName }) => (
  <View style={useStyles().column}>
    <Typography variant="caption1" color="textSecondary">
      {label}
    </Typography>
    <Typography variant="headline" color={color}>
      {value}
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
