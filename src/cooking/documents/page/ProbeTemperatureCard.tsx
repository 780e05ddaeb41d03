import { Ring } from '@/cooking/guided/shared/Ring';
import { CARD_SIZE, ToolbarCard } from '@/cooking/guided/toolbar/ToolbarCard';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets, useTemperatureConverter } from '@/state/device/probeHooks';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { isFoodTempCurrentSelector } from '../status/linkedAppliance';
import { Pulsing } from './Pulsing';

interface Props {
  isProbeCooking: boolean;
  /** Filled part of the ring, from 0 to 1. */
  progress?: number;
  /** Whether the step on screen needs a probe in the food. */
  hasProbeInstruction?: boolean;
  isDeviceLinked?: boolean;
  isProbeLinked?: boolean;
  probeAddress?: string;
  isViewingPastStepOrCooking?: boolean;
  onPress: () => void;
}

const ICON_SIZE = 20;
const RING_THICKNESS = 1.5;

export function ProbeTemperatureCard({ isProbeCooking, progress = 0, probeAddress = '', ...rest }: Props) {
  if (!isProbeCooking) return <ProbeButton probeAddress={probeAddress} {...rest} />;
  return (
    <Fade>
      <FoodTemperature probeAddress={probeAddress} progress={progress} />
    </Fade>
  );
}

function FoodTemperature({ probeAddress, progress }: { probeAddress: string; progress: number }) {
  const getAccessibleName = useAccessibilityNames();
  const { toDisplayValue } = useTemperatureConverter();
  const temperature = useAppSelector((state) =>
    isFoodTempCurrentSelector(state) ? probeInternalTempSelector(state, { probeAddress }) : undefined,
  );
  // Without a current reading, show a dash. 0° would look like frozen food.
  const text = `${temperature === undefined ? '–' : Math.round(toDisplayValue(temperature))}°`;
  return (
    <ToolbarCard
      label={`${text} ${getAccessibleName('thermometerStatus')}`}
      onPress={probeAddress ? () => modalPortal.show('ProbeInfoDrawer', { probeAddress }) : undefined}
    >
      <Ring size={CARD_SIZE} thickness={RING_THICKNESS} share={progress} color="textAccent" />
      <Typography variant="caption2" color="textAccent" maxFontSizeMultiplier={1.2}>
        {text}
      </Typography>
    </ToolbarCard>
  );
}

type ButtonProps = Omit<Props, 'isProbeCooking' | 'progress'> & { probeAddress: string };

function ProbeButton({ probeAddress, onPress, ...rest }: ButtonProps) {
  const { hasProbeInstruction = false, isDeviceLinked = false, isProbeLinked = false } = rest;
  const getAccessibleName = useAccessibilityNames();
  const { probeIcon } = useProbeAssets(probeAddress);
  const isActionable = hasProbeInstruction && isDeviceLinked && !rest.isViewingPastStepOrCooking;
  const defaultIcon = isActionable
    ? ({ name: 'thermometerWithBadge', color: 'textSecondary' } as const)
    : ({ name: 'thermometer', color: 'textDisabled' } as const);
  const { name: icon = defaultIcon.name, color = 'textAccent' } = isProbeLinked ? probeIcon : defaultIcon;
  return (
    <Pulsing isOn={isActionable && !isProbeLinked}>
      <ToolbarCard label={getAccessibleName('thermometerStatus')} disabled={!isActionable} onPress={onPress}>
        <Icon name={icon} size={ICON_SIZE} color={color} />
      </ToolbarCard>
    </Pulsing>
  );
}
