import type { BottomSheetScrollViewMethods } from '@gorhom/bottom-sheet';
import { useEffect, useRef } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { IngredientStep } from '@/state/guidedCooking/ingredients';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  ingredientsStepsSelector,
  progressIndexSelector,
  recipeStepSelector,
} from '@/state/guidedCooking/selectors';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { IngredientItem } from '@/ui/shared/ingredients/IngredientItem';
import { IngredientItemVariantEnum } from '@/ui/shared/ingredients/useIngredient';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { Header } from '@/ui/shared/screen/Header';

const NO_STEPS: readonly IngredientStep[] = [];
/** The drawer has come up by then. */
const SCROLL_DELAY_MS = 500;
const FOOTER_HEIGHT = 256;

/** The last step that has begun, among those with ingredients. */
const findShownStep = (steps: readonly IngredientStep[], currentNumber: number) =>
  steps.findLast(({ step_number = 0 }) => step_number <= currentNumber) ?? steps[0];

/** The ingredients of a guided recipe by its steps. Those of the current step can be ticked off. */
export function IngredientDrawer({ recipeId }: DialogProps['IngredientDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const { height } = useWindowDimensions();
  const styles = useStyles();
  const hide = useDialogHide();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const steps = useAppSelector((state) => ingredientsStepsSelector(state, { recipeId })) ?? NO_STEPS;
  const currentNumber = useAppSelector((state) => {
    const index = progressIndexSelector(state, { recipeId });
    return recipeStepSelector(state, { recipeId, index })?.step_number ?? 0;
  });

  const list = useRef<BottomSheetScrollViewMethods>(null);
  /** Where each step begins in the list, by its position in the recipe. */
  const tops = useRef<Record<number, number>>({});
  useEffect(() => {
    const shown = findShownStep(steps, currentNumber);
    if (!shown) return;
    const timer = setTimeout(
      () => list.current?.scrollTo({ y: tops.current[shown.position] ?? 0, animated: true }),
      SCROLL_DELAY_MS,
    );
    return () => clearTimeout(timer);
  }, [steps, currentNumber]);

  function playVideo(value: string | undefined) {
    hide();
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IngredientVideoSource, value });
  }
  return (
    <DrawerComponent title={t('title')} disableBottomSheetView={true} maxDynamicContentSize={0.8 * height}>
      <DrawerScrollView ref={list} style={styles.list}>
        {steps.map(({ position, step_number, data }) => {
          const number = step_number ?? 0;
          return (
            <View
              key={position}
              onLayout={({ nativeEvent }) => {
                tops.current[position] = nativeEvent.layout.y;
              }}
            >
              <Header
                type="secondary"
                title={t('step', { number: position })}
                backColor="surfacePrimaryCard"
                disabled={step_number !== currentNumber}
              />
              {data.map((ingredient) => (
                <IngredientItem
                  key={ingredient.ingredient_recipe_id}
                  variant={IngredientItemVariantEnum.CheckBox}
                  ingredient={ingredient}
                  checked={currentNumber > number}
                  disabled={number !== currentNumber}
                  hasVideo={!!ingredient.video}
                  onPressVideo={() => playVideo(ingredient.video)}
                />
              ))}
            </View>
          );
        })}
        {/* So that the last step can come to the top, too. */}
        <View style={styles.footer} />
      </DrawerScrollView>
    </DrawerComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  // The rows have margins of their own.
  list: { flex: 1, marginHorizontal: -spacing.sm },
  footer: { height: FOOTER_HEIGHT },
}));
