/*
 * Lists a hub's probes and lets people with the right role add another one. A press on a probe
 * opens its actions in a drawer, while the last row leaves for the setup of accessories. The role
 * is read from the store, so the row for adding appears or disappears when the role changes while
 * the page is open.
 */
import { CookControlMoreListEnum } from '@/devices/sharing/cookControlMoreList';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { useTranslation } from '@/i18n/useTranslation';
import { onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { deviceRoleSelector, modelNumberSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { SettingsProps } from '../settings/SettingsPage';
import { ProbeRow } from './ProbeRow';
import { useProbeAddresses } from './useProbeAddresses';

export function ProbeManagement({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'probeManagement' });
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // Only decides about the row for adding. The probes are listed for any role.
  const { canWrite } = useRolePermission({ role });
  useCloseScreenWithAppliance(deviceId);

  // Starts the accessory setup for this hub. The hub's id is passed twice: as the target of the
  // setup, and as the content id in the analytics.
  function addProbe() {
    const analytics = { screen_content_id: deviceId, model_number: modelNumber };
    onboardingNavigateTo({
      route: SCREENS.ACCESSORY_SETUP,
      params: { deviceId, popToTop: true, analytics },
    });
  }

  // `useProbeAddresses` is a hook that is called within this markup. Don't put an early return
  // above it or make the list conditional, since hooks must run in the same order on each render.
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
    >
      {useProbeAddresses(deviceId).map((probeAddress) => (
        <ProbeRow
          key={probeAddress}
          address={probeAddress}
          hasArrow={true}
          onPress={() => modalPortal.show('ProbeActionsDrawer', { deviceId, probeAddress })}
        />
      ))}
      {canWrite(CookControlMoreListEnum.AddProbes) && (
        <DeprecatedListItem
          role="button"
          description={t('addProbe')}
          hasPadding={true}
          actionElement={<DeprecatedIcon name="addCircle" size={24} color="text" />}
          onPress={addProbe}
        />
      )}
    </ViewWrapper>
  );
}
