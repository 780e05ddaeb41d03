/*
 * Decides what a tap on a probe's card does. `getCardTap` picks a target from the display state
 * and the cook, and the returned function then pushes a recipe, navigates to a page or shows the
 * probe's drawer. Opening a cook or the drawer logs a click first.
 */
import { getDocumentRoute } from '@/cooking/documents/list/findRecipeDocument';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isBtConnectedSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCardTap } from './cardTap';
import type { ProbeCookState, ProbeOfHub } from './useProbeCook';

/** Returns a function that opens the page which belongs to a probe's card. Undefined if there is no such page. */
export function useCardPress(
  { deviceId, probe, session }: ProbeOfHub,
  { displayState, sessionId }: Pick<ProbeCookState, 'displayState' | 'sessionId'>,
): (() => void) | undefined {
  const { navigate } = useAppNavigation();
  const { pushRecipe } = useSliceActions('GuidedCooking');
  const probeAddress = probe.address ?? '';
  // Worked out during render rather than on press, because the hook's result depends on whether
  // there is a target at all.
  const tap = getCardTap(displayState, session);

  function openCook() {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.probe_card_active,
      feature_code: 'cook_control',
      component_content_id: sessionId ?? '',
      component_content: displayState,
    });
    navigate(SCREENS.THERMOMETER_ACTIVE_COOK, { deviceId, probeAddress });
  }

  function openProbe() {
    // Read at the moment of the press, so the logged connection flags are current and the card
    // need not subscribe to them.
    const state = getStore().getState();
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.probe_card_inactive,
      feature_code: 'cook_control',
      component_content: displayState,
      extra_attributes: {
        is_bt_connected: isBtConnectedSelector(state, { deviceId }),
        is_wifi_connected: isWifiConnectedSelector(state, { deviceId }),
      },
    });
    modalPortal.show('ProbeCardDrawer', { deviceId, probeAddress });
  }

  function openOven(ovenId: string) {
    // These are the oven page's own params. They sit two levels deep below, since the route goes
    // through the main screen and cook control.
    const params = { deviceId: ovenId, analytics: { screen_content_id: ovenId } };
    navigate(SCREENS.MAIN, {
      screen: SCREENS.COOK_CONTROL,
      params: { screen: SCREENS.OVEN_CONTROL, params },
    });
  }

  // The last branch takes every target not named above it, so a new kind of target opens the
  // drawer until it gets its own branch.
  const press = useStableCallback(() => {
    if (tap?.to === 'recipe') pushRecipe({ recipeId: tap.recipeId, showSnackBar: false });
    else if (tap?.to === 'document') navigate(...getDocumentRoute(tap.recipeKey));
    else if (tap?.to === 'oven') openOven(tap.deviceId);
    else if (tap?.to === 'cook') openCook();
    else if (tap) openProbe();
  });
  // The condition stands here and not around `useStableCallback`, because hooks must run in the
  // same order on every render.
  return tap && press;
}
