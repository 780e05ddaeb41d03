/*
 * Links an appliance to the recipe's session in one of two ways. Recipes that only need a probe
 * use a drawer that the caller has to render, and others open a drawer through the modal portal.
 * Both end in `connectDevice`, but only the first can also select a probe.
 */
import { useState } from 'react';
import { SMART_THERMOMETER_MODEL_PREFIX } from '@/base/catalogue/appliances';
import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getDeviceCategory, getModelNumberFromCategory } from '@/state/guidedCookingV2/categories';
import {
  selectCurrentApplianceInstruction,
  selectIsTV12OnlyRecipe,
  selectSupportedCategories,
} from '@/state/guidedCookingV2/selectors';
import type { RootState } from '@/state/slices';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Category of the appliance for the current step, or else of the recipe's first appliance. */
const selectCategory = (state: RootState) =>
  getDeviceCategory(selectCurrentApplianceInstruction(state)?.device_category) ??
  selectSupportedCategories(state)[0];

/**
 * Returns `linkDevice`, which lets the user choose the appliance that cooks the recipe, and the drawer for this choice.
 * If the recipe only needs a probe, the user chooses a probe instead.
 */
export function useLinkDevice() {
  const { connectDevice, setSelectedProbe } = useSliceActions('GuidedCookingV2');
  const isProbeOnly = useAppSelector(selectIsTV12OnlyRecipe);
  const category = useAppSelector(selectCategory);
  const closeDialogWithView = useCloseDialogWithView();
  const [isOpen, setOpen] = useState(false);
  const close = useStableCallback(() => setOpen(false));

  // Only the first chosen device counts. An empty choice, or one without an id, changes nothing
  // and leaves the drawer open.
  const linkHub = useStableCallback(([chosen]: SelectedDevice[]) => {
    if (!chosen?.deviceId) return;
    const { deviceId, subDeviceId } = chosen;
    connectDevice({ deviceId, modelNumber: SMART_THERMOMETER_MODEL_PREFIX });
    // The probe is the hub's sub-device, and its id serves as the address. A hub that is chosen
    // alone is linked without selecting a probe.
    if (subDeviceId) setSelectedProbe({ address: subDeviceId, name: '' });
    setOpen(false);
  });
  function linkDevice() {
    if (isProbeOnly) return setOpen(true);
    // A missing category becomes an empty string. If there is no model number for it, no drawer
    // opens.
    const modelNumber = getModelNumberFromCategory(category ?? '');
    if (!modelNumber) return;
    closeDialogWithView(
      modalPortal.show('SelectDeviceDrawer', {
        modelNumber,
        onDeviceSelected({ device_id: deviceId, device }) {
          if (deviceId) connectDevice({ deviceId, modelNumber: device?.model_number ?? '' });
        },
      }),
    );
  }
  // For other recipes this is `false`, which React renders as nothing, so callers can place it
  // without a check.
  const drawer = isProbeOnly && (
    <ConnectivityDrawer
      isOpen={isOpen}
      deviceType={SMART_THERMOMETER_MODEL_PREFIX}
      onClosed={close}
      onDeviceSelected={linkHub}
    />
  );
  return { linkDevice, drawer };
}
