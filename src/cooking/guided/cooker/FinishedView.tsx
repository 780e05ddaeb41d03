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
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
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
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { LostAppliance } from '../shared/LostAppliance';
import { PictureBar } from '../shared/RecipeBar';
import { hasOwnCookSelector } from '../shared/recipeCooker';
import { getKeepWarmTime, shouldShowKeepWarm } from '../shared/stepTimes';
import { Timer } from '../shared/Timer';
import { useFinishRecipe } from '../shared/useFinishRecipe';
import { useForegroundStep } from '../shared/useForegroundStep';
import { useRecipePhoto } from '../shared/useRecipePhoto';
import { isKeyAwaitedSelector, KeyRequest } from './KeyRequest';

const KEEP_WARM_SEC = 86_400;

/** What the recipe's cooker reports of its cook. */
const selectRunning = (state: RootState, deviceId: string) => ({
  operatingState: operatingStateSelector(state, { deviceId }) ?? 0,
  operatingError: operatingErrorSelector(state, { deviceId }) ?? 0,
  operatingWarning: operatingWarningSelector(state, { deviceId }) ?? 0,
});

function isKeptWarmSelector(state: RootState, recipeId: string): boolean {
  const deviceId = currentDeviceIdSelector(state, { recipeId });
  const cookingMethod = Number(cookingMethodSelector(state, { deviceId }) ?? 0);
  // What somebody keeps warm there by hand isn't the recipe's to stop.
  const isOwn = hasOwnCookSelector(state, { recipeId });
  return !!deviceId && isOwn && shouldShowKeepWarm({ ...selectRunning(state, deviceId), cookingMethod });
}

/** Lies over its children, the page, when the last step is done, until somebody puts it away to read the steps again. */
export function FinishedView({ children }: { children: ReactNode }) {
  const { recipeId } = useForegroundStep();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, { recipeId }));
  const isWarm = useAppSelector((state) => isKeptWarmSelector(state, recipeId));
  const isToldWarm = useAppSelector(inKeepWarmModeSelector);
  useEffect(() => {
    if (isWarm !== isToldWarm) {
      updateTopLevelValueByKey({ key: UpdateTopLevelKeys.InKeepWarmMode, value: isWarm });
    }
  }, [isWarm, isToldWarm, updateTopLevelValueByKey]);

  const [isPutAway, setPutAway] = useState(false);
  const reset = useEffectEvent(() => setPutAway(false));
  useEffect(() => {
    if (!isFinished) reset();
  }, [isFinished]);
  const isShown = isFinished && !isPutAway;
  return (
    <>
      {/* A person who hears or tabs through the page meets only what is seen. */}
      <View {...outOfSight(isShown)} style={{ flex: 1 }}>
        {children}
      </View>
      {isShown && <Finished recipeId={recipeId} isWarm={isWarm} onClose={() => setPutAway(true)} />}
    </>
  );
}

interface Props {
  recipeId: string;
  /** The cooker keeps the food warm. */
  isWarm: boolean;
  onClose: () => void;
}

function Finished({ recipeId, isWarm, onClose }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'keepWarmTimer' });
  const styles = useStyles();
  const share = useRecipePhoto(recipeId);
  const isThermometer = useAppSelector((state) =>
    thermometerTypes.includes(firstRecipeDeviceTypeSelector(state, { recipeId }) ?? ''),
  );
  return (
    <Animated.View entering={FadeIn} exiting={FadeOut} style={styles.page}>
      <PictureBar
        {...(!isWarm && { leftComponent: 'closeButtonAlt', onLeave: onClose })}
        color="text"
        icon="camera"
        onPress={share}
      >
        {t('share')}
      </PictureBar>
      <Typography variant="h1" role="heading" aria-level={1} style={styles.title}>
        {isWarm ? 'KEEPING\nWARM' : 'BON\nAPPETIT!'}
      </Typography>
      <View style={styles.middle}>
        {isWarm ? (
          <KeepWarmTimer recipeId={recipeId} />
        ) : (
          <Animation name={isThermometer ? 'thermoFinished' : 'scFinished'} style={styles.film} />
        )}
      </View>
      <Buttons recipeId={recipeId} isWarm={isWarm} />
    </Animated.View>
  );
}

/** How long the food stays warm yet. */
function KeepWarmTimer({ recipeId }: { recipeId: string }) {
  const styles = useStyles();
  const now = useActiveClock(true) ?? Date.now();
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const operatingState = useAppSelector((state) => selectRunning(state, deviceId).operatingState);
  const stateRemainingTime = useAppSelector((state) => stateRemainingTimeSelector(state, { deviceId }));
  const reportedAt = useAppSelector((state) => cookReportTimeSelector(state, { deviceId }));
  const stateElapsedTime = useAppSelector((state) => stateElapsedTimeSelector(state, { deviceId }));
  const { totalTime, remainingTime } = getKeepWarmTime({
    currentTimestamp: now,
    operatingState,
    operatingError: 0,
    operatingWarning: 0,
    cookingTime: stateElapsedTime + stateRemainingTime,
    timestamp: reportedAt / 1000,
    stateElapsedTime,
  });
  if (!isHeard) {
    return (
      <View style={styles.lost}>
        <LostAppliance deviceId={deviceId} />
      </View>
    );
  }
  return <Timer total={totalTime} current={remainingTime} />;
}

function Buttons({ recipeId, isWarm }: Omit<Props, 'onClose'>) {
  const { startDevice } = useSliceActions('GuidedCooking');
  const finish = useFinishRecipe(recipeId);
  const recipe = useAppSelector((state) => recipeSelector(state, { recipeId }));
  const start = useAppSelector((state) => startDeviceStateSelector(state, { recipeId }));
  const isStarting = !!start?.loading;
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const model = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const styles = useStyles();
  // An earlier step's failure is old news.
  const [wasPressed, setPressed] = useState(false);
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isPending = useAppSelector((state) => isKeyAwaitedSelector(state, { recipeId }));
  const tell = useEffectEvent(() => {
    // The cooker may only have answered too late.
    if (wasPressed && !isPending && !isWarm) showCommandFailure(name);
  });
  const error = start?.error;
  useEffect(() => {
    if (error) tell();
  }, [error]);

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
        <DeprecatedButton color="text" deed="stop" onPress={finish}>
          STOP & EXIT GUIDED COOKING
        </DeprecatedButton>
      </View>
    );
  }
  const canKeepWarm = smartCookerTypes.includes(model);
  return (
    <View style={styles.buttons}>
      <KeyRequest recipeId={recipeId} />
      {canKeepWarm && (
        <DeprecatedButton color="text" disabled={isStarting} deed="keepWarm" onPress={keepWarm}>
          KEEP WARM
        </DeprecatedButton>
      )}
      <DeprecatedButton
        {...(canKeepWarm ? { variant: 'text', color: 'neutral' } : { color: 'text' })}
        disabled={isStarting}
        deed="finish"
        onPress={finish}
      >
        Exit Guided Cooking
      </DeprecatedButton>
    </View>
  );
}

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
  film: { width: deviceInfo.isTablet ? 480 : '90%', aspectRatio: 1 },
  buttons: {
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingBottom: Math.max(safeAreaInsets.bottom, spacing.sm),
  },
}));
