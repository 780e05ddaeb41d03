import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { ScrollView, View } from 'react-native';
import { Easing, useSharedValue, withDelay, withSequence, withTiming } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { Button } from '@/ui/design/controls/Button';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Gif } from '@/ui/shared/gif/Gif';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { setDoNotShowHubProximityNotification } from './hubProximity';
import { useShowStartedCook } from './useShowStartedCook';

/** Time in ms for reading the page. After that the button fills up, and the page closes when the button is full. */
const READING_MS = 10_000;
const FILLING_MS = 10_000;

interface Props {
  route: { params: { deviceId: string; probeAddress?: string } };
}

/** Tells the user after the start of a cook where to place the hub. */
export function HubProximityNotification({ route: { params } }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'hubProximityNotification' });
  const { breakpoints, deviceInfo } = useTheme();
  const pictureSize = breakpoints.selectBreakpointValue({ base: 'large', md: 'xXLarge' } as const);
  const styles = useStyles();
  const showCook = useShowStartedCook();
  const { deviceId, probeAddress } = params;
  const close = useStableCallback(() => showCook({ deviceId, probeAddress }));
  // The phone's back button also opens the cook. It doesn't return to the set-up.
  useBackHandler(true, close);

  const fill = useSharedValue(100);
  // Only count down while this page is on top. The user may have opened another page from a notification.
  useFocusEffect(
    useCallback(() => {
      const filling = withTiming(100, { duration: FILLING_MS, easing: Easing.linear });
      fill.value = withDelay(READING_MS, withSequence(withTiming(0, { duration: 0 }), filling));
      const timer = setTimeout(close, READING_MS + FILLING_MS);
      return () => clearTimeout(timer);
    }, [fill, close]),
  );

  return (
    <View style={styles.screen}>
      <NavBar leftComponent="closeButtonAlt" onBackButtonPress={close} hasBorderBottom={false} />
      <ScrollView contentContainerStyle={styles.content}>
        <Gif
          name="hubProximityNotification"
          // On a small phone, a larger picture would push the text off the screen.
          size={deviceInfo.isSmallMobile ? 'small' : pictureSize}
          isStaticSize={true}
        />
        <Typography role="heading" variant="title1" textAlign="center">
          {t('title')}
        </Typography>
        <Typography color="textSecondary" textAlign="center">
          {t('subTitle')}
        </Typography>
      </ScrollView>
      <ScreenFooter style={styles.footer}>
        <Button variant="secondary" size="large" loadingPercentage={fill} onPress={close}>
          {t('button')}
        </Button>
        <Button
          variant="transparent"
          size="large"
          // The cook's Start button was in the same place. With an `actionKey`, this button ignores the second press of
          // a double press on Start.
          actionKey="dontShowAgain"
          onPress={() => {
            setDoNotShowHubProximityNotification();
            close();
          }}
        >
          {t('secondaryButton')}
        </Button>
      </ScreenFooter>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
  },
  footer: { gap: spacing.s, paddingHorizontal: spacing.sm },
}));
