import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  firstRecipeDeviceTypeSelector,
  foregroundRecipeIdSelector,
  sessionIdSelector,
} from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';

/** Asks which appliance, or which probe, the recipe shall cook with. */
export function ConnectivityModal() {
  const { connectivityModalIsOpen, closeModal } = useGuidedCookingPage();
  const { registerDevice } = useSliceActions('GuidedCooking');
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const deviceType = useAppSelector((state) => firstRecipeDeviceTypeSelector(state, { recipeId })) ?? '';
  const askingCookId = useAppSelector((state) => sessionIdSelector(state, { recipeId }));
  return (
    <ConnectivityDrawer
      askingCookId={askingCookId}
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
