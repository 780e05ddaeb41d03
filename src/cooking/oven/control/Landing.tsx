/*
 * Lays out the page from which a cook is started: a search field, the oven's connection status, a
 * card of cooking functions, a card of presets and the favorites. Functions and Presets each turn
 * store data into items for a LandingCard. Their presses go through useSetup, which first logs the
 * click and then opens the chosen screen with the oven's id. The search field and the favorites
 * depend on feature switches.
 */
import { memo, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { OvenConnectionStatusCard } from '@/cooking/oven/cards/OvenConnectionStatusCard';
import { useSetupScreen } from '@/cooking/oven/setup/useSetupScreen';
import { useCalculatorByPath } from '@/cooking/presets/useCalculatorByPath';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { openCookSetUp } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { recentCookingFunctionsSelector, recentPresetsSelector } from '@/state/cookControl/selectors';
import { modelNumberSelector } from '@/state/device/selectors';
import { TextInput } from '@/ui/design/controls/TextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Feature } from '@/ui/shared/Feature';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCookingFunctions, getPresets } from './cookChoices';
import { LandingCard } from './LandingCard';
import { OvenFavorites } from './OvenFavorites';

/**
 * Shared by the page and by both of its cards, which look up their own data with this id.
 */
interface Props {
  deviceId: string;
}

/** Start page of an idle oven, with all ways to start a cook. */
export const Landing = memo(function Landing({ deviceId }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const styles = useStyles();
  // The search field is outside the ScrollView, so it stays in place while the rest scrolls.
  return (
    <View style={styles.screen}>
      <Feature name="toafGlobalSearch">
        <Search />
      </Feature>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.column}>
        <OvenConnectionStatusCard deviceId={deviceId} containerStyles={styles.status} />
        <TitleHeader title={t('setupSectionTitle')} />
        <View style={styles.cards}>
          <Functions deviceId={deviceId} />
          <Presets deviceId={deviceId} />
        </View>
        <Feature name="toafFavorites">
          <OvenFavorites />
        </Feature>
      </ScrollView>
    </View>
  );
});

function Search() {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  // The text also controls the icon. While the field is empty, the icon is a magnifier without a
  // press handler; after the first character, it becomes a button that clears the field.
  const [text, setText] = useState('');
  return (
    <View style={styles.search}>
      <TextInput
        placeholder={t('searchBarPlaceholder')}
        value={text}
        onChangeText={setText}
        icon={text ? 'close' : 'search'}
        onPressIcon={text ? () => setText('') : undefined}
        iconLabel={getAccessibleName('erase')}
        returnKeyType="done"
      />
    </View>
  );
}

/** Returns a function that opens a set-up screen and logs which card was pressed. */
function useSetup(deviceId: string) {
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // LandingCard is memoised, so handlers that change on each render would make it render again for
  // nothing. That is why the callbacks built on this one are wrapped as well.
  return useStableCallback(
    (screen: ScreenName, params: object, component_name: string, component_content?: string) => {
      // Logged before navigating. The content is the cooking method or the preset path, and is
      // undefined when the user opens a full list.
      logClick(SCREENS.OVEN_CONTROL, {
        feature_code: 'cook_control',
        component_name,
        component_content,
        component_content_id: deviceId,
        model_number,
      });
      const analytics = { screen_context: model_number };
      // The params are spread last, so a key named deviceId or analytics in them would replace the
      // values given here. The callers pass just cookingMethod, selectedNodePath or nothing.
      openCookSetUp(screen, { deviceId, analytics, ...params });
    },
  );
}

function Functions({ deviceId }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  // A second translator, because the names of the functions are in another namespace than the
  // texts of this page.
  const { t: nameFunction } = useTranslation('common', { keyPrefix: 'ovenMethod' });
  const recent = useAppSelector((state) => recentCookingFunctionsSelector(state, { deviceId }));
  // Keeps the same array until the recent functions or the translator change, which lets the
  // memoised card skip renders.
  const items = useMemo(() => getCookingFunctions(recent, nameFunction), [recent, nameFunction]);
  const getSetupScreen = useSetupScreen(deviceId);
  const setUp = useSetup(deviceId);

  const openAll = useStableCallback(() =>
    setUp(SCREENS.OVEN_COOKING_FUNCTIONS, {}, ComponentNames.view_all_functions),
  );
  // The set-up screen depends on the method, so it is looked up at the time of the press. The
  // method is passed twice: to the screen as a parameter and to the log as content.
  const open = useStableCallback((cookingMethod: string) => {
    setUp(getSetupScreen(cookingMethod), { cookingMethod }, ComponentNames.setup_cook_manual, cookingMethod);
  });
  return (
    <LandingCard
      title={t('functionsTitle')}
      items={items}
      loading={false}
      onPress={openAll}
      onItemPress={open}
    />
  );
}

function Presets({ deviceId }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const recentPresets = useAppSelector((state) => recentPresetsSelector(state, { deviceId }));
  const { calculatorState, failure } = useCalculatorByPath({ deviceId });
  // The nodes arrive later than the first render. Until "root" is among them, the card below
  // counts as loading.
  const { nodes, currentNodeChildren } = calculatorState;
  const items = useMemo(
    () => getPresets({ recentPresets, nodes, currentNodeChildren }),
    [recentPresets, nodes, currentNodeChildren],
  );
  const setUp = useSetup(deviceId);

  const openAll = useStableCallback(() => setUp(SCREENS.PRESETS, {}, ComponentNames.view_all_presets));
  const open = useStableCallback((selectedNodePath: string) => {
    // Only the log gets the shortened path: "root|poultry|wings" is logged as "poultry|wings". The
    // screen needs the full path to find the node.
    const content = selectedNodePath.replace(/^root\|/, '');
    setUp(SCREENS.PRESETS, { selectedNodePath }, ComponentNames.setup_cook_presets, content);
  });
  // Loading and failure are independent. If the request fails before the root node exists, the
  // card shows the error without placeholders; if nodes are already there, the items stay visible
  // below the error.
  return (
    <LandingCard
      title={t('presetsTitle')}
      items={items}
      loading={!nodes.root}
      hasFailed={!!failure}
      onPress={openAll}
      onItemPress={open}
    />
  );
}

/**
 * The bottom inset is added to the padding of the scrolled content, so the last card can be
 * scrolled clear of the system's bar while the content still passes behind it.
 */
const useStyles = makeStyles(({ spacing, safeAreaInsets }) => ({
  screen: { flex: 1 },
  search: { paddingHorizontal: spacing.sm },
  column: { paddingHorizontal: spacing.sm, paddingBottom: safeAreaInsets.bottom + spacing.sm },
  status: { marginTop: spacing.s },
  cards: { gap: spacing.sm },
}));
