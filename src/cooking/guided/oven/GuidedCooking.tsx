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
import {
  applianceStateSelector,
  cookingMethodsSelector,
  cookingSessionsSelector,
} from '@/state/process/selectors';
import { whoseCook } from '@/state/process/whose';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { GuidedCookingRoute } from '../guidedCookingRoute';
import { GuidedCookingProvider } from '../shared/GuidedCookingContext';
import { IngredientVideo } from '../shared/IngredientVideo';
import { useForegroundRecipe } from '../shared/useGuidedPage';
import { Content } from './Content';
import { Footer } from './Footer';
import { GCNavBar } from './GCNavBar';
import { KeepWarmTimer } from './KeepWarmTimer';
import { OvenToolbar } from './OvenToolbar';

const endStates: readonly (string | undefined)[] = [
  SessionCookingState.COMPLETE,
  SessionCookingState.TERMINATED,
];

/** Whether the oven keeps this recipe's food warm. It stays so until that cook ends, or the page opens again. */
function useKeepWarmMode(recipeId: string): boolean {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const processId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const isOwnCook = useAppSelector(
    (state) => whoseCook(state, { deviceId, guidedId: processId }) === 'recipe',
  );
  const isWarming = useAppSelector((state) => {
    const ovenState = applianceStateSelector(state, { processId }) ?? '';
    const hasBegun = APPLIANCE_COOKING_STATE.includes(ovenState) || ovenState === ApplianceSessionState.PAUSE;
    const methods = cookingMethodsSelector(state, { processId });
    return hasBegun && !!methods?.some(({ cooking_method }) => cooking_method === CookingMethod.KeepWarm);
  });
  const isOver = useAppSelector((state) =>
    endStates.includes(cookingSessionsSelector(state, { processId })?.[0]?.state),
  );
  const isCooking = isOwnCook && !isOver;
  const isOwnWarming = isCooking && isWarming;
  const set = (value: boolean) => updateTopLevelValueByKey({ key: UpdateTopLevelKeys.InKeepWarmMode, value });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page before may have been another recipe's
  useEffect(() => void set(false), [recipeId]);
  // The oven's reports come in parts, in any order.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page begins anew
  useEffect(() => {
    if (isOwnWarming) set(true);
  }, [isOwnWarming, recipeId]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an oven that has ended keeps nothing warm
  useEffect(() => {
    if (!isCooking) set(false);
  }, [isCooking]);
  useApplianceStateHandler({ deviceId, hasActiveCook: isOwnCook });
  return useAppSelector(inKeepWarmModeSelector);
}

/** A recipe for the oven, step by step. */
export function GuidedCooking({ route: { params = {} } }: { route: GuidedCookingRoute }) {
  const styles = useStyles();
  const { recipe, jumpStart, stepIndex } = params;
  const recipeId = recipe?.recipe_id ?? '';
  const [footerHeight, setFooterHeight] = useState(0);
  useForegroundRecipe(recipeId);
  const isKeepingWarm = useKeepWarmMode(recipeId);
  // The page's parts take their recipe from there.
  const isThere = useAppSelector(foregroundRecipeIdSelector) === recipeId;
  // The page comes back when the oven keeps the food warm no more. The recipe isn't where it was opened then.
  const end = useAppSelector((state) =>
    isRecipeFinishedSelector(state, { recipeId }) ? progressIndexSelector(state, { recipeId }) : undefined,
  );
  const firstStep = jumpStart ? stepIndex : (end ?? stepIndex);
  if (!isThere) return <View style={styles.page} />;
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
