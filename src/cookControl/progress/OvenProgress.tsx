/*
 * Shows the progress of a cook in an oven. The hook combines the cook with live state, namely the
 * connection, the probe's temperature and the unit setting, and turns them into texts, colours and
 * icons. The card then lays these out in the shared frame and decides what goes on its right side:
 * the estimate and temperatures if there are any, otherwise the timer.
 */
import { memo } from 'react';
import { formatProbeTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { Tag } from '@/ui/design/controls/Tag';
import { Typography } from '@/ui/design/theme/Typography';
import { CommonProgressCard, type ProgressCardProps } from './CommonProgressCard';
import { getOvenCookTexts } from './ovenTexts';
import { variantProgressIconColorMap } from './progressColors';
import { CookStatusRow, IconBox } from './progressParts';

/**
 * Collects what the card shows. The timestamp comes from the card's clock. Without a running clock
 * the current time is used, so the texts are still right at the moment of rendering.
 */
export function useOvenProgress({ process, timestamp }: Pick<ProgressCardProps, 'process' | 'timestamp'>) {
  const { t } = useTranslation('common', { keyPrefix: 'ovenProgress' });
  const { deviceId, cookingSessions } = process;
  // The first session stands for the whole cook. If there is none, the settings below are empty,
  // and the probe's address and target are undefined.
  const cook = cookingSessions?.[0];
  const { probe_address: probeAddress, target_temp: secondTemp } = cook?.settings?.probe ?? {};
  const isConnected = useAppSelector((state) => isCookConnectedSelector(state, { deviceId }));
  const firstTemp = useAppSelector((state) => probeInternalTempSelector(state, { probeAddress }));
  const { probeIcon } = useProbeAssets(probeAddress);
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // The flag is taken out of the texts, because it just decides below whether temperatures are
  // formatted.
  const { isProbeCook, ...texts } = getOvenCookTexts(
    { process, isConnected, now: timestamp ?? Date.now() },
    t,
  );
  // While the oven isn't connected, the last reading is withheld, because it may be out of date.
  // The target stays, so the text becomes like --/135°F.
  return {
    ...texts,
    temperatureCopies: isProbeCook
      ? formatProbeTemperature({ firstTemp: isConnected ? firstTemp : undefined, secondTemp, tempUnit })
      : undefined,
    probeIcon: cook?.temp_based ? probeIcon : undefined,
  };
}

export const OvenProgress = memo(function OvenProgress(props: ProgressCardProps) {
  const { process, timestamp, handleSelectCard } = props;
  const oven = useOvenProgress({ process, timestamp });
  const { icon, probeIcon, estimatedTime, temperatureCopies, timer } = oven;
  const { color } = variantProgressIconColorMap[oven.iconVariant];
  // A probe icon takes precedence over the oven's own icon. With neither, the box keeps its
  // coloured border and stays empty.
  const boxIcon = probeIcon ? <Icon {...probeIcon} /> : icon && <Icon name={icon} size={20} color={color} />;
  // Drops the missing texts, so that an empty list lets the timer show. The texts also serve as
  // keys below, so they have to differ from each other.
  const lines = [estimatedTime, temperatureCopies].filter(Boolean);
  return (
    <CommonProgressCard
      process={process}
      handleSelectCard={handleSelectCard}
      bottomComponent={
        <CookStatusRow
          icon={<IconBox borderColor={color}>{boxIcon}</IconBox>}
          title={oven.status}
          titleColor={oven.statusColor}
          subtitle={oven.subStatus}
        >
          {lines.length > 0
            ? lines.map((line) => (
                <Typography key={line} variant="footnote" color="textPrimary" textAlign="right">
                  {line}
                </Typography>
              ))
            : timer && (
                <Tag
                  title={timer}
                  contentColor="textDestructionPrimary"
                  hasBorder={true}
                  borderColor="textDestructionPrimary"
                />
              )}
        </CookStatusRow>
      }
    />
  );
});
