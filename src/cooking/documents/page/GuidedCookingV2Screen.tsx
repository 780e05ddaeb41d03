import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { useEndRecipe } from '@/cooking/documents/session/useEndRecipe';
import { useSession } from '@/cooking/documents/session/useSession';
import { isOvenDoneSelector } from '@/cooking/documents/status/linkedAppliance';
import { heatingApplianceKindSelector } from '@/cooking/documents/status/recipeCook';
import { useGCProbe } from '@/cooking/documents/status/useGCProbe';
import { useToafRackLED } from '@/cooking/oven/useToafRackLED';
import { useWentBack } from '@/navigation/useWentBack';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import {
  selectConnectedDevice,
  selectCurrentStepNumber,
  selectCurrentViewIndex,
  selectError,
  selectIsDeviceConnected,
  selectIsDeviceCooking,
  selectIsTV12OnlyRecipe,
  selectViewedStepHasProbeInstruction,
  selectViewedStepRackPositionForLED,
} from '@/state/guidedCookingV2/selectors';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { drawerOptions } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { ActionButton } from './ActionButton';
import { Content } from './Content';
import { GCNavBar } from './GCNavBar';
import { ProbeChoiceCard } from './ProbeChoiceCard';
import { SpokenProgress } from './SpokenProgress';
import { Toolbar } from './Toolbar';
import { useLinkDevice } from './useLinkDevice';

interface Route {
  params: {
    /** The recipe document (a recipe in JSON) as it was received. */
    recipe: object;
    deviceId?: string;
  };
}

/**
 * Starts the recipe when its screen opens, and ends it when the user goes back. During a cook the user has to confirm
 * this. Returns whether the recipe has started.
 */
function useScreenSession(params: Route['params']): boolean {
  const [{ recipe, deviceId }] = useState(params);
  const { session, startSession, endSession } = useSession();
  const endRecipe = useEndRecipe();
  const wentBack = useWentBack(() => {
    // Ask for confirmation first if an appliance is heating. Once the user has confirmed, the recipe is closed, so
    // going back doesn't ask again.
    const isCooking = !!heatingApplianceKindSelector(getStore().getState());
    if (isCooking) endRecipe();
    return isCooking;
  });
  const start = useEffectEvent(() => startSession(recipe, deviceId));
  const end = useEffectEvent(() => {
    // Only going back ends the recipe. If the user has opened another page from a notification, the recipe continues.
    if (wentBack.current) endSession();
  });
  useEffect(() => {
    start();
    return end;
  }, []);
  return session?.recipe === recipe;
}

/** Guides the user through a recipe document and lets appliances cook it. */
export function GuidedCookingV2Screen({ route: { params } }: { route: Route }) {
  const isSessionOpen = useScreenSession(params);
  return <View style={useStyles().screen}>{isSessionOpen && <Player />}</View>;
}

async function renderIngredients() {
  const { IngredientDrawer } = await import('./IngredientDrawer');
  return <IngredientDrawer />;
}

function Player() {
  const styles = useStyles();
  const closeDialogWithView = useCloseDialogWithView();
  const [footerHeight, setFooterHeight] = useState(0);
  const deviceId = useAppSelector(selectConnectedDevice)?.deviceId ?? '';
  useErrorToast({ error: useAppSelector(selectError), deviceId });
  const rack = useAppSelector(selectViewedStepRackPositionForLED);
  useToafRackLED(deviceId, rack ? [rack.toLowerCase()] : []);

  const isProbeOnly = useAppSelector(selectIsTV12OnlyRecipe);
  const hasProbeInstruction = useAppSelector(selectViewedStepHasProbeInstruction);
  const isPast = useAppSelector(
    (state) => selectCurrentViewIndex(state) < selectCurrentStepNumber(state) - 1,
  );
  const isCooking = useAppSelector((state) => selectIsDeviceCooking(state) && !isOvenDoneSelector(state));
  const isViewingPastStepOrCooking = isPast || isCooking;
  const probe = useGCProbe({
    deviceId,
    hasProbeInstruction: hasProbeInstruction && !isProbeOnly,
    isDeviceConnected: useAppSelector(selectIsDeviceConnected),
    isViewingPastStepOrCooking,
  });
  const { linkDevice, drawer } = useLinkDevice();

  return (
    <>
      <GCNavBar />
      <Content footerHeight={footerHeight} />
      <SpokenProgress />
      <Toolbar
        onLinkDevice={linkDevice}
        onIngredientsPress={() => closeDialogWithView(dialogs.show(renderIngredients, drawerOptions))}
        hasProbeInstruction={hasProbeInstruction}
        isViewingPastStepOrCooking={isViewingPastStepOrCooking}
        // If the recipe only needs a probe, let the user choose the hub and its probe together: there is no oven that
        // could search for probes.
        onProbePress={isProbeOnly ? linkDevice : probe.openScanProbesDrawer}
      />
      <View style={styles.footer} onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}>
        <ProbeChoiceCard
          isOpen={probe.isProbeCardOpen && !isProbeOnly}
          probes={probe.validScannedProbes}
          onSelect={probe.selectProbe}
          onChoose={probe.openScanProbesDrawer}
          onClose={probe.closeProbeCard}
        />
        <ActionButton
          onLinkDevice={linkDevice}
          onChooseProbe={probe.openScanProbesDrawer}
          isWaitingForProbeScan={probe.isWaitingForProbeScan}
        />
      </View>
      {drawer}
    </>
  );
}

const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  footer: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    gap: spacing.s,
    paddingTop: spacing.s,
    paddingHorizontal: spacing.sm,
    // Lets touches beside the buttons reach the page, so that the user can swipe there.
    pointerEvents: 'box-none',
    paddingBottom: safeAreaInsets.bottom + spacing.sm,
  },
}));
