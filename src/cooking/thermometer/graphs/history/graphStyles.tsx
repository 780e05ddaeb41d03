import type { ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { type GraphSize, getHeight, getWidth } from '@/cooking/thermometer/graphs/graphSizes';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { LineGraph, type LineGraphProps } from './LineGraph';

interface Wrapper {
  children?: ReactNode;
}

/** Contains the graph of a past cook and its legend. */
export function MainWrapper({ children }: Wrapper) {
  const styles = useStyles();
  return (
    <Animated.View entering={FadeIn} exiting={FadeOut} style={styles.main}>
      {children}
    </Animated.View>
  );
}

/** The graph in the size that suits the screen. */
export function LineGraphWrapper({ size, ...props }: LineGraphProps & GraphSize) {
  const styles = useStyles({ size });
  return (
    <LineGraph
      enablePanGesture={true}
      verticalPadding={20}
      horizontalPadding={25}
      {...props}
      style={styles.graph}
    />
  );
}

/** The legend. It is as wide as the graph. */
export function MainRowWrapper({ size, children }: Wrapper & GraphSize) {
  const styles = useStyles({ size });
  return <View style={styles.legend}>{children}</View>;
}

/** One entry of the legend. */
export function RowWrapper({ children }: Wrapper) {
  const styles = useStyles();
  return <View style={styles.row}>{children}</View>;
}

interface LineStyle {
  type: 'solid' | 'dashed';
  thickness: number;
}

/** Phones only draw dashes if a view has borders on all four sides. */
export const getBorderWidth = ({ type, thickness }: LineStyle) =>
  type === 'dashed' ? { borderWidth: thickness } : { borderTopWidth: thickness };

/** Sample of a line, beside its name in the legend. */
export function StyledLine({ color, ...line }: LineStyle & { color: ColorName }) {
  const styles = useLineStyles({ color, ...line });
  return <View style={styles.line} />;
}

export function StyledText({ children }: { children: string }) {
  const styles = useStyles();
  return (
    <Typography variant="caption" color="lowEmphasis" style={styles.caption}>
      {children}
    </Typography>
  );
}

const useStyles = makeStyles(({ spacing }, size: GraphSize | undefined) => ({
  main: { alignItems: 'center' },
  // Limit the width, because the window may have become narrower since the app started.
  graph: {
    width: getWidth({ ...size }),
    maxWidth: '100%',
    height: getHeight({ ...size }),
    paddingHorizontal: spacing.sm,
  },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    width: getWidth({ ...size }),
    maxWidth: '100%',
    marginTop: spacing.sm,
    paddingHorizontal: spacing.ml,
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  caption: { marginLeft: spacing.xs, textTransform: 'capitalize' },
}));

const useLineStyles = makeStyles(({ colors }, { color, ...line }: LineStyle & { color: ColorName }) => ({
  line: {
    width: 35,
    height: 1,
    borderColor: colors[color],
    borderStyle: line.type,
    ...getBorderWidth(line),
  },
}));
