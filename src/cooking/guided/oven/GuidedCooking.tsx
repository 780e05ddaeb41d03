import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import {
  APPLIANCE_COOKING_STATE,
  ApplianceSessionState,
  SessionCookingState,
} from '@/base/catalogue/ovenStates';
import { useApplianceStateHandler } from '@/cooking/oven/useApplianceStateHandler';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  guidedIdSelector,
  inKeepWarmModeSelector,
  isRecipeFinishedSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import { getCookOwner } from '@/state/process/cookOwner';
import {
  applianceStateSelector,
  cookingMethodsSelector,
  cookingSessionsSelector,
} from '@/state/process/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { GuidedCookingRoute } from '../guidedCookingRoute';
import { GuidedCookingProvider } from '../shared/GuidedCookingContext';
import { IngredientVideo } from '../shared/IngredientVideo';
import { useSetForegroundRecipe } from '../shared/useGuidedPage';
import { Content } from './Content';
import { Footer } from './Footer';
import { GCNavBar } from './GCNavBar';
import { KeepWarmTimer } from './KeepWarmTimer';
import { OvenToolbar } from './OvenToolbar';

const endStates: readonly (string | undefined)[] = [
  SessionCookingState.COMPLETE,
  SessionCookingState.TERMINATED,
];

/** Whether the oven keeps this recipe's food warm. Stays true until that cook ends, or the page is opened again. */
function useKeepWarmMode(recipeId: string): boolean {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const processId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const isOwnCook = useAppSelector(
    (state) => getCookOwner(state, { deviceId, guidedId: processId }) === 'recipe',
  );
  const isWarming = useAppSelector((state) => {
    const ovenState = applianceStateSelector(state, { processId }) ?? '';
    const hasStarted =
      APPLIANCE_COOKING_STATE.includes(ovenState) || ovenState === ApplianceSessionState.PAUSE;
    const methods = cookingMethodsSelector(state, { processId });
    return hasStarted && !!methods?.some(({ cooking_method }) => cooking_method === CookingMethod.KeepWarm);
  });
  const isOver = useAppSelector((state) =>
    endStates.includes(cookingSessionsSelector(state, { processId })?.[0]?.state),
  );
  const isCooking = isOwnCook && !isOver;
  const isOwnWarming = isCooking && isWarming;
  const set = (value: boolean) => updateTopLevelValueByKey({ key: UpdateTopLevelKeys.InKeepWarmMode, value });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each recipe resets the mode
  useEffect(() => void set(false), [recipeId]);
  // Only switch the mode on here. The oven's reports arrive in parts and in any order, so a single report could wrongly
  // switch it off.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for each recipe
  useEffect(() => {
    if (isOwnWarming) set(true);
  }, [isOwnWarming, recipeId]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the mode ends with the cook
  useEffect(() => {
    if (!isCooking) set(false);
  }, [isCooking]);
  useApplianceStateHandler({ deviceId, hasActiveCook: isOwnCook });
  return useAppSelector(inKeepWarmModeSelector);
}

export function GuidedCooking({ route: { params = {} } }: { route: GuidedCookingRoute }) {
  const styles = useStyles();
  const { recipe, jumpStart, stepIndex } = params;
  const recipeId = recipe?.recipe_id ?? '';
  const [footerHeight, setFooterHeight] = useState(0);
  useSetForegroundRecipe(recipeId);
  const isKeepingWarm = useKeepWarmMode(recipeId);
  // Whether the store has the recipe's id. The page's parts read it with this selector, so the page isn't rendered
  // before.
  const isInForeground = useAppSelector(foregroundRecipeIdSelector) === recipeId;
  // Last step of a finished recipe. The page is shown again when the oven no longer keeps the food warm, and then
  // starts at this step, not where it was first opened.
  const end = useAppSelector((state) =>
    isRecipeFinishedSelector(state, { recipeId }) ? progressIndexSelector(state, { recipeId }) : undefined,
  );
  const firstStep = jumpStart ? stepIndex : (end ?? stepIndex);
  if (!isInForeground) return <View style={styles.page} />;
  if (isKeepingWarm) return <KeepWarmTimer />;
  return (
    <View style={styles.page}>
      <GuidedCookingProvider key={recipeId} isJumpStart={jumpStart} stepIndex={firstStep}>
        <GCNavBar />
        <Content stepIndex={firstStep} footerHeight={footerHeight} />
        <OvenToolbar />
        <Footer onHeight={setFooterHeight} />
        <IngredientVideo />
      </GuidedCookingProvider>
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
}));
