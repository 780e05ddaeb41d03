import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, {
  FadeInDown,
  FadeInUp,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { onBackButton } from '@/platform/backButton';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { useFlag } from '@/state/featureFlags/useFlag';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getMaxLineScale } from '@/ui/design/controls/titleScale';
import { NAV_BAR_HEIGHT, NavBar } from '@/ui/design/navBar/NavBar';
import { NavBarBackButton } from '@/ui/design/navBar/NavBarBackButton';
import { NAV_BAR_BUTTON_SIZE, NavBarButton } from '@/ui/design/navBar/NavBarButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { PresetsDeviceEnum } from '../presetsDevice';
import { usePresetSaveSettings } from '../usePresetSaveSettings';
import { SelectedNodesBreadcrumbs } from './SelectedNodesBreadcrumbs';

const TITLE_MS = 500;

interface Props {
  deviceId: string;
  showSearch: boolean;
  showResults: boolean;
  selectedNodes: readonly CalculatorAppTree[];
  resultNode?: CalculatorAppTree;
  presetsDeviceType: PresetsDeviceEnum;
  multiPresetResults: readonly MultiPresetResult[];
  openSearch: () => void;
  /** Called with the path of a choice that the user reverts. */
  onSelectedTagPress: (path: string) => void;
}

function hasMultipleDoneness(results: readonly MultiPresetResult[]): boolean {
  const paths = results.flatMap(({ donenessNode }) => (donenessNode ? [donenessNode.path] : []));
  return paths.some((path) => path !== paths[0]);
}

/**
 * The navigation bar of the presets screen. When a preset is open, a press on its title shows a panel with the choices
 * that led to it.
 */
export function PresetsNavBar({
  deviceId,
  showSearch,
  showResults,
  selectedNodes,
  resultNode,
  presetsDeviceType,
  multiPresetResults,
  openSearch,
  onSelectedTagPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const getAccessibleName = useAccessibilityNames();
  const { safeAreaInsets, dimensions, spacing, typography } = useTheme();
  const { goBack } = useAppNavigation();
  const styles = useStyles();
  const [isExpanded, setExpanded] = useState(false);
  const toggle = () => setExpanded(!isExpanded);

  const shownNode = multiPresetResults[0]?.resultNode ?? resultNode;
  const { favoriteButton } = usePresetSaveSettings({ deviceId, resultNode: shownNode, selectedNodes });
  const hasOvenFavorites = useFlag('toafFavorites');
  const canSave =
    presetsDeviceType === PresetsDeviceEnum.TOAF ? hasOvenFavorites : multiPresetResults.length === 1;

  // The panel stays rendered until it has slid out, even if the preset is already closed.
  const [hasPanel, setHasPanel] = useState(showResults);
  if (showResults && !hasPanel) setHasPanel(true);
  const [panelHeight, setPanelHeight] = useState(0);
  const top = safeAreaInsets.top + NAV_BAR_HEIGHT;
  // Keep the panel outside the screen until its height is known.
  const offset = useSharedValue(-dimensions.deviceHeight);
  useEffect(() => {
    if (panelHeight) offset.value = withTiming(isExpanded ? top : -panelHeight);
  }, [offset, isExpanded, panelHeight, top]);
  const panelPlace = useAnimatedStyle(() => ({ transform: [{ translateY: offset.value }] }));

  useEffect(() => (isExpanded ? onBackButton(() => setExpanded(false)) : undefined), [isExpanded]);

  let title = t('pageTitle');
  if (showResults) title = getThermometerResults(shownNode).name ?? '';
  if (showSearch) title = t('searchPageTitle');

  function renderRightButton() {
    if (showSearch || isExpanded) return null;
    if (!showResults) {
      return (
        <NavBarButton icon="search" accessibilityLabel={t('searchBarPlaceholder')} onPress={openSearch} />
      );
    }
    return canSave ? <NavBarButton {...favoriteButton} /> : null;
  }
  const rightButton = renderRightButton();
  const titleRoom = dimensions.deviceWidth - 2 * (NAV_BAR_BUTTON_SIZE + spacing.m);
  const titleGrowth = Math.min(
    getMaxLineScale(title, typography.title3.regular.fontSize, titleRoom),
    MAX_TEXT_SCALE,
  );

  return (
    <View style={styles.layer}>
      {isExpanded && (
        <Fade style={styles.backdrop}>
          <PressableOpacity
            accessibilityLabel={getAccessibleName('close')}
            activeOpacity={1}
            onPress={toggle}
            style={styles.backdrop}
          />
        </Fade>
      )}
      {hasPanel && (
        <Animated.View
          {...getInertProps(!isExpanded)}
          onLayout={({ nativeEvent }) => setPanelHeight(nativeEvent.layout.height)}
          style={[styles.panel, panelPlace]}
        >
          <SelectedNodesBreadcrumbs
            selectedNodes={selectedNodes}
            hasMultiDonenessText={hasMultipleDoneness(multiPresetResults)}
            onTagPress={(path) => {
              onSelectedTagPress(path);
              setExpanded(false);
            }}
          />
        </Animated.View>
      )}
      <NavBar
        hasBorderBottom={false}
        leftComponent={
          <View style={styles.side}>
            {!isExpanded && (
              <Fade>
                <NavBarBackButton icon="closeButtonAlt" onPress={goBack} />
              </Fade>
            )}
          </View>
        }
        centerComponent={
          <PressableBox
            activeOpacity={1}
            aria-expanded={showResults ? isExpanded : undefined}
            onPress={showResults ? toggle : undefined}
            style={styles.title}
          >
            <Animated.View
              key={title}
              entering={showResults ? FadeInUp.duration(TITLE_MS) : undefined}
              style={styles.titleText}
            >
              <Typography
                role="heading"
                aria-level={1}
                variant="title3"
                textAlign="center"
                numberOfLines={2}
                maxFontSizeMultiplier={titleGrowth}
              >
                {title}
              </Typography>
            </Animated.View>
            {showResults && (
              <Animated.View entering={FadeInDown.duration(TITLE_MS)} exiting={FadeOut}>
                <Icon name={isExpanded ? 'flatChevronUp' : 'flatChevronDown'} size={16} />
              </Animated.View>
            )}
          </PressableBox>
        }
        rightComponent={<View style={styles.side}>{rightButton && <Fade>{rightButton}</Fade>}</View>}
      />
    </View>
  );
}

const fill = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

const useStyles = makeStyles(({ colors, spacing }) => ({
  layer: { ...fill, zIndex: 1, overflow: 'hidden', pointerEvents: 'box-none' },
  backdrop: { ...fill, backgroundColor: colors.surfacePrimaryOpacity90 },
  panel: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingTop: spacing.s,
    paddingBottom: spacing.sm,
    backgroundColor: colors.surfacePrimaryBackground,
  },
  side: {
    width: NAV_BAR_BUTTON_SIZE,
    height: NAV_BAR_BUTTON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
  titleText: { flexShrink: 1 },
}));
