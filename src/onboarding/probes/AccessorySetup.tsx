/*
 * Shows the probes in a hub's docks and registers those that are new. On mounting, it asks the hub
 * for its docked probes and starts a timer that decides when help is offered. The button passes
 * the unregistered probes through two checks, compatibility and then the hub's limit, before the
 * registration starts. The state of that registration decides what is rendered: the docks, the
 * failure page or the success page. Both result pages get its `reset`, which brings the user back
 * to the docks.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { HubInfo, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { hubAnimationMap } from '@/base/catalogue/onboardingContent';
import { ProbesIllustration } from '@/devices/nests/ProbesIllustration';
import { useDockedProbes } from '@/devices/nests/useDockedProbes';
import { useProbeRegistration } from '@/devices/nests/useProbeRegistration';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceCategoryIdSelector,
  deviceRegisteredListSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { OnboardingStepProps } from '../params';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { AccessorySetupFailed } from './AccessorySetupFailed';
import { AccessorySetupSuccess } from './AccessorySetupSuccess';
import { useProbeHelp } from './useProbeHelp';

/** Help is offered if no probes are found within this time. */
const SEARCH_MS = 60_000;

/** Step that registers the probes in the docks of a hub. */
export function AccessorySetup({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceId = '', isOnboarding = false, popToTop } = params;
  const props = { deviceId };
  const { t } = useTranslation('screens', { keyPrefix: 'accessorySetup' });
  const { primary } = useTheme().colors;
  const styles = useStyles();
  // An empty category falls back as well, because of `||`.
  const deviceCategory =
    useAppSelector((state) => deviceCategoryIdSelector(state, props)) || SMART_THERMOMETER_CATEGORY;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, props));
  const registeredCount = useAppSelector((state) => deviceRegisteredListSelector(state, props).length);
  const { registeredProbeLimit } = useSmartThermometer(props);
  const { docked, unregistered } = useDockedProbes(deviceId);
  const registration = useProbeRegistration(deviceId);
  // This component stays mounted while a result page is shown, so the video isn't played again
  // after a reset.
  const [isVideoOver, setVideoOver] = useState(false);
  const isSearchSlow = useSearch(deviceId);
  const count = HubInfo[modelNumber]?.nestLimit ?? 0;
  const { showInfo, showTips, showIncompatible } = useProbeHelp(count);
  const { progress, hasInfo } = useScreenContent({
    screenLocation: SCREENS.ACCESSORY_SETUP,
    deviceCategory,
  });

  const analytics = { screen_content_id: deviceId, model_number: modelNumber };
  const hub = { deviceId, deviceCategory, modelNumber, isOnboarding, popToTop };
  const { probes, outcomes } = registration;
  // The two early returns must stay below all hooks. React needs the same hooks in the same order
  // on each render, and a result can appear or be reset between two renders.
  if (registration.isFailure) {
    return <AccessorySetupFailed {...hub} {...{ probes, outcomes }} handleTryAgain={registration.reset} />;
  }
  if (registration.isSuccess) {
    return <AccessorySetupSuccess {...hub} probes={probes} handleAddMoreProbe={registration.reset} />;
  }

  const isFull = docked.length === count;
  // Without the first condition, an empty hub would count as registered, because it has no
  // unregistered probes either.
  const isAlreadyRegistered = docked.length > 0 && unregistered.length === 0;
  // With three docks, one unregistered probe keeps the search going, since more may follow. It
  // ends when all three docks are taken, or as soon as each docked probe is registered.
  const isSearching = !isFull && !isAlreadyRegistered;
  const video = hubAnimationMap[modelNumber];

  function register() {
    // One incompatible probe holds back the whole batch, including the compatible ones. This check
    // comes before the limit, so a hub with both problems asks for the update first.
    const incompatible = unregistered.filter(({ is_incompatible }) => is_incompatible);
    if (incompatible.length > 0) {
      const openUpdate = () =>
        openOnboardingStep(SCREENS.CHECKING_FOR_UPDATE, { deviceId, deviceCategory, analytics });
      // Probes 2 and 3 are passed on as the text '2,3'.
      showIncompatible(incompatible.map(({ number }) => number).join(','), openUpdate);
    } else if (registeredCount + unregistered.length <= registeredProbeLimit) {
      // Reaching the limit exactly is allowed. With a limit of 4, three registered probes and one
      // new one make 4 and start, while three and two make 5 and open the drawer. All docked
      // probes are handed over, not just the new ones, because the result pages draw every dock.
      registration.start(docked, unregistered);
    } else modalPortal.show('ProbeLimitReachedDrawer', { deviceId });
  }

  // Outside the onboarding, this just returns to the previous screen. Within it, the set-up counts
  // as complete if all docked probes are registered; otherwise the user is taken to the step for
  // skipping the probes.
  function leave() {
    const next = { deviceId, deviceCategory, isOnboarding, analytics };
    if (!isOnboarding) goBack();
    else if (isAlreadyRegistered) openOnboardingStep(SCREENS.SETUP_COMPLETE, next);
    else openOnboardingStep(SCREENS.SKIP_DEVICE, { ...next, isProbeSetup: true, popToTop });
  }

  return (
    <ViewWrapper
      navBar={
        <SetupStepNavBar
          progress={progress}
          hasSteps={isOnboarding}
          leftComponent={isOnboarding ? undefined : 'backButton'}
        />
      }
      title={{ label: t('title'), ...(hasInfo && { icon: 'infoSquare', onInfo: showInfo }) }}
      footer={[
        {
          children: t('button1', { count }),
          disabled: unregistered.length === 0 || registration.isRegistering,
          loading: registration.isRegistering,
          onPress: register,
        },
        { children: t('button2'), variant: 'text', color: 'neutral', onPress: leave },
      ]}
    >
      <Typography variant="subhead1" color="neutral">
        {t(isAlreadyRegistered ? 'alreadyRegistered' : 'subTitle')}
      </Typography>
      <View style={styles.status}>
        {isSearching && (
          <DeprecatedListItem
            description={t(isSearchSlow ? 'dontSeeProbe' : 'searching', { count })}
            color={isSearchSlow ? 'primary' : 'neutral'}
            numberOfLines={2}
            onPress={isSearchSlow ? showTips : undefined}
            actionElement={isSearchSlow ? undefined : <Spinner size="small" color={primary} />}
          />
        )}
      </View>
      {isVideoOver || isAlreadyRegistered ? (
        <ProbesIllustration modelNumber={modelNumber} probes={docked} outcomes={outcomes} />
      ) : video ? (
        <Animation
          name={video}
          loop={false}
          onAnimationFinish={() => setVideoOver(true)}
          style={styles.video}
        />
      ) : null}
    </ViewWrapper>
  );
}

/** Asks the hub which probes are docked. Returns whether the search is taking long. */
function useSearch(deviceId: string): boolean {
  const { getDockedList } = useDevice({ deviceId }).deviceFunctions;
  const [isSlow, setSlow] = useState(false);
  // The returned value is dropped, because the screen reads the probes from `useDockedProbes`. The
  // effect event lets the effect below run just once and still call the current function.
  const search = useEffectEvent(() => void getDockedList());
  // The timer runs once per mount. Neither finding a probe nor resetting a registration restarts
  // it, so after a minute any further search shows the help at once. The cleanup prevents a state
  // update after unmounting.
  useEffect(() => {
    search();
    const timer = setTimeout(() => setSlow(true), SEARCH_MS);
    return () => clearTimeout(timer);
  }, []);
  return isSlow;
}

const useStyles = makeStyles(({ dimensions }) => ({
  // Minimum height, so that nothing below moves when the search ends.
  status: { minHeight: 56, justifyContent: 'center' },
  video: { alignSelf: 'center', width: '100%', maxWidth: dimensions.scaledHeight(240) },
}));
