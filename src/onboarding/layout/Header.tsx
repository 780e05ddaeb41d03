/*
 * Renders a step's title with an optional text below it, sized by the current breakpoint. The
 * breakpoint selects the typography variant and the reserved height together, and the same variant
 * also limits how far the title may grow with the system's text size.
 */
import { View } from 'react-native';
import { useMaxTitleScale } from '@/ui/design/controls/useMaxTitleScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface HeaderProps {
  header: string;
  headerColor?: ColorName;
  subheader?: string;
}

/**
 * The height is a minimum: a short title leaves the text below at the same position, while a
 * longer one pushes it down.
 */
const sizeStyles = {
  base: { variant: 'largeTitle', minHeight: 90 },
  md: { variant: 'largeNumber', minHeight: 110 },
} as const;

/**
 * An empty subheader is treated like a missing one and adds no gap.
 */
export function Header({ header, headerColor = 'textPrimary', subheader }: HeaderProps) {
  const { variant, minHeight } = useBreakpointValue<(typeof sizeStyles)[keyof typeof sizeStyles]>(sizeStyles);
  const styles = useStyles();
  return (
    <View style={styles.texts}>
      <Typography
        role="heading"
        variant={variant}
        mode="regular"
        color={headerColor}
        maxFontSizeMultiplier={useMaxTitleScale(header, variant)}
        lineBreakStrategyIOS="standard"
        style={{ minHeight }}
      >
        {header}
      </Typography>
      {subheader ? (
        <Typography variant="body" mode="regular" color="textPrimary">
          {subheader}
        </Typography>
      ) : null}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ texts: { gap: spacing.sm } }));
