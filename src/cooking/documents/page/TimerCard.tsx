import type { ReactNode } from 'react';
import { Ring } from '@/cooking/guided/shared/Ring';
import { CARD_SIZE, IconCardButton, ToolbarCard } from '@/cooking/guided/toolbar/ToolbarCard';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  /** The timer's controls stand in the place of its card. */
  isTimerExpanded: boolean;
  isProbeCooking: boolean;
  /** Seconds. */
  deviceRemainingTime: number;
  /** For a cook by a probe, which ends when the food is done. */
  estimatedTimeText: string;
  showDeviceCookingTime: boolean;
  deviceFormattedTime: string;
  /** Of the recipe's steps, one has a timer that counts. */
  hasTimer: boolean;
  isIdle: boolean;
  isRunning: boolean;
  isPaused: boolean;
  isFinished: boolean;
  formattedTime: string;
  timerColor: ColorName;
  /** How much of the ring is filled, from 0 to 1. */
  timerProgress: number;
  onPress: () => void;
}

const ICON_SIZE = 16;
const RING_THICKNESS = 1.5;

/** The time that matters now: the appliance's, or that of a step's timer. */
export function TimerCard(props: Props) {
  const speak = useSpokenNames();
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
  if (!props.hasTimer) return <IconCardButton label={speak('timer')} icon="timer" color="borderPrimary" />;
  const share = isIdle || isPaused ? 1 : timerProgress;
  if (isRunning || isPaused) {
    return <TimeCard text={props.formattedTime} color={timerColor} share={share} onPress={onPress} />;
  }
  return (
    <RingCard label={speak('timer')} color={timerColor} share={share} onPress={onPress}>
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
  const speak = useSpokenNames();
  return (
    <RingCard label={`${text} ${speak('timer')}`} {...ring}>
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
