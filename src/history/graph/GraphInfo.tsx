/*
 * Renders the text above the temperature graph: either the status of a running cook, or the time
 * and one reading for each line. Each reading has a resting text, the line's latest temperature,
 * and a ScrubText tied to its sensor key, which shows the value under the finger. The texts are
 * reached through the ref that the parent also gives to the plot. The parent's touch flag only
 * decides between status and readings.
 */
import { memo, type Ref } from 'react';
import { View } from 'react-native';
import type { TempUnit } from '@/base/temperatureUnit';
import { capitalize } from '@/base/text';
import { ScrubText, type ScrubTexts, useScrubTexts } from '@/cooking/thermometer/graphs/plot/scrubTexts';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { HistorySeries } from './historySeries';

/** Status of a running cook, shown above its graph. */
export interface GraphStatus {
  title: string;
  titleColor?: ColorName;
  description?: string;
  icon?: AnyIconName;
  /**
   * Without a handler, the status is plain text that can't be pressed.
   */
  onPress?: () => void;
  disabled?: boolean;
  /** Whether the graph below the status is greyed out. */
  graphDisabled?: boolean;
}

interface Props {
  /**
   * Must be the same ref that the plot gets, or the texts won't follow the finger.
   */
  ref?: Ref<GraphTextHandle>;
  lines: readonly HistorySeries[];
  tempUnit: TempUnit | undefined;
  showMultiSensor?: boolean;
  statusContent?: GraphStatus;
  showLive?: boolean;
  /** Whether the user is touching the graph. */
  isShow: boolean;
}

/**
 * Shows the graph's latest temperatures, or the temperatures under the user's finger. For a running cook, it shows the
 * status until the user touches the graph.
 */
export const GraphInfo = memo(function GraphInfo(props: Props) {
  const { ref, lines, tempUnit, showMultiSensor = false, statusContent, showLive = false, isShow } = props;
  const scrubTexts = useScrubTexts(ref);
  const styles = useStyles();
  // A line needs two points to be drawn, so a single measurement counts as no line.
  const hasLines = lines.some(({ points }) => points.length > 1);
  // The status stays while a running cook has nothing to read off, even if the user touches the
  // graph. A graph of all sensors skips the status and always shows its readings, as does a
  // finished cook. A running cook without a status shows nothing here.
  if (!showMultiSensor && showLive && !(isShow && hasLines)) {
    return statusContent ? <Status {...statusContent} /> : null;
  }
  // The time has an empty resting text, so it only appears while a point is selected.
  return (
    <View style={styles.info}>
      <Typography variant="caption" color="text" textAlign="center" style={styles.time}>
        <ScrubText scrubTexts={scrubTexts} sensor={GraphKey.TIME} live="" />
      </Typography>
      <View style={styles.row}>
        {lines.map((line) => (
          <Reading key={line.key} {...{ line, scrubTexts, tempUnit }} isSmall={showMultiSensor} />
        ))}
      </View>
    </View>
  );
});

interface ReadingProps {
  line: HistorySeries;
  scrubTexts: ScrubTexts;
  tempUnit: TempUnit | undefined;
  /**
   * Set if all sensors are shown: three readings then share a row, in small type and with the name
   * in the line's color.
   */
  isSmall: boolean;
}

function Reading({ line: { key, color, points }, scrubTexts, tempUnit, isSmall }: ReadingProps) {
  const { t } = useTranslation('components', { keyPrefix: 'temperatureGraph' });
  const styles = useStyles();
  // The last points may have no value, so the search goes backwards to the latest real one: 150,
  // 152, undefined gives 152. The comparison with undefined keeps a reading of 0.
  const last = points.findLast(({ value }) => value !== undefined)?.value;
  // A sensor without any value keeps its name and has an empty temperature, so the layout stays
  // the same.
  return (
    <View style={isSmall ? styles.third : styles.reading}>
      <Typography variant="caption" color={isSmall ? color : 'text'}>
        {capitalize(t(key))}
      </Typography>
      <Typography variant={isSmall ? 'caption' : 'h6'} color={color}>
        <ScrubText
          scrubTexts={scrubTexts}
          sensor={key}
          live={last === undefined ? '' : formatTemperature({ temp: last, tempUnit })}
        />
      </Typography>
    </View>
  );
}

const Status = ({ title, titleColor, description, icon, onPress, disabled }: GraphStatus) => {
  const styles = useStyles();
  // The button is also disabled if there is no handler, so that it doesn't react to a touch that
  // does nothing.
  return (
    <PressableOpacity onPress={onPress} disabled={disabled || !onPress} style={styles.status}>
      <Typography variant="h6" color={titleColor ?? 'text'} textAlign="center">
        {title.toUpperCase()}
      </Typography>
      {description ? (
        <View style={styles.description}>
          <Typography variant="caption" color="text" numberOfLines={2} style={styles.words}>
            {description}
          </Typography>
          {icon && <DeprecatedIcon name={icon} size={20} color="primary" />}
        </View>
      ) : null}
    </PressableOpacity>
  );
};

/**
 * Readings wrap: at a third of the width each, the seven lines of a graph with all sensors take
 * three rows.
 */
const useStyles = makeStyles(({ spacing }) => ({
  info: { width: '100%', paddingHorizontal: spacing.ml },
  // Keeps its height while it is empty, so that nothing moves when the user touches the graph.
  time: { minHeight: 18 },
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-around' },
  reading: { alignItems: 'center', minWidth: 82 },
  third: { alignItems: 'center', width: '33%' },
  status: { width: 364, maxWidth: '100%', alignItems: 'center', paddingHorizontal: spacing.sm },
  description: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  words: { flexShrink: 1 },
}));
