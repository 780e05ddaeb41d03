/*
 * Assembles the guided cooking screen from the route's params and makes its recipe the foreground
 * one in the store. The parts take the recipe from there instead of from props, so nothing but a
 * blank page is rendered until the store holds this recipe's id. The footer measures itself, and
 * its height goes through this component's state to the content that it overlaps.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ProbeButtonDrawer } from '../drawers/ProbeButtonDrawer';
import { ScaleDrawer } from '../drawers/ScaleDrawer';
import { TemperatureStatusDrawer } from '../drawers/TemperatureStatusDrawer';
import type { GuidedCookingRoute } from '../guidedCookingRoute';
import { GuidedCookingProvider } from '../shared/GuidedCookingContext';
import { useGuidedFastReports, useSetForegroundRecipe } from '../shared/useGuidedPage';
import { Toolbar } from '../toolbar/Toolbar';
import { ConnectivityModal } from './ConnectivityModal';
import { ConnectOverlay } from './ConnectOverlay';
import { Content } from './Content';
import { DonenessDrawer } from './DonenessDrawer';
import { FinishedView } from './FinishedView';
import { Footer } from './Footer';
import { IngredientModal } from './IngredientModal';
import { Modal } from './Modal';
import { NavBar } from './NavBar';
import { ProbeBanner } from './ProbeBanner';
import { ShareModal } from './ShareModal';
import { WarningBanner } from './WarningBanner';

/** Guided recipe for a cooker or a thermometer. Its parts read the recipe's id with `foregroundRecipeIdSelector`. */
export function GuidedCookingPage({ route: { params = {} } }: { route: GuidedCookingRoute }) {
  const styles = useStyles();
  const { recipe, jumpStart, stepIndex } = params;
  const recipeId = recipe?.recipe_id ?? '';
  const [footerHeight, setFooterHeight] = useState(0);
  useSetForegroundRecipe(recipeId);
  useGuidedFastReports(recipeId);
  // Rendering the parts earlier would let them read, and act on, whichever recipe was in the
  // foreground before.
  const isInForeground = useAppSelector(foregroundRecipeIdSelector) === recipeId;
  if (!isInForeground) return <View style={styles.page} />;
  // The key remounts everything below when the recipe changes, so local state such as a dismissed
  // `FinishedView` doesn't carry over. The modals and drawers stand outside `FinishedView`,
  // because it hides its children when the recipe finishes, which is just when `ShareModal` may
  // open.
  return (
    <View style={styles.page}>
      <GuidedCookingProvider key={recipeId} isJumpStart={jumpStart} stepIndex={stepIndex}>
        <FinishedView>
          <NavBar />
          <Content stepIndex={stepIndex} footerHeight={footerHeight} />
          <View style={styles.banners}>
            <ProbeBanner />
            <WarningBanner />
          </View>
          <Toolbar />
          <ConnectOverlay />
          <Footer onHeight={setFooterHeight} />
        </FinishedView>
        <ShareModal />
        <IngredientModal />
        <ConnectivityModal />
        <Modal />
        <ProbeButtonDrawer />
        <TemperatureStatusDrawer />
        <ScaleDrawer />
        <DonenessDrawer />
      </GuidedCookingProvider>
    </View>
  );
}

/**
 * The banners' container covers the upper half of the page. With `box-none` it takes no touches
 * itself, so the content under its empty area can still be used, while the banners can be pressed.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  page: { flex: 1, backgroundColor: colors.bgMain },
  banners: {
    position: 'absolute',
    top: 0,
    right: 0,
    // The banners end where the toolbar begins, whatever the text size.
    bottom: '50%',
    left: 0,
    justifyContent: 'flex-end',
    gap: spacing.xs,
    paddingBottom: spacing.xs,
    pointerEvents: 'box-none',
  },
}));
