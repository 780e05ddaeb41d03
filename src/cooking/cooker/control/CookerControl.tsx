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
import { useLeavingWithAppliance } from '@/state/hooks/useLeaving';
import { useRatingHeld } from '@/state/hooks/useRatingHeld';
import { sessionIdSelector } from '@/state/process/selectors';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { useStable } from '@/ui/shared/useStable';
import { SharedUsersCooking } from './SharedUsersCooking';
import { SmartCooker } from './SmartCooker';

interface Params {
  deviceId: string;
  /** What the screen's view event tells besides. */
  analytics?: Record<string, unknown>;
}

interface Props {
  route: { params: Params };
}

/** Where a cooker is watched and controlled. */
export function CookerControl({ route: { params } }: Props) {
  // A link or a notification may bring another appliance to the open screen.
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
  const hasTimeDrift = !!useAppSelector(hasTimeDriftSelector);
  useUpkeep(deviceId);
  useScreenView(deviceId, analytics);
  const { drawer, handleOpenSetCook, closeDrawer } = useSetCookDrawer();
  const planCook = useStable(() => handleOpenSetCook());
  const openInstructions = useStable(() => {
    modalPortal.show('CookInstructionsDrawer', { deviceId });
    logClick(SCREENS.COOKER_CONTROL, {
      feature_code: 'cook_control',
      component_name: ComponentNames.open_cook_instructions,
      component_content: 'Cook Instructions',
      model_number: modelNumberSelector(getStore().getState(), { deviceId }),
    });
  });
  const join = useJoin(deviceId, sessionId);
  const isPainted = useIsPainted();
  const footer = useFooter({ deviceId, isCooker, hasTimeDrift, join: join.button, planCook });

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

/** Keeps what is known of the appliance new while it is looked at. */
function useUpkeep(deviceId: string) {
  const { checkForUpdate, getOtaStatus, setDeviceState } = useSliceActions('Device');
  const { stopScan } = useSliceActions('Bluetooth');
  const hasNewUpdate = !!useAppSelector((state) => hasNewUpdateSelector(state, { deviceId }));
  // An appliance may hear of an update first. Which one it is, and what is new in it, only the check tells.
  const isDescribed = useAppSelector((state) => !!deviceManifestSelector(state, { deviceId })?.version);
  useEffect(() => {
    if (hasNewUpdate && isDescribed) return;
    // What can be pressed comes first.
    return whenIdle(() => checkForUpdate({ deviceId }));
  }, [hasNewUpdate, isDescribed, deviceId, checkForUpdate]);
  useEffect(
    () => whenIdle(() => setDeviceState({ cookControlDeviceId: deviceId })),
    [deviceId, setDeviceState],
  );

  useLeavingWithAppliance(deviceId);
  useFocusEffect(
    useCallback(
      () =>
        whenIdle(() => {
          const state = getStore().getState();
          // The scan is for probes, and takes the radio from the cooker.
          const isCooker = deviceCategoryIdSelector(state, { deviceId }) === SMART_COOKER_CATEGORY;
          if (isCooker && btStateSelector(state).isScanProbe) stopScan();
          getOtaStatus(deviceId);
        }),
      [deviceId, getOtaStatus, stopScan],
    ),
  );
}

function useScreenView(deviceId: string, analytics: Params['analytics']) {
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  useEffect(() => {
    setScreen({ screen_name: SCREENS.COOKER_CONTROL, ...analytics, extra_attributes: { role } });
  }, [analytics, role]);
}

/** The drawer in which a cook is planned. Nobody is asked for a review meanwhile. */
function useSetCookDrawer() {
  const [drawer, setDrawer] = useState<{
    isOpen: boolean;
    drawerType: DrawerTypeEnum;
    probeAddress?: string;
  }>({ isOpen: false, drawerType: DrawerTypeEnum.SetCook });

  useRatingHeld(drawer.isOpen);

  return {
    drawer,
    handleOpenSetCook: useStable(
      (probeAddress?: string, drawerType: DrawerTypeEnum = DrawerTypeEnum.SetCook) =>
        setDrawer((last) => ({
          isOpen: true,
          drawerType,
          probeAddress: probeAddress ?? last.probeAddress,
        })),
    ),
    closeDrawer: useStable(() => setDrawer((last) => ({ ...last, isOpen: false }))),
  };
}

/** Taking part in somebody else's cook. */
function useJoin(deviceId: string, sessionId: string | undefined) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const props = { deviceId };
  const isRunning = useAppSelector((state) => isDeviceRunningSelector(state, props));
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, props));
  const role = useAppSelector((state) => deviceRoleSelector(state, props));
  const { canWrite } = useRolePermission({ role });
  const { isJoinedCook, handleJoinCook, cookJoinResult } = useDeviceSharing({ deviceId, sessionId });
  const { loading, error, reset } = cookJoinResult;

  // What went wrong with the last cook says nothing of the next one.
  const forget = useStable(() => error && reset());
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(forget, [sessionId]);

  const isOffered =
    isRunning &&
    canWrite(CookControlEnum.JoinCook) &&
    !!sessionId &&
    !isJoinedCook({ sessionId }) &&
    !isLinked;
  const button: DeprecatedButtonProps = {
    children: t('joinCook'),
    variant: 'outlined',
    loading,
    disabled: loading,
    onPress: handleJoinCook,
  };
  return { button: isOffered ? button : undefined, error: getServiceErrorText(error) };
}

interface FooterFacts {
  deviceId: string;
  isCooker: boolean;
  hasTimeDrift: boolean;
  join: DeprecatedButtonProps | undefined;
  planCook: () => void;
}

/** The one thing that the screen offers at its foot. */
function useFooter({
  deviceId,
  isCooker,
  hasTimeDrift,
  join,
  planCook,
}: FooterFacts): DeprecatedButtonProps[] {
  const { t } = useTranslation('components', { keyPrefix: 'applianceControl' });
  const { pushRecipe } = useSliceActions('GuidedCooking');
  const { isConnected } = useDevice({ deviceId });
  const isLinked = useAppSelector((state) => !!gcLinkSelector(state, { deviceId }));
  const recipeId = String(useAppSelector((state) => deviceRecipeIdSelector(state, { deviceId })) ?? '');
  const isGuidedHere = useAppSelector((state) => !!currentDeviceIdSelector(state, { recipeId }));
  if (hasTimeDrift) return [];
  if (isLinked && isGuidedHere) {
    return [{ children: t('goToRecipe'), onPress: () => pushRecipe({ recipeId, showSnackBar: false }) }];
  }
  if (!isCooker) return [];
  if (!isConnected) return [{ children: t('planACook'), color: 'info', onPress: planCook }];
  return join ? [join] : [];
}

const useStyles = makeStyles(({ spacing }) => ({
  button: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
