import { type ReactNode, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, View } from 'react-native';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { NAV_BAR_HEIGHT } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { mixColors } from '@/ui/design/theme/mixColors';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import { FixedNavBar } from './FixedNavBar';

/** From this scroll position on, the page's own temperature is out of view. */
const TEMPERATURE_END = 200;
const TINT_END = 300;
const MAX_TINT = 0.1;
const TINT_STEPS = 10;

interface Props {
  /** Colour that shows the state of the cook. */
  color: ColorName;
  topInset: number;
  hasOtherActiveSessions: boolean;
  sessionId: string;
  deviceId: string;
  internalTemp: number | undefined;
  rightComponent: ReactNode;
  onBackPress: () => void;
  children: ReactNode;
}

/** Scrolling frame of a cook's page. While the page scrolls, only the navigation bar renders again. */
export function CookPageFrame({ color, topInset, hasOtherActiveSessions, children, ...bar }: Props) {
  const { colors } = useTheme();
  const [showNavBarTemp, setTempShown] = useState(false);
  const [tint, setTint] = useState(0);
  const growth = useTextScale();
  const otherCooksSpace = hasOtherActiveSessions ? OTHER_COOKS_SPACE * growth : 0;
  const styles = useStyles({ color, topInset, otherCooksSpace });

  function handleScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    const { y } = nativeEvent.contentOffset;
    setTempShown(y > TEMPERATURE_END);
    // Change the tint in steps that are too small to see.
    const share = Math.min(Math.max(y, 0) / TINT_END, 1);
    setTint((Math.round(share * TINT_STEPS) / TINT_STEPS) * MAX_TINT);
  }
  return (
    <View style={styles.page}>
      {/* The bar lies above the content, but comes first for screen readers and the Tab key. */}
      <FixedNavBar
        {...bar}
        backgroundColor={mixColors(colors.surfacePrimaryCard, colors[color], tint)}
        showNavBarTemp={showNavBarTemp}
      />
      <ScrollView onScroll={handleScroll} scrollEventThrottle={16} contentContainerStyle={styles.content}>
        <View style={styles.gradient}>{children}</View>
      </ScrollView>
    </View>
  );
}

const END_SPACE = 120;
const OTHER_COOKS_SPACE = 104;

interface StyleOptions extends Pick<Props, 'color' | 'topInset'> {
  otherCooksSpace: number;
}

const useStyles = makeStyles(({ colors }, { color, topInset, otherCooksSpace }: StyleOptions) => {
  const shade = colors[color];
  return {
    page: { flex: 1, backgroundColor: colors.surfacePrimaryCard },
    content: { flexGrow: 1, paddingBottom: END_SPACE + otherCooksSpace },
    gradient: {
      paddingTop: topInset + NAV_BAR_HEIGHT,
      backgroundImage: `linear-gradient(to bottom, ${shade}00, ${shade}20 50%, ${shade}00)`,
    },
  };
});
