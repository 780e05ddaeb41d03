/*
 * Turns the calculator's nodes for the device into a toast set-up: a path selects a node, and
 * `ToastPresetView` shows that node's settings. Without `selectedPresetPath`, chips set the path
 * in local state. With it, the route decides and the chips are left out. The "More" tag hands the
 * remaining kinds to another screen of the same modal. Chips and preset appear once the root node
 * is there, so neither has to deal with an empty tree.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { createAndResizeImageUrl } from '@/cloud/graphql/media/images';
import { ToastPresetView } from '@/cooking/presets/oven/ToastPresetView';
import { getToafResults } from '@/cooking/presets/presetResults';
import { useCalculatorByPath } from '@/cooking/presets/useCalculatorByPath';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { recentToastPresetsSelector } from '@/state/cookControl/selectors';
import { Tag } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DefaultLoader } from '@/ui/shared/fetch/DefaultLoader';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { ChoiceChips } from './ChoiceChips';
import { SetupPage } from './SetupPage';
import { TOAST_MANUAL_PATHS, TOAST_ROOT_PATH } from './toastPaths';

interface Props {
  route: {
    params: {
      deviceId: string;
      /** Path of the toast preset to show. If set, no other is offered. */
      selectedPresetPath?: string;
    };
  };
}

/**
 * The order counts: the first path is the initial choice, and the titles below are assigned by
 * position.
 */
const [BREAD, BAGEL] = TOAST_MANUAL_PATHS;
const isEveryday = (path: string) => path === BREAD || path === BAGEL;

/**
 * Sets up toast on an oven that has a preset for each kind of toast. Offers bread, bagels and the kind that was toasted
 * last.
 */
export function OvenManualToast({ route: { params } }: Props) {
  const { deviceId, selectedPresetPath } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { navigate } = useAppNavigation();
  const styles = useStyles();
  const { calculatorState, failure } = useCalculatorByPath({ deviceId });
  const { nodes } = calculatorState;
  const recent = useAppSelector((state) => recentToastPresetsSelector(state, { deviceId }));
  // Has an effect only while the route has no `selectedPresetPath`, which takes precedence in the
  // lookup below.
  const [chosenPath, setChosenPath] = useState<string>(BREAD);
  const preset = nodes[selectedPresetPath ?? chosenPath];

  const titles: Record<string, string> = { [BREAD]: t('toastSettingsTab1'), [BAGEL]: t('toastSettingsTab2') };
  // Bread and bagels are skipped because they have chips already. With recent paths of bagel and
  // then waffles, the result is waffles, and with bagel alone it is undefined.
  const latest = recent?.find((path) => !isEveryday(path));
  // Paths without a node are dropped, as is a missing `latest`, so a chip can't select a preset
  // that doesn't exist. Only the two everyday kinds have translated titles; another kind shows the
  // name from its results.
  const choices = [BREAD, BAGEL, latest].flatMap((id) => {
    const node = id && nodes[id];
    if (!node) return [];
    const { name, icon } = getToafResults(node);
    const uri = createAndResizeImageUrl({ fileName: icon, size: '128' });
    return { id, title: titles[id] ?? name ?? '', leftImage: { uri } };
  });

  // The root's `children` are paths, so each is looked up and those without a node are left out.
  // If the toast root itself is missing, the other screen gets an empty list.
  function openMore() {
    const toastOptions = (nodes[TOAST_ROOT_PATH]?.children ?? []).flatMap((path) => nodes[path] ?? []);
    navigate(SCREENS.SETUP_COOK_MODAL, {
      screen: SCREENS.OVEN_MORE_TOAST,
      params: { deviceId, toastOptions },
    });
  }

  // The failure and the loader don't depend on the nodes, so either can appear together with a
  // tree that is already there.
  return (
    <SetupPage
      deviceId={deviceId}
      title={
        selectedPresetPath === undefined
          ? t(`common:ovenMethod.${CookingMethod.Toast}`)
          : (getToafResults(preset).name ?? '')
      }
      canBeFavorite={true}
    >
      {selectedPresetPath === undefined && nodes.root && (
        <View style={styles.choices}>
          <ChoiceChips choices={choices} chosenId={chosenPath} onPress={setChosenPath}>
            <Tag
              title={t('more')}
              size="large"
              color="surfacePrimaryCard"
              hasBorder={true}
              rightIcon={{ name: 'forward' }}
              onPress={openMore}
            />
          </ChoiceChips>
        </View>
      )}
      {failure && <LoadFailure {...failure} />}
      {calculatorState.isLoading && <DefaultLoader />}
      {nodes.root && (
        <ToastPresetView
          // The key resets the state for another `selectedPresetPath`. Without one, the user switches between presets
          // here, and the chosen shade stays.
          key={selectedPresetPath}
          deviceId={deviceId}
          toastPreset={preset}
          alwaysShowFrozen={selectedPresetPath === undefined}
        />
      )}
    </SetupPage>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ choices: { paddingVertical: spacing.s } }));
