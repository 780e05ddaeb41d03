import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';

/** Asks whether to set up the appliance later. `deviceId` is undefined if the user hasn't chosen an appliance yet. */
export const SetupLaterDrawer = memo(function SetupLaterDrawer({ deviceId }: { deviceId?: string }) {
  const { t } = useTranslation('portal', { keyPrefix: 'setupLaterDrawer' });
  const { onboardingFailed } = useSliceActions('Bluetooth');

  function leave() {
    onboardingFailed({ deviceId });
    resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN }] });
  }

  return (
    <DrawerComponent
      title={t('title')}
      subtitle={t('subtitle')}
      buttons={[
        { children: t('button'), variant: 'secondary', closeOnPress: true, onPress: leave },
        { children: t('secondaryButton'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
});
