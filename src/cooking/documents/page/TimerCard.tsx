import type { ReactNode } from 'react';
import { Ring } from '@/cooking/guided/shared/Ring';
import { CARD_SIZE, IconCardButton, ToolbarCard } from '@/cooking/guided/toolbar/ToolbarCard';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  /** Whether the timer's controls are open. They then replace this card. */
  isTimerExpanded: boolean;
  isProbeCooking: boolean;
  /** Remaining time of the appliance's cook, in seconds. */
  deviceRemainingTime: number;
  /** Estimated time of a cook with a probe, which ends when the food is done. */
  estimatedTimeText: string;
  showDeviceCookingTime: boolean;
  deviceFormattedTime: string;
  /** Whether one of the recipe's timers is running or paused. */
  hasTimer: boolean;
  isIdle: boolean;
  isRunning: boolean;
  isPaused: boolean;
  isFinished: boolean;
  formattedTime: string;
  timerColor: ColorName;
  /** Filled part of the ring, from 0 to 1. */
  timerProgress: number;
  onPress: () => void;
}

const ICON_SIZE = 16;
const RING_THICKNESS = 1.5;

/** Shows the remaining time of the appliance's cook. If there is none, shows the timer of a step. */
export function TimerCard(props: Props) {
  const getAccessibleName = useAccessibilityNames();
  const { isIdle, isRunning, isPaused, isFinished, timerColor, timerProgress, onPress } = props;
  if (props.isTimerExpanded) return null;
  if (props.isProbeCooking && props.deviceRemainingTime > 0) {
    return (
      <Fade key="estimate">
        <TimeCard text={props.estimatedTimeText} color="textAccent" share={1} />
      </Fade>
    );
  }
  if (props.showDeviceCookingTime) {
    return (
      <Fade key="appliance">
        <TimeCard
          text={props.deviceFormattedTime}
          color={timerColor}
          share={timerProgress}
          onPress={onPress}
        />
      </Fade>
    );
  }
  if (!props.hasTimer)
    return <IconCardButton label={getAccessibleName('timer')} icon="timer" color="borderPrimary" />;
  const share = isIdle || isPaused ? 1 : timerProgress;
  if (isRunning || isPaused) {
    return <TimeCard text={props.formattedTime} color={timerColor} share={share} onPress={onPress} />;
  }
  return (
    <RingCard label={getAccessibleName('timer')} color={timerColor} share={share} onPress={onPress}>
      <Icon name={isIdle ? 'play' : isFinished ? 'refresh' : 'timer'} size={ICON_SIZE} color={timerColor} />
    </RingCard>
  );
}

interface RingProps {
  color: ColorName;
  share: number;
  onPress?: () => void;
}

function TimeCard({ text, ...ring }: RingProps & { text: string }) {
  const getAccessibleName = useAccessibilityNames();
  return (
    <RingCard label={`${text} ${getAccessibleName('timer')}`} {...ring}>
      <Typography variant="caption2" color={ring.color} textAlign="center" maxFontSizeMultiplier={1}>
        {text}
      </Typography>
    </RingCard>
  );
}

const RingCard = ({
  label,
  color,
  share,
  onPress,
  children,
}: RingProps & { label: string; children: ReactNode }) => (
  <ToolbarCard label={label} onPress={onPress}>
    <Ring size={CARD_SIZE} thickness={RING_THICKNESS} share={share} color={color} />
    {children}
  </ToolbarCard>
);
