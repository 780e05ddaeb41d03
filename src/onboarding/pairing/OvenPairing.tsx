import { useTranslation } from '@/i18n/useTranslation';
import { OvenStepPage } from '../steps/OvenStepPage';
import type { Pairing } from './usePairing';

/** Shown until the oven is paired, and for a moment after that. */
export function OvenPairing({ deviceName, isPaired }: Pick<Pairing, 'deviceName' | 'isPaired'>) {
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothPairing' });
  return (
    <OvenStepPage
      step={1}
      header={t('title', { context: 'SO' })}
      subheader={t('subTitle', { context: 'SO', deviceName })}
      animation={isPaired ? 'pairingSuccess' : 'pairingLoop'}
      isLooping={!isPaired}
    />
  );
}
