import { type ComponentRef, memo, useRef, useState } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type * as OnPhones from './RefreshControlLoader';

/** How far a finger must pull the list down to refresh it, in pixels. */
const PULL_DISTANCE = 80;

type Props = OnPhones.RefreshControlLoaderProps;

/** Version for browsers, which have no control of their own for this. The list is passed as a child, as on Android. */
export const RefreshControlLoader = memo(function RefreshControlLoader({
  refreshing,
  onRefresh,
  enabled = true,
  title,
  titleColor,
  tintColor,
  style,
  children,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'refreshControlLoader' });
  const { colors } = useTheme();
  const styles = useStyles();
  const frame = useRef<ComponentRef<typeof View>>(null);
  const startY = useRef<number>(undefined);
  const [isPulled, setPulled] = useState(false);
  // Use a ref, because a quick pull ends before the state has been rendered.
  const isFarEnough = useRef(false);

  function pull(isFar: boolean) {
    isFarEnough.current = isFar;
    setPulled(isFar);
  }
  function begin({ nativeEvent }: GestureResponderEvent) {
    const list = (frame.current as unknown as HTMLElement | null)?.firstElementChild;
    const canPull = enabled && !refreshing && (list?.scrollTop ?? 0) <= 0;
    startY.current = canPull ? nativeEvent.touches[0]?.pageY : undefined;
  }
  function move({ nativeEvent }: GestureResponderEvent) {
    const y = nativeEvent.touches[0]?.pageY;
    if (startY.current !== undefined && y !== undefined) pull(y - startY.current > PULL_DISTANCE);
  }
  function end() {
    if (isFarEnough.current) onRefresh?.();
    pull(false);
  }

  return (
    <View
      ref={frame}
      style={[style, styles.frame]}
      onTouchStart={begin}
      onTouchMove={move}
      onTouchEnd={end}
      // Forget the pull if the browser or the phone takes over the touch, for example to scroll.
      onTouchCancel={() => pull(false)}
    >
      {children}
      {(refreshing || isPulled) && (
        <View role="status" pointerEvents="none" style={styles.sign}>
          <Spinner color={tintColor ?? colors.primary} />
          <Typography variant="caption1" style={{ color: titleColor ?? colors.primary }}>
            {title ?? t('loading')}
          </Typography>
        </View>
      )}
    </View>
  );
}) as typeof OnPhones.RefreshControlLoader;

const useStyles = makeStyles(({ colors, spacing }) => ({
  // Prevent the browser's own pull-to-refresh, which would reload the whole app.
  frame: { overscrollBehaviorY: 'contain' } as object,
  sign: {
    position: 'absolute',
    top: spacing.s,
    alignSelf: 'center',
    alignItems: 'center',
    gap: spacing.xs,
    padding: spacing.s,
    borderRadius: spacing.s,
    // Add a background, because the indicator is on top of the list's cards.
    backgroundColor: colors.surfaceTertiaryCard,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));
