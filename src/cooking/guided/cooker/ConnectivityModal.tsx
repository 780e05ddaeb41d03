import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  firstRecipeDeviceTypeSelector,
  foregroundRecipeIdSelector,
  sessionIdSelector,
} from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';

/** Lets the user choose the appliance or the probe for the recipe. */
export function ConnectivityModal() {
  const { connectivityModalIsOpen, closeModal } = useGuidedCookingPage();
  const { registerDevice } = useSliceActions('GuidedCooking');
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const deviceType = useAppSelector((state) => firstRecipeDeviceTypeSelector(state, { recipeId })) ?? '';
  const sessionId = useAppSelector((state) => sessionIdSelector(state, { recipeId }));
  return (
    <ConnectivityDrawer
      requestingCookId={sessionId}
      isOpen={connectivityModalIsOpen}
      deviceType={deviceType}
      onClosed={closeModal}
      onDeviceSelected={([chosen]) => {
        if (!chosen?.deviceId) return;
        const { deviceId, subDeviceId } = chosen;
        registerDevice({ recipeId, deviceId, subDeviceId, jumpStartMode: false, index: 0 });
      }}
    />
  );
}
