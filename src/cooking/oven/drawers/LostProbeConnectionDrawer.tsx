import { memo, useEffect, useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useToafProbes } from '@/state/device/probeHooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useAutoPress } from '@/ui/shared/progress/useAutoPress';

/** How long the drawer shows that the probe was found before the cook starts by itself, in ms. */
const FAREWELL_MS = 3000;

/**
 * Shown if the oven couldn't start a cook because the probe is disconnected. The oven keeps searching, and the cook
 * starts when the probe is found.
 */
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

  // Whether the user or the timer has already decided. A press just as the time runs out must not start a second cook.
  const hasDecided = useRef(false);
  const decideOnce = (next: () => void) => () => {
    if (hasDecided.current) return;
    hasDecided.current = true;
    hide();
    next();
  };

  const isFound = scannedProbes.some(({ address }) => address === probe.address);
  const resume = decideOnce(onContinueWithProbe);
  const loadingPercentage = useAutoPress({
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
        { children: t('lostButton1'), variant: 'secondary', onPress: decideOnce(onSelectDifferentProbe) },
        { children: t('lostButton2'), variant: 'transparent', onPress: decideOnce(onContinueWithoutProbe) },
      ]}
    />
  );
});
