/*
 * Covers the recipe's page once the recipe is finished, with one of two faces: a farewell with an
 * animation, or a countdown while the cooker keeps the food warm. `FinishedView` works out which
 * applies from the store and hands `isWarm` down, so the title, the middle and the buttons change
 * together. Pressing "KEEP WARM" sends a command but does not switch the face itself: that happens
 * when the cooker's reported state makes `isKeptWarmSelector` true. The same flag is copied to the
 * GuidedCooking slice, where code outside this view can read it.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  cookReportTimeSelector,
  deviceNameSelector,
  modelNumberSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
  stateElapsedTimeSelector,
  stateRemainingTimeSelector,
} from '@/state/device/selectors';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import {
  currentDeviceIdSelector,
  firstRecipeDeviceTypeSelector,
  inKeepWarmModeSelector,
  isRecipeFinishedSelector,
  recipeSelector,
  startDeviceStateSelector,
} from '@/state/guidedCooking/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import type { RootState } from '@/state/slices';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { DisconnectedAppliance } from '../shared/DisconnectedAppliance';
import { TransparentNavBar } from '../shared/RecipeBar';
import { hasRecipeCookSelector } from '../shared/recipeCooker';
import { getKeepWarmTime, shouldShowKeepWarm } from '../shared/stepTimes';
import { Timer } from '../shared/Timer';
import { useFinishRecipe } from '../shared/useFinishRecipe';
import { useForegroundStep } from '../shared/useForegroundStep';
import { useShareDishPhoto } from '../shared/useShareDishPhoto';
import { needsStartPressSelector, PressStartPrompt } from './PressStartPrompt';

/**
 * Sent as the `cooking_time` of the keep-warm cook: 24 × 3,600 s = 86,400 s, a full day.
 */
const KEEP_WARM_SEC = 86_400;

/** What the recipe's cooker reports about its cook. */
const selectRunning = (state: RootState, deviceId: string) => ({
  operatingState: operatingStateSelector(state, { deviceId }) ?? 0,
  operatingError: operatingErrorSelector(state, { deviceId }) ?? 0,
  operatingWarning: operatingWarningSelector(state, { deviceId }) ?? 0,
});

/**
 * True if a cooker is linked, the recipe started its cook, and `shouldShowKeepWarm` accepts the
 * reported codes. Codes that haven't been reported count as 0. Without a device id the result is
 * false, whatever the other selectors return.
 */
function isKeptWarmSelector(state: RootState, recipeId: string): boolean {
  const deviceId = currentDeviceIdSelector(state, { recipeId });
  const cookingMethod = Number(cookingMethodSelector(state, { deviceId }) ?? 0);
  // Whether the recipe started the cook. The recipe must not stop a manual cook that keeps food warm.
  const isOwn = hasRecipeCookSelector(state, { recipeId });
  return !!deviceId && isOwn && shouldShowKeepWarm({ ...selectRunning(state, deviceId), cookingMethod });
}

/**
 * Shows over the recipe's page (`children`) that the recipe is finished. The user can close this view to read the steps
 * again.
 */
export function FinishedView({ children }: { children: ReactNode }) {
  const { recipeId } = useForegroundStep();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, { recipeId }));
  const isWarm = useAppSelector((state) => isKeptWarmSelector(state, recipeId));
  const isStoredAsWarm = useAppSelector(inKeepWarmModeSelector);
  // Mirrors the derived flag into the slice. The comparison ends the cycle: the write changes
  // `isStoredAsWarm`, the effect runs again, finds both values equal and writes nothing.
  useEffect(() => {
    if (isWarm !== isStoredAsWarm) {
      updateTopLevelValueByKey({ key: UpdateTopLevelKeys.InKeepWarmMode, value: isWarm });
    }
  }, [isWarm, isStoredAsWarm, updateTopLevelValueByKey]);

  // Kept in local state, so closing the view changes nothing in the store: the recipe remains
  // finished.
  const [isDismissed, setDismissed] = useState(false);
  const reset = useEffectEvent(() => setDismissed(false));
  // Forgets the dismissal as soon as the recipe is no longer finished. Without this, a user who
  // closes the view, goes back into the recipe and finishes it again would not see the view the
  // second time.
  useEffect(() => {
    if (!isFinished) reset();
  }, [isFinished]);
  const isShown = isFinished && !isDismissed;
  // The page stays mounted at the same place in the tree whether or not it is covered, so its
  // parts keep their state when the user closes the view.
  return (
    <>
      {/* Hides the covered page from screen readers and the keyboard. */}
      <View {...getHiddenProps(isShown)} style={{ flex: 1 }}>
        {children}
      </View>
      {isShown && <Finished recipeId={recipeId} isWarm={isWarm} onClose={() => setDismissed(true)} />}
    </>
  );
}

/**
 * Shared by `Finished` and `Buttons`. `Buttons` omits `onClose`, because its exits end the recipe
 * instead of uncovering the page.
 */
interface Props {
  recipeId: string;
  isWarm: boolean;
  onClose: () => void;
}

/**
 * Lays out either face. The close button is passed to the bar only if the food isn't being kept
 * warm; during keep warm, the view offers the stop button instead. Sharing a photo is possible in
 * both cases.
 */
function Finished({ recipeId, isWarm, onClose }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'keepWarmTimer' });
  const styles = useStyles();
  const share = useShareDishPhoto(recipeId);
  const isThermometer = useAppSelector((state) =>
    thermometerTypes.includes(firstRecipeDeviceTypeSelector(state, { recipeId }) ?? ''),
  );
  return (
    <Animated.View entering={FadeIn} exiting={FadeOut} style={styles.page}>
      <TransparentNavBar
        {...(!isWarm && { leftComponent: 'closeButtonAlt', onLeave: onClose })}
        color="text"
        icon="camera"
        onPress={share}
      >
        {t('share')}
      </TransparentNavBar>
      <Typography variant="h1" role="heading" aria-level={1} style={styles.title}>
        {isWarm ? 'KEEPING\nWARM' : 'BON\nAPPETIT!'}
      </Typography>
      <View style={styles.middle}>
        {isWarm ? (
          <KeepWarmTimer recipeId={recipeId} />
        ) : (
          <Animation name={isThermometer ? 'thermoFinished' : 'scFinished'} style={styles.animation} />
        )}
      </View>
      <Buttons recipeId={recipeId} isWarm={isWarm} />
    </Animated.View>
  );
}

/** Shows how much longer the cooker keeps the food warm. */
function KeepWarmTimer({ recipeId }: { recipeId: string }) {
  const styles = useStyles();
  // The clock may have no value yet, so the current time stands in for it.
  const now = useActiveClock(true) ?? Date.now();
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const operatingState = useAppSelector((state) => selectRunning(state, deviceId).operatingState);
  const stateRemainingTime = useAppSelector((state) => stateRemainingTimeSelector(state, { deviceId }));
  const reportedAt = useAppSelector((state) => cookReportTimeSelector(state, { deviceId }));
  const stateElapsedTime = useAppSelector((state) => stateElapsedTimeSelector(state, { deviceId }));
  // The total is rebuilt from the two parts that the cooker reports: 3,600 s elapsed and 82,800 s
  // remaining give a `cookingTime` of 86,400 s. Error and warning are passed as 0 because
  // `isKeptWarmSelector` has already put the real codes through `shouldShowKeepWarm` before this
  // timer is rendered.
  const { totalTime, remainingTime } = getKeepWarmTime({
    currentTimestamp: now,
    operatingState,
    operatingError: 0,
    operatingWarning: 0,
    cookingTime: stateElapsedTime + stateRemainingTime,
    timestamp: reportedAt / 1000,
    stateElapsedTime,
  });
  // Without a connection no new reports arrive to correct the countdown, so the notice takes the
  // timer's place. This return has to stay below the hooks, which must run in the same order on
  // every render.
  if (!isConnected) {
    return (
      <View style={styles.lost}>
        <DisconnectedAppliance deviceId={deviceId} />
      </View>
    );
  }
  return <Timer total={totalTime} current={remainingTime} />;
}

/**
 * Offers one button during keep warm, which stops and exits. Otherwise it shows the Start prompt,
 * "KEEP WARM" if the model supports it, and the exit. Both of these buttons are disabled while a
 * start command is loading, so that a second press can't overlap with it.
 */
function Buttons({ recipeId, isWarm }: Omit<Props, 'onClose'>) {
  const { startDevice } = useSliceActions('GuidedCooking');
  const finish = useFinishRecipe(recipeId);
  const recipe = useAppSelector((state) => recipeSelector(state, { recipeId }));
  const start = useAppSelector((state) => startDeviceStateSelector(state, { recipeId }));
  const isStarting = !!start?.loading;
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const model = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const styles = useStyles();
  // Whether the user has pressed "Keep warm". Only failures after that are reported, since `start` may hold an earlier
  // step's failure.
  const [wasPressed, setPressed] = useState(false);
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isPending = useAppSelector((state) => needsStartPressSelector(state, { recipeId }));
  // An effect event reads the latest `wasPressed`, `isPending` and `isWarm` without making them
  // dependencies. As dependencies they would rerun the effect: the press itself would then report
  // a failure left over from an earlier step.
  const showStartFailure = useEffectEvent(() => {
    // Don't report a failure if the cooker has the cook: only its response was late.
    if (wasPressed && !isPending && !isWarm) showCommandFailure(name);
  });
  const error = start?.error;
  useEffect(() => {
    if (error) showStartFailure();
  }, [error]);

  // Starts keep warm as an extra step after the recipe's own. In a recipe of 5 steps, whose
  // indexes are 0 to 4, it gets index 5. Nothing is sent if the recipe isn't loaded, has no steps,
  // or has no linked device.
  function keepWarm() {
    if (!recipe?.steps.length || !deviceId) return;
    const properties = { cooking_method: COOKING_METHOD.KEEP_WARM, cooking_time: KEEP_WARM_SEC };
    const index = recipe.steps.length;
    startDevice({ recipe, recipeId, deviceId, properties, index, bypassStepSnapping: false });
    setPressed(true);
  }
  if (isWarm) {
    return (
      <View style={styles.buttons}>
        <DeprecatedButton color="text" actionKey="stop" onPress={finish}>
          STOP & EXIT GUIDED COOKING
        </DeprecatedButton>
      </View>
    );
  }
  // Also decides the look of the exit button: it is toned down to a neutral text button beside
  // "KEEP WARM", and is the main button when it stands alone.
  const canKeepWarm = smartCookerTypes.includes(model);
  return (
    <View style={styles.buttons}>
      <PressStartPrompt recipeId={recipeId} />
      {canKeepWarm && (
        <DeprecatedButton color="text" disabled={isStarting} actionKey="keepWarm" onPress={keepWarm}>
          KEEP WARM
        </DeprecatedButton>
      )}
      <DeprecatedButton
        {...(canKeepWarm ? { variant: 'text', color: 'neutral' } : { color: 'text' })}
        disabled={isStarting}
        actionKey="finish"
        onPress={finish}
      >
        Exit Guided Cooking
      </DeprecatedButton>
    </View>
  );
}

/**
 * `page` fills its parent and lies above the recipe's page through `zIndex`, so the parent's size
 * decides what is covered. The bottom padding of `buttons` is the larger of the safe area and the
 * normal spacing, not their sum; with an inset of 0 the spacing applies.
 */
const useStyles = makeStyles(({ colors, deviceInfo, safeAreaInsets, spacing }) => ({
  page: {
    position: 'absolute',
    zIndex: 2,
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    backgroundColor: colors.bgMain,
  },
  title: { paddingHorizontal: spacing.sm },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  lost: { alignItems: 'center', paddingHorizontal: spacing.sm },
  animation: { width: deviceInfo.isTablet ? 480 : '90%', aspectRatio: 1 },
  buttons: {
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
  },
}));
