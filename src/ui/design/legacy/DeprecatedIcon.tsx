import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { iconImages, type OlderDrawing, type OlderIconName } from '@/assets/icons/older/iconImages';
import { FallbackIcon } from '@/ui/design/controls/FallbackIcon';
import type { IconName } from '@/ui/design/controls/Icon';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { VectorDrawing } from '@/ui/design/controls/VectorDrawing';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { dimmed } from '@/ui/design/theme/ThemeImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { useThemeType } from '@/ui/design/theme/themeType';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';

export type AnyIconName = OlderIconName | IconName;

export const iconNames = Object.keys(iconImages) as readonly OlderIconName[];

const known = new Set<string>(iconNames);

export interface DeprecatedIconProps {
  /** Name of the icon. An unknown name, which may come from data, shows an empty square. */
  name?: AnyIconName;
  color?: ColorName;
  size?: number;
  /** Whether the icon keeps its own colours. */
  noTint?: boolean;
  /** Theme of the icon's colour. The dot and the count always use the current theme. */
  themeOverride?: ThemeType;
  /** Whether the icon is dimmed in the light theme. */
  brightness?: boolean;
  hasDot?: boolean;
  dotColor?: ColorName;
  count?: number;
  /** Component that replaces the icon. */
  iconComponent?: ReactNode;
  testID?: string;
}

/** The older icon, with an optional dot or count. */
export const DeprecatedIcon = memo(function DeprecatedIcon(props: DeprecatedIconProps) {
  return props.name && known.has(props.name) ? (
    <OlderIcon {...props} name={props.name as OlderIconName} />
  ) : (
    <FallbackIcon {...props} />
  );
});
DeprecatedIcon.displayName = 'Icon';

function OlderIcon({
  name,
  color = 'neutral',
  size = 30,
  noTint = false,
  themeOverride,
  brightness = false,
  hasDot = false,
  dotColor,
  count,
  iconComponent,
  testID,
}: DeprecatedIconProps & { name: OlderIconName }) {
  const { colors, colorsOverride } = useTheme();
  const { isLight } = useThemeType();
  const styles = useStyles({
    size,
    hasCount: !!count,
    dotColor,
    growth: Math.min(useTextScale(), MAX_COUNT_GROWTH),
  });

  const drawing: OlderDrawing = iconImages[name];
  const tint: string | undefined = noTint ? undefined : colorsOverride(color, themeOverride);
  const picture = iconComponent ?? (
    <VectorDrawing
      drawing={drawing}
      size={size}
      color={tint ?? colors[drawing.ownColor ?? 'text']}
      innerColor={colors.surfacePrimaryBackground}
    />
  );
  return (
    <View style={styles.root} testID={testID}>
      {brightness && isLight ? <View style={dimmed}>{picture}</View> : picture}
      {hasDot && <View style={styles.dot} />}
      {!!count && (
        <View style={styles.badge}>
          <Typography variant="overline" color="bgMain" maxFontSizeMultiplier={MAX_COUNT_GROWTH}>
            {count}
          </Typography>
        </View>
      )}
    </View>
  );
}

interface StyleProps {
  size: number;
  hasCount: boolean;
  dotColor: ColorName | undefined;
  growth: number;
}

const DOT_SIZE = 10;
/** Maximum enlargement of the count, as a factor. A larger count would cover its icon. */
const MAX_COUNT_GROWTH = 1.5;

const useStyles = makeStyles(({ colors }, { size, hasCount, dotColor, growth }: StyleProps) => {
  const usualSize = size / 1.3;
  // The badge grows with the text size, in the direction away from the icon.
  const badgeSize = usualSize * growth;
  return {
    root: { alignItems: 'center', overflow: hasCount ? 'visible' : 'hidden' },
    dot: {
      position: 'absolute',
      top: 0,
      right: 0,
      width: DOT_SIZE,
      height: DOT_SIZE,
      borderRadius: DOT_SIZE / 2,
      backgroundColor: colors[dotColor || 'warning'],
    },
    badge: {
      position: 'absolute',
      top: (usualSize - badgeSize) / 2,
      right: usualSize / 2 - badgeSize,
      minWidth: badgeSize,
      paddingHorizontal: 2,
      height: badgeSize,
      borderRadius: badgeSize / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.primary,
    },
  };
});
