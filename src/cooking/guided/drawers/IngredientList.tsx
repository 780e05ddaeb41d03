import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import { useConnectivity } from '@/state/device/useConnectivity';
import type { RecipeIngredient } from '@/state/recipe/types';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { IngredientItem } from '@/ui/shared/ingredients/IngredientItem';
import { IngredientItemVariantEnum } from '@/ui/shared/ingredients/useIngredient';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Header } from '@/ui/shared/screen/Header';
import { useScrollToGroup } from './useScrollToGroup';

interface IngredientSection {
  key: string | number;
  /** Title of the section's header. No header if undefined. */
  name?: string;
  /** Number of the step that uses these ingredients. */
  step_number?: number;
  data: readonly RecipeIngredient[];
}

interface Props {
  sectionData: readonly IngredientSection[];
  /** Content above the ingredients, which scrolls with them. */
  header?: ReactNode;
  /**
   * Number of the recipe's current step. If undefined, the recipe hasn't started and all ingredients can be ticked off.
   */
  currentStep?: number;
  /** Background colour of the headers. */
  color?: ColorName;
  handleVideoOnPress?: (video: string) => void;
  /** Weighs an ingredient. No scale buttons if undefined. */
  onPressScale?: (ingredient: RecipeIngredient) => void;
}

const FOOTER_HEIGHT = 128;

/** A recipe's ingredients, by step or in the recipe's own groups. Scrolls to the current step. */
export function IngredientList({
  sectionData,
  header,
  currentStep,
  color,
  handleVideoOnPress,
  onPressScale,
}: Props) {
  const styles = useStyles();
  const isInDrawer = useBottomSheetInternal(true) !== null;
  const List = (isInDrawer ? DrawerScrollView : ScrollView) as typeof DrawerScrollView;
  // The last group whose step has started.
  const shownKey = currentStep
    ? sectionData.findLast(({ step_number = 0 }) => step_number <= currentStep)?.key
    : undefined;
  const { ref, placeOf } = useScrollToGroup(shownKey);

  return (
    <List ref={ref} style={styles.list}>
      {header}
      {sectionData.map(({ key, name, step_number, data }) => {
        const isCurrent = step_number === currentStep;
        return (
          <View key={key} {...placeOf(key)}>
            {name && <Header type="secondary" title={name} backColor={color} disabled={!isCurrent} />}
            {data.map((ingredient) => (
              <IngredientItem
                key={ingredient.ingredient_recipe_id}
                variant={IngredientItemVariantEnum.CheckBox}
                ingredient={ingredient}
                checked={!!currentStep && !!step_number && currentStep > step_number}
                disabled={!isCurrent}
                hasVideo={!!ingredient.video}
                onPressVideo={() => handleVideoOnPress?.(ingredient.video ?? '')}
                hasScale={!!onPressScale && !!ingredient.weight}
                onPressScale={() => onPressScale?.(ingredient)}
              />
            ))}
          </View>
        );
      })}
      {/* Space that lets the last group scroll to the top. */}
      <View style={styles.footer} />
    </List>
  );
}

interface Scale {
  deviceType: string;
  linkedDeviceId?: string;
  /** Where the scale was opened, for analytics. */
  context: 'ingredient_list_during_gc' | 'ingredient_list_before_gc';
}

const describe = ({ amount, fraction, unit, unit_abbreviation, name }: RecipeIngredient) =>
  [amount, fraction, unit_abbreviation || unit, name].filter(Boolean).join(' ');

/**
 * Returns `weigh`, which weighs an ingredient on the recipe's cooker. If no cooker is linked, it uses the only free
 * one, or lets the user pick one. `weigh` is undefined for recipes without a cooker, because only cookers have a scale.
 */
export function useWeighIngredient({ deviceType, linkedDeviceId, context }: Scale) {
  const onlyId = useConnectivity(deviceType, ({ getSingleAvailableDeviceId }) =>
    getSingleAvailableDeviceId(),
  );
  const [waiting, setWaiting] = useState<RecipeIngredient>();
  const [isPicking, setPicking] = useState(false);

  const open = (deviceId: string, ingredient: RecipeIngredient) =>
    modalPortal.show('ScaleDrawer', {
      isGC: true,
      deviceId,
      scaleText: describe(ingredient),
      target: ingredient.weight,
      context,
    });
  function weigh(ingredient: RecipeIngredient) {
    const deviceId = linkedDeviceId || onlyId;
    if (deviceId) return void open(deviceId, ingredient);
    setWaiting(ingredient);
    setPicking(true);
  }
  const picker = (
    <ConnectivityDrawer
      isOpen={isPicking}
      deviceType={deviceType}
      onClosed={() => setPicking(false)}
      onDeviceSelected={([chosen]) => {
        if (waiting && chosen) open(chosen.deviceId, waiting);
      }}
    />
  );
  return { weigh: smartCookerTypes.includes(deviceType) ? weigh : undefined, picker };
}

const useStyles = makeStyles(() => ({
  list: { flex: 1 },
  footer: { height: FOOTER_HEIGHT },
}));
