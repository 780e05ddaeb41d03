import { useWindowDimensions, View } from 'react-native';
import { useScrollToGroup } from '@/cooking/guided/drawers/useScrollToGroup';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import type { RecipeIngredient } from '@/state/guidedCookingV2/document';
import { selectCurrentStepNumber, selectIngredientsWithSteps } from '@/state/guidedCookingV2/selectors';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { Icon } from '@/ui/design/controls/Icon';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { describeIngredient, groupBySteps } from './stepGroups';

const LARGEST_SHARE = 0.8;
const ICON_SIZE = 16;

export function IngredientDrawer() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const { height } = useWindowDimensions();
  const styles = useStyles();
  const currentStepNumber = useAppSelector(selectCurrentStepNumber);
  const groups = groupBySteps(useAppSelector(selectIngredientsWithSteps));
  const lastStartedGroup = groups.findLast(({ stepNumber }) => stepNumber <= currentStepNumber);
  const { ref, placeOf } = useScrollToGroup(lastStartedGroup?.stepNumber);
  return (
    <DrawerComponent
      title={t('title')}
      disableBottomSheetView={true}
      maxDynamicContentSize={LARGEST_SHARE * height}
    >
      <DrawerScrollView ref={ref} style={styles.list} contentContainerStyle={styles.groups}>
        {groups.map(({ stepNumber, ingredients }) => {
          const isDone = stepNumber < currentStepNumber;
          return (
            <View
              key={stepNumber}
              {...placeOf(stepNumber)}
              style={[styles.group, stepNumber !== currentStepNumber && styles.faded]}
            >
              <View style={styles.header}>
                <Typography role="heading" aria-level={2} variant="headline" color="textPrimary">
                  {t('step', { number: stepNumber })}
                </Typography>
                {isDone && <Icon name="checkOnCircle" size={ICON_SIZE} color="textAccent" />}
              </View>
              {ingredients.map((ingredient) => (
                <IngredientRow
                  key={ingredient.id}
                  ingredient={ingredient}
                  isCurrent={stepNumber === currentStepNumber}
                  isDone={isDone}
                />
              ))}
            </View>
          );
        })}
      </DrawerScrollView>
    </DrawerComponent>
  );
}

interface RowProps {
  ingredient: RecipeIngredient;
  isCurrent: boolean;
  isDone: boolean;
}

function IngredientRow({ ingredient, isCurrent, isDone }: RowProps) {
  const styles = useStyles();
  const remark = ingredient.preparation || ingredient.notes;
  return (
    <View>
      <Typography
        variant="body"
        color={isCurrent ? 'textPrimary' : 'textSecondary'}
        style={isDone && styles.done}
      >
        {describeIngredient(ingredient)}
      </Typography>
      {remark ? (
        <Typography variant="footnote" color="textSecondary">
          {remark}
        </Typography>
      ) : null}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  list: { flex: 1 },
  groups: { gap: spacing.m, paddingBottom: spacing.xl },
  group: { gap: spacing.s },
  faded: { opacity: 0.4 },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  done: { textDecorationLine: 'line-through' },
}));
