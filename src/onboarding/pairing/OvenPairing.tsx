/*
 * Shows the first oven setup step with an animation that follows isPaired: "pairingLoop" repeats
 * while the pairing runs, then "pairingSuccess" plays without looping.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import type { Pairing } from './usePairing';

/** Shown until the oven is paired, and for a moment after that. */
export function OvenPairing({ deviceName, isPaired }: Pick<Pairing, 'deviceName' | 'isPaired'>) {
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothPairing' });
  return (
    <OvenSetupStepPage
      step={1}
      header={t('title', { context: 'SO' })}
      subheader={t('subTitle', { context: 'SO', deviceName })}
      animation={isPaired ? 'pairingSuccess' : 'pairingLoop'}
      isLooping={!isPaired}
    />
  );
}
