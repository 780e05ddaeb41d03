/*
 * Puts the guided page together from the route's params. The recipe's id goes to two hooks, the
 * jump-start flag to the provider and the step index to the content. The parts inside the provider
 * get no recipe as a prop, and share the current step and the open dialog through its context.
 */
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { GuidedCookingRoute } from '../GuidedCooking';
import { Toolbar } from '../toolbar/Toolbar';
import { ConnectivityModal } from './ConnectivityModal';
import { ConnectOverlay } from './ConnectOverlay';
import { Content } from './Content';
import { Footer } from './Footer';
import { GuidedCookingProvider } from './GuidedCookingContext';
import { Modal } from './Modal';
import { NavBar } from './NavBar';
import { useForegroundRecipe, useGuidedReports } from './useGuidedPage';

/** A recipe for the cooker or a thermometer, step by step. Each part finds the recipe by the foreground recipe's id. */
export function GuidedCookingPage({ route: { params = {} } }: { route: GuidedCookingRoute }) {
  const styles = useStyles();
  // The params can lack a recipe. The fallback keeps the id a string for both hooks, which run on
  // each render.
  const recipeId = params.recipe?.recipe_id ?? '';
  useForegroundRecipe(recipeId);
  useGuidedReports(recipeId);
  return (
    <View style={styles.page}>
      <GuidedCookingProvider isJumpStart={params.jumpStart}>
        <Content stepIndex={params.stepIndex} />
        <Toolbar />
        <ConnectOverlay />
        <Footer />
        <NavBar />
        <ConnectivityModal />
        <Modal />
      </GuidedCookingProvider>
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({ page: { flex: 1, backgroundColor: colors.bgMain } }));
