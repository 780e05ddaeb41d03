import { View } from 'react-native';
import { Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { formatPercent } from '@/i18n/formatPercent';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

const SIZE = 48;
const THICKNESS = 4;
const RADIUS = (SIZE - THICKNESS) / 2;
const CENTRE = SIZE / 2;

/** Returns the path of an arc, clockwise from the top. `share` is from 0 to 1. */
function drawArc(share: number): string {
  // Leave a tiny gap: a full circle would end where it starts, and nothing would be rendered.
  const angle = Math.min(share, 0.9999) * 2 * Math.PI;
  const x = CENTRE + RADIUS * Math.sin(angle);
  const y = CENTRE - RADIUS * Math.cos(angle);
  return `M${CENTRE} ${CENTRE - RADIUS}A${RADIUS} ${RADIUS} 0 ${share > 0.5 ? 1 : 0} 1 ${x} ${y}`;
}

/** Ring that shows a percentage from 0 to 100. */
export function ProgressRing({ percent }: { percent: number }) {
  const { colors } = useTheme();
  const styles = useStyles();
  const text = formatPercent(Math.round(percent));
  const line = { thickness: THICKNESS };
  return (
    <View role="progressbar" aria-valuenow={percent} aria-valuetext={text} style={styles.ring}>
      <Strokes
        strokes={[
          { ...line, id: 'whole', commands: drawArc(1), color: colors.surfaceSecondary },
          {
            ...line,
            id: 'done',
            commands: drawArc(percent / 100),
            color: colors.surfacePrimaryBackground,
          },
        ]}
      />
      <Typography variant="caption" color="text" maxFontSizeMultiplier={1.2}>
        {text}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(() => ({
  ring: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
}));
