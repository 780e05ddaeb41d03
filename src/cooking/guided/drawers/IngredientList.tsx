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
import { useShownGroup } from './useShownGroup';

interface IngredientSection {
  key: string | number;
  /** Without it the section has no header. */
  name?: string;
  /** Of the recipe's step that uses them. */
  step_number?: number;
  data: readonly RecipeIngredient[];
}

interface Props {
  sectionData: readonly IngredientSection[];
  /** Scrolls with the ingredients. */
  header?: ReactNode;
  /** The number of the step at which the recipe is. Without it nothing has begun, and all can be ticked off. */
  currentStep?: number;
  /** Of the headers. */
  color?: ColorName;
  handleVideoOnPress?: (video: string) => void;
  /** Weighs an ingredient; without it none is offered. */
  onPressScale?: (ingredient: RecipeIngredient) => void;
}

const FOOTER_HEIGHT = 128;

/** A recipe's ingredients, by its steps or in its own groups. It shows the step at which the recipe is. */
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
  // The last step that has begun, among those with ingredients.
  const shownKey = currentStep
    ? sectionData.findLast(({ step_number = 0 }) => step_number <= currentStep)?.key
    : undefined;
  const { ref, placeOf } = useShownGroup(shownKey);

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
      {/* So that the last step can come to the top, too. */}
      <View style={styles.footer} />
    </List>
  );
}

interface Scale {
  /** The model that the recipe is for. */
  deviceType: string;
  /** The recipe's own. */
  linkedDeviceId?: string;
  /** For analytics. */
  context: 'ingredient_list_during_gc' | 'ingredient_list_before_gc';
}

const describe = ({ amount, fraction, unit, unit_abbreviation, name }: RecipeIngredient) =>
  [amount, fraction, unit_abbreviation || unit, name].filter(Boolean).join(' ');

/**
 * Weighs ingredients on the recipe's appliance, or on the only one that is free, or on the one that somebody picks. Only
 * cookers have a scale: `weigh` is missing for other recipes.
 */
export function useIngredientScale({ deviceType, linkedDeviceId, context }: Scale) {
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
