/*
 * Ends the set-up of a cooker or a hub, and hands ovens to `OvenSetupComplete` through
 * `withOvenScreen`. A cooker has one button, which finishes. A hub offers a video with tips, and
 * both closing the video and declining it lead to the same `finish`. What `finish` does depends on
 * `isOnboarding`: it either reports the success of the set-up or just closes the navigator around
 * this page.
 */
import { Suspense, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import {
  DEVICE_CATEGORY_NAME,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
} from '@/base/catalogue/appliances';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { config } from '@/base/config';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Gif } from '@/ui/shared/gif/Gif';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FullScreenVideo } from '@/ui/shared/video/lazyVideos';
import type { OnboardingStepProps } from '../params';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { withOvenScreen } from '../steps/withOvenScreen';
import { logGoHome } from './logGoHome';
import { OvenSetupComplete } from './OvenSetupComplete';

/** Minimum height of a window with enough room for the large picture, in points. */
const LARGE_PICTURE_MIN_HEIGHT = 750;

/**
 * The video exists per language, so the language code becomes part of the address. For "en" the
 * path contains `/howtos/en/`.
 */
const getTips = (language: string) => ({
  source: {
    uri: `${config.ASSET_ENDPOINT}/videos/howtos/${language}/smart-thermometer-introduction-tips.mp4`,
  },
  analyticsParams: {
    type: 'howto',
    id: '',
    name: `${DEVICE_CATEGORY_NAME.ST} Tips`,
    screen_name: SCREENS.SETUP_COMPLETE,
  },
});

/** Last step of setting up a cooker or a hub. For a hub there is a video with tips. */
function CookerOrHubSetupComplete({ route }: OnboardingStepProps) {
  // Without a category the page treats the appliance as a cooker, so no video is offered. Without
  // `isOnboarding`, finishing doesn't report a set-up.
  const {
    deviceId = '',
    deviceCategory = SMART_COOKER_CATEGORY,
    isOnboarding,
    analytics,
  } = route.params ?? {};
  const isHub = deviceCategory === SMART_THERMOMETER_CATEGORY;
  const context = DeviceCategoryShortCodeMap[deviceCategory];
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'setupComplete' });
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');
  const { deviceInfo } = useTheme();
  const styles = useStyles();
  const [isVideoOpen, setVideoOpen] = useState(false);
  const { progress, illustration, gif } = useScreenContent({
    screenLocation: SCREENS.SETUP_COMPLETE,
    deviceCategory,
  });
  // The hook renders the page again when the window changes, for example on rotation. A height of
  // 740 gives the medium picture. A height of 750 isn't below the limit and gives the large one,
  // unless the phone is square.
  const isWindowLow = useWindowDimensions().height < LARGE_PICTURE_MIN_HEIGHT;
  const size = deviceInfo.isSquarePhone || isWindowLow ? 'medium' : 'large';

  function finish(label?: string) {
    // Outside of a set-up there is nothing to report. Going back on the parent closes the whole
    // nested navigator, not just this page. If there is no parent, nothing happens.
    if (!isOnboarding) {
      navigation.getParent()?.goBack();
      return;
    }
    onboardingSuccess({ navigation, deviceId });
    // Only the footer buttons that finish directly pass a label. It is a fixed English text, not
    // the translated one, so that the log has the same value in every language.
    if (label) logGoHome({ deviceId, label, modelNumber: analytics?.model_number });
  }

  // Closing the video counts as finishing. No label is passed, so `finish` doesn't log a button
  // press here.
  function closeVideo() {
    setVideoOpen(false);
    finish();
  }

  // The video is part of the tree for a hub even while it is closed. Its own `Suspense` has no
  // fallback, so while the component loads nothing is shown in its place and the page stays
  // visible.
  return (
    <>
      <ViewWrapper
        navBar={<SetupStepNavBar progress={progress} hasSteps={isOnboarding} />}
        title={{ label: t('title') }}
        footer={
          isHub
            ? [
                { children: t('button', { context }), onPress: () => setVideoOpen(true) },
                { children: t('notNow'), variant: 'text', color: 'text', onPress: () => finish('Not Now') },
              ]
            : [{ children: t('button', { context }), onPress: () => finish('Go To Home') }]
        }
      >
        <Typography variant="subhead1" color="neutral" style={styles.text}>
          {t('subTitle', { context })}
        </Typography>
        {gif ? <Gif name={gif} size={size} /> : <DeprecatedIllustration name={illustration} size={size} />}
      </ViewWrapper>
      {isHub && (
        <Suspense>
          <FullScreenVideo isOpen={isVideoOpen} onClose={closeVideo} {...getTips(i18n.language)} />
        </Suspense>
      )}
    </>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ text: { marginBottom: spacing.m } }));

export const SetupComplete = withOvenScreen(OvenSetupComplete, CookerOrHubSetupComplete);
