/*
 * Draws a sideways scrolling row of tags that switch the lines of the graph on and off. The parent
 * owns the visibility: a press reports the key of the line, and the tag changes once the parent
 * passes new props.
 */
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

/**
 * Limits the keys to lines that have a colour, so the lookup in SENSOR_COLORS can't miss.
 */
type SeriesKey = keyof typeof SENSOR_COLORS;

interface Props {
  hasMultiSensorOpen: boolean;
  /** Whether each line is shown, keyed by line. Lines that aren't listed are shown. */
  visibility: Partial<Record<GraphKey, boolean>>;
  /**
   * Lines that have data. Their order here is the order of the tags.
   */
  validSensorKeys: readonly SeriesKey[];
  onToggle: (key: GraphKey) => void;
}

export const GraphSelectionRow = memo(function GraphSelectionRow(props: Props) {
  const { hasMultiSensorOpen, visibility, validSensorKeys, onToggle } = props;
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  const { spacing } = useTheme();
  // The wider type lets includes accept any key below. The target belongs to no sensor, so the
  // filter lets it through separately and its tag remains in both modes.
  const sensors: readonly GraphKey[] = hasMultiSensorOpen ? MULTI_SENSOR_KEYS : SINGLE_SENSOR_KEYS;
  return (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={{
        gap: spacing.s,
        paddingHorizontal: spacing.sm,
        // Enlarges the area in which a finger can press the tags.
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
