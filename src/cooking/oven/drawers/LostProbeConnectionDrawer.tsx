import { memo, useEffect, useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useToafProbes } from '@/state/device/probeHooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useFillingButton } from '@/ui/shared/progress/useFillingButton';

/** How long the good news stays before the cook goes on by itself. */
const FAREWELL_MS = 3000;

/** The oven couldn't start a cook because it doesn't hear the probe. It goes on listening, and the cook follows. */
export const LostProbeConnectionDrawer = memo(function LostProbeConnectionDrawer({
  deviceId,
  probe,
  onContinueWithoutProbe,
  onSelectDifferentProbe,
  onContinueWithProbe,
}: DialogProps['LostProbeConnectionDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'lostProbeConnectionDrawer' });
  const common = useTranslation('common', { keyPrefix: 'deviceShortName' });
  const { scannedProbes, startScanning } = useToafProbes({ deviceId });
  const hide = useDialogHide();
  useEffect(() => {
    startScanning();
  }, [startScanning]);

  // A press in the very moment in which the time runs out must not start the cook twice.
  const hasLeft = useRef(false);
  const leave = (next: () => void) => () => {
    if (hasLeft.current) return;
    hasLeft.current = true;
    hide();
    next();
  };

  const isFound = scannedProbes.some(({ address }) => address === probe.address);
  const resume = leave(onContinueWithProbe);
  const loadingPercentage = useFillingButton({
    durationMs: FAREWELL_MS,
    isRunning: isFound,
    onFull: resume,
  });

  if (isFound) {
    return (
      <InfoDrawer
        enablePanDownToClose={false}
        heroIcon="checkOnCircle"
        heroIconColor="primary"
        title={t('connectedTitle')}
        bodyText={t('connectedDescription')}
        buttons={[{ children: t('connectedButton'), variant: 'primary', onPress: resume, loadingPercentage }]}
      />
    );
  }
  const probeName = probe.name || common.t('ST');
  return (
    <InfoDrawer
      enablePanDownToClose={false}
      heroType="illustration"
      heroIcon="probeError"
      title={t('lostTitle')}
      titleColor="warning"
      bodyText={t('lostDescription', { probeName })}
      subBodyText={t('searchingForProbe', { probeName })}
      subBodyTextColor="textSecondary"
      buttons={[
        { children: t('lostButton1'), variant: 'secondary', onPress: leave(onSelectDifferentProbe) },
        { children: t('lostButton2'), variant: 'transparent', onPress: leave(onContinueWithoutProbe) },
      ]}
    />
  );
});
