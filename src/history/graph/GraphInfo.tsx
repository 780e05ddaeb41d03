import { memo, type Ref } from 'react';
import { View } from 'react-native';
import type { TempUnit } from '@/base/temperatureUnit';
import { capitalize } from '@/base/text';
import { ToldText, type ToldTexts, useToldTexts } from '@/cooking/thermometer/graphs/plot/toldTexts';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { DrawnSeries } from './historySeries';

/** What a running cook says above its graph. */
export interface GraphStatus {
  title: string;
  titleColor?: ColorName;
  description?: string;
  icon?: AnyIconName;
  onPress?: () => void;
  disabled?: boolean;
  /** Greys out the graph itself, too. */
  graphDisabled?: boolean;
}

interface Props {
  ref?: Ref<GraphTextHandle>;
  lines: readonly DrawnSeries[];
  tempUnit: TempUnit | undefined;
  showMultiSensor?: boolean;
  statusContent?: GraphStatus;
  showLive?: boolean;
  /** A finger moves through the cook. */
  isShow: boolean;
}

/** What the graph below reads now: its last temperatures, or those under the finger. */
export const GraphInfo = memo(function GraphInfo(props: Props) {
  const { ref, lines, tempUnit, showMultiSensor = false, statusContent, showLive = false, isShow } = props;
  const told = useToldTexts(ref);
  const styles = useStyles();
  const hasLines = lines.some(({ points }) => points.length > 1);
  if (!showMultiSensor && showLive && !(isShow && hasLines)) {
    return statusContent ? <Status {...statusContent} /> : null;
  }
  return (
    <View style={styles.info}>
      <Typography variant="caption" color="text" textAlign="center" style={styles.time}>
        <ToldText told={told} sensor={GraphKey.TIME} live="" />
      </Typography>
      <View style={styles.row}>
        {lines.map((line) => (
          <Reading key={line.key} {...{ line, told, tempUnit }} isSmall={showMultiSensor} />
        ))}
      </View>
    </View>
  );
});

interface ReadingProps {
  line: DrawnSeries;
  told: ToldTexts;
  tempUnit: TempUnit | undefined;
  isSmall: boolean;
}

function Reading({ line: { key, color, points }, told, tempUnit, isSmall }: ReadingProps) {
  const { t } = useTranslation('components', { keyPrefix: 'temperatureGraph' });
  const styles = useStyles();
  const last = points.findLast(({ value }) => value !== undefined)?.value;
  return (
    <View style={isSmall ? styles.third : styles.reading}>
      <Typography variant="caption" color={isSmall ? color : 'text'}>
        {capitalize(t(key))}
      </Typography>
      <Typography variant={isSmall ? 'caption' : 'h6'} color={color}>
        <ToldText
          told={told}
          sensor={key}
          live={last === undefined ? '' : formatTemperature({ temp: last, tempUnit })}
        />
      </Typography>
    </View>
  );
}

const Status = ({ title, titleColor, description, icon, onPress, disabled }: GraphStatus) => {
  const styles = useStyles();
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

const useStyles = makeStyles(({ spacing }) => ({
  info: { width: '100%', paddingHorizontal: spacing.ml },
  // It keeps its place while it is empty, so that nothing moves when a finger comes.
  time: { minHeight: 18 },
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-around' },
  reading: { alignItems: 'center', minWidth: 82 },
  third: { alignItems: 'center', width: '33%' },
  status: { width: 364, maxWidth: '100%', alignItems: 'center', paddingHorizontal: spacing.sm },
  description: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  words: { flexShrink: 1 },
}));
