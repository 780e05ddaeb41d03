/*
 * Shows one appliance by its id. The inner component reads the appliance from the store, and its
 * hooks supply the drawer, the join button and the footer. Cookers get extra parts, chosen by
 * category. A request to plan a cook takes one path wherever it is pressed: it sets the drawer's
 * state, which is passed to the drawer once that is mounted. Joining feeds two places, since its
 * button goes to the footer and its error to the wrapper.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { whenIdle } from '@/base/whenIdle';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { SetCookDrawer } from '@/cooking/cooker/setCook/SetCookDrawer';
import { Status } from '@/cooking/cooker/status/Status';
import { CookControlMore } from '@/cooking/more/CookControlMore';
import { CookControlEnum } from '@/devices/sharing/permissions';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, setScreen } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { btStateSelector } from '@/state/bluetooth/selectors';
import {
  deviceCategoryIdSelector,
  deviceManifestSelector,
  deviceNameSelector,
  deviceRecipeIdSelector,
  deviceRoleSelector,
  gcLinkSelector,
  hasNewUpdateSelector,
  isDeviceRunningSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { usePauseAppRating } from '@/state/hooks/usePauseAppRating';
import { sessionIdSelector } from '@/state/process/selectors';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { SharedUsersCooking } from './SharedUsersCooking';
import { SmartCooker } from './SmartCooker';

/**
 * The id selects the appliance in the store and also serves as the React key of the inner
 * component, so a different id discards the drawer state and mounts everything anew.
 */
interface Params {
  deviceId: string;
  /** Additional attributes of the screen's view event. */
  analytics?: Record<string, unknown>;
}

interface Props {
  route: { params: Params };
}

export function CookerControl({ route: { params } }: Props) {
  // The key resets the state when a link or a notification opens another appliance on this screen.
  return <ControlOfDevice key={params.deviceId} {...params} />;
}

function ControlOfDevice({ deviceId, analytics }: Params) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const styles = useStyles();
  const props = { deviceId };
  const name = useAppSelector((state) => deviceNameSelector(state, props));
  const sessionId = useAppSelector((state) => sessionIdSelector(state, props));
  const isCooker =
    useAppSelector((state) => deviceCategoryIdSelector(state, props)) === SMART_COOKER_CATEGORY;
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const { isConnected } = useDevice(props);
  // Time drift is read without a device id, because it belongs to the app and not to one
  // appliance.
  const hasTimeDrift = !!useAppSelector(hasTimeDriftSelector);
  useApplianceRefresh(deviceId);
  useScreenView(deviceId, analytics);
  const { drawer, handleOpenSetCook, closeDrawer } = useSetCookDrawer();
  // Drops the arguments of the caller. Passed directly to onPress, handleOpenSetCook could take a
  // press event for its first parameter, the probe address.
  const planCook = useStableCallback(() => handleOpenSetCook());
  const openInstructions = useStableCallback(() => {
    modalPortal.show('CookInstructionsDrawer', { deviceId });
    // The model number is read from the store at the moment of the press, so the screen needs no
    // subscription to it.
    logClick(SCREENS.COOKER_CONTROL, {
      feature_code: 'cook_control',
      component_name: ComponentNames.open_cook_instructions,
      component_content: 'Cook Instructions',
      model_number: modelNumberSelector(getStore().getState(), { deviceId }),
    });
  });
  const join = useJoin(deviceId, sessionId);
  // Delays mounting the drawer until the screen has painted. A press before that is not lost: the
  // drawer's state is kept here, so the drawer mounts with isOpen already true.
  const isPainted = useIsPainted();
  const footer = useFooter({ deviceId, isCooker, hasTimeDrift, join: join.button, planCook });

  // During a time drift useFooter returns no buttons, so a cooker gets its button for planning a
  // cook in the body instead. The live controls need a cooker that is both connected and running.
  return (
    <ViewWrapper
      navBar={<NavBar title={name} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      footer={footer}
      error={join.error}
      errorPosition="bottom"
    >
      {!!sessionId && <SharedUsersCooking sessionId={sessionId} />}
      <Status deviceId={deviceId} handleOpenSetCook={planCook} />
      {isCooker && hasTimeDrift && (
        <View style={styles.button}>
          <DeprecatedButton color="info" onPress={planCook}>
            {t('planACook')}
          </DeprecatedButton>
        </View>
      )}
      {isCooker && isConnected && isRunning && <SmartCooker deviceId={deviceId} />}
      <CookControlMore
        deviceId={deviceId}
        handleOpenCookInstructions={openInstructions}
        disabled={hasTimeDrift}
      />
      {isCooker && isPainted && (
        <SetCookDrawer
          {...drawer}
          deviceId={deviceId}
          onClosed={closeDrawer}
          handleOpenSetCook={handleOpenSetCook}
        />
      )}
    </ViewWrapper>
  );
}

/**
 * Checks for firmware updates while the appliance's screen is open, and closes the screen if the appliance is removed.
 */
function useApplianceRefresh(deviceId: string) {
  const { checkForUpdate, getOtaStatus, setDeviceState } = useSliceActions('Device');
  const { stopScan } = useSliceActions('Bluetooth');
  const hasNewUpdate = !!useAppSelector((state) => hasNewUpdateSelector(state, { deviceId }));
  // Whether the app has the details of the firmware update. An appliance may report an update before the app has
  // fetched them.
  const isDescribed = useAppSelector((state) => !!deviceManifestSelector(state, { deviceId })?.version);
  // The effect returns the result of whenIdle, which React uses as the cleanup when a dependency
  // changes or the screen unmounts.
  useEffect(() => {
    // The check is skipped only when the update is both reported and described. With the update
    // flag set and version 1.4.0 known, nothing is requested. If the manifest then loses its
    // version, isDescribed turns false, the effect runs again and requests the details.
    if (hasNewUpdate && isDescribed) return;
    // Wait until the app is idle, so that the controls render first.
    return whenIdle(() => checkForUpdate({ deviceId }));
  }, [hasNewUpdate, isDescribed, deviceId, checkForUpdate]);
  useEffect(
    () => whenIdle(() => setDeviceState({ cookControlDeviceId: deviceId })),
    [deviceId, setDeviceState],
  );

  useCloseScreenWithAppliance(deviceId);
  // Runs on each focus, not just on mount, so returning to the screen repeats it. useCallback
  // keeps the function stable; a new function on each render would make the effect run again after
  // each render while focused.
  useFocusEffect(
    useCallback(
      () =>
        whenIdle(() => {
          // Reads the store when the idle callback runs, since the scan may have started or
          // stopped after the render.
          const state = getStore().getState();
          // Stop the Bluetooth scan for probes, because it blocks the radio that the cooker needs.
          const isCooker = deviceCategoryIdSelector(state, { deviceId }) === SMART_COOKER_CATEGORY;
          // A Bluetooth scan for something other than probes is left running, and so is a probe
          // scan when the appliance is not a cooker.
          if (isCooker && btStateSelector(state).isScanProbe) stopScan();
          getOtaStatus(deviceId);
        }),
      [deviceId, getOtaStatus, stopScan],
    ),
  );
}

function useScreenView(deviceId: string, analytics: Params['analytics']) {
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  // Logs the view again when the role changes, for example when it arrives after the first render,
  // or when analytics is a new object. Because extra_attributes follows the spread, it replaces a
  // key of the same name in analytics.
  useEffect(() => {
    setScreen({ screen_name: SCREENS.COOKER_CONTROL, ...analytics, extra_attributes: { role } });
  }, [analytics, role]);
}

/**
 * Returns the state of the drawer for setting up a cook. While the drawer is open, the app doesn't ask the user for a
 * rating.
 */
function useSetCookDrawer() {
  const [drawer, setDrawer] = useState<{
    isOpen: boolean;
    drawerType: DrawerTypeEnum;
    probeAddress?: string;
  }>({ isOpen: false, drawerType: DrawerTypeEnum.SetCook });

  usePauseAppRating(drawer.isOpen);

  // Opening without an address keeps the last one, while the drawer type falls back to SetCook
  // unless it is given. After opening for probe A and closing, a plain open shows SetCook, still
  // with probe A. Closing changes nothing but isOpen. The updater form builds on the latest state,
  // so calls in quick succession don't overwrite each other.
  return {
    drawer,
    handleOpenSetCook: useStableCallback(
      (probeAddress?: string, drawerType: DrawerTypeEnum = DrawerTypeEnum.SetCook) =>
        setDrawer((last) => ({
          isOpen: true,
          drawerType,
          probeAddress: probeAddress ?? last.probeAddress,
        })),
    ),
    closeDrawer: useStableCallback(() => setDrawer((last) => ({ ...last, isOpen: false }))),
  };
}

/** Returns the button for joining another user's cook, and the error if joining fails. */
function useJoin(deviceId: string, sessionId: string | undefined) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const props = { deviceId };
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, props));
  const role = useAppSelector((state) => deviceRoleSelector(state, props));
  const { canWrite } = useRolePermission({ role });
  const { isJoinedCook, handleJoinCook, cookJoinResult } = useDeviceSharing({ deviceId, sessionId });
  // The error outlives the failed request until reset is called, so the effect below has to clear
  // it. That effect also runs on mount, where it does nothing unless there is an error.
  const { loading, error, reset } = cookJoinResult;

  // Clears the error of joining when the cooker's cook changes.
  const forget = useStableCallback(() => error && reset());
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the session changes
  useEffect(forget, [sessionId]);

  // Each condition can withdraw the offer: the cook must be running and have a session id, the
  // role must allow joining, the user must not have joined already, and the cooker must not be
  // linked to a recipe.
  const isOffered =
    isRunning &&
    canWrite(CookControlEnum.JoinCook) &&
    !!sessionId &&
    !isJoinedCook({ sessionId }) &&
    !isLinked;
  // Disabled while the request is loading, so a second press can't send another one.
  const button: DeprecatedButtonProps = {
    children: t('joinCook'),
    variant: 'outlined',
    loading,
    disabled: loading,
    onPress: handleJoinCook,
  };
  // The error is returned even when the button is not offered, so the message doesn't depend on
  // the button staying visible.
  return { button: isOffered ? button : undefined, error: getServiceErrorText(error) };
}

/**
 * An undefined join means that joining is not offered. The connection and the recipe link are not
 * passed in, because useFooter reads them itself.
 */
interface FooterOptions {
  deviceId: string;
  isCooker: boolean;
  hasTimeDrift: boolean;
  join: DeprecatedButtonProps | undefined;
  planCook: () => void;
}

/** Returns the screen's footer button: "Go to recipe", "Plan a cook" or "Join cook". Empty if none applies. */
function useFooter({
  deviceId,
  isCooker,
  hasTimeDrift,
  join,
  planCook,
}: FooterOptions): DeprecatedButtonProps[] {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const { pushRecipe } = useSliceActions('GuidedCooking');
  const { isConnected } = useDevice({ deviceId });
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, { deviceId }));
  // Without the fallback, String would turn a missing id into the text "undefined", which would
  // then be looked up as a recipe.
  const recipeId = String(useAppSelector((state) => deviceRecipeIdSelector(state, { deviceId })) ?? '');
  const isGuidedHere = useAppSelector((state) => !!currentDeviceIdSelector(state, { recipeId }));
  // The order of these checks sets the priority: time drift hides the footer altogether, and a
  // recipe guided from this app comes before planning or joining.
  if (hasTimeDrift) return [];
  // Both conditions are needed. A cooker linked to a recipe that has no current device in this app
  // falls through, and useJoin offers no joining for it either.
  if (isLinked && isGuidedHere) {
    return [{ children: t('goToRecipe'), onPress: () => pushRecipe({ recipeId, showSnackBar: false }) }];
  }
  // Other appliances can get the recipe button above, but not planning or joining.
  if (!isCooker) return [];
  // Planning appears here for a disconnected cooker. A connected one gets the join button or an
  // empty footer.
  if (!isConnected) return [{ children: t('planACook'), color: 'info', onPress: planCook }];
  return join ? [join] : [];
}

const useStyles = makeStyles(({ spacing }) => ({
  button: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
