import { memo } from 'react';
import { ScrollView } from 'react-native';
import {
  GraphKey,
  MULTI_SENSOR_KEYS,
  SENSOR_COLORS,
  SINGLE_SENSOR_KEYS,
} from '@/cooking/thermometer/state/sensorKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { SelectionTag } from './SelectionTag';

type SeriesKey = keyof typeof SENSOR_COLORS;

interface Props {
  hasMultiSensorOpen: boolean;
  /** A line that is missing here shows. */
  visibility: Partial<Record<GraphKey, boolean>>;
  validSensorKeys: readonly SeriesKey[];
  onToggle: (key: GraphKey) => void;
}

/** The lines of a cook's graph by name. */
export const GraphSelectionRow = memo(function GraphSelectionRow(props: Props) {
  const { hasMultiSensorOpen, visibility, validSensorKeys, onToggle } = props;
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  const { spacing } = useTheme();
  const sensors: readonly GraphKey[] = hasMultiSensorOpen ? MULTI_SENSOR_KEYS : SINGLE_SENSOR_KEYS;
  return (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={{
        gap: spacing.s,
        paddingHorizontal: spacing.sm,
        // Room for a finger around the tags.
        paddingVertical: spacing.s,
      }}
    >
      {validSensorKeys
        .filter((key) => key === GraphKey.TARGET || sensors.includes(key))
        .map((key) => (
          <SelectionTag
            key={key}
            label={t(key)}
            color={SENSOR_COLORS[key]}
            isActive={visibility[key] ?? true}
            onPress={() => onToggle(key)}
          />
        ))}
    </ScrollView>
  );
});
