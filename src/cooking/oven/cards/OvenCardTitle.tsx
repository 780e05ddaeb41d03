import { memo } from 'react';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Blinking } from '@/ui/shared/Blinking';
import { FittingText } from './FittingText';
import { useTimeTitle } from './useTimeTitle';

/** A timer as the oven reported it. */
export interface OvenTimeProps {
  /** Seconds. */
  remainingTime?: number;
  /** When it was reported, in ms. */
  processTimestamp?: number;
  /** The timer runs. */
  isEnabled?: boolean;
}

interface Props extends OvenTimeProps {
  type?: 'text' | 'warning' | 'error';
  /** An empty text shows the timer. */
  value?: string;
  shouldBlink?: boolean;
}

/** What an oven's card says largest: how long it still takes, or what is wrong. */
export const OvenCardTitle = memo(function OvenCardTitle({
  type = 'text',
  value,
  remainingTime = 0,
  processTimestamp = 0,
  isEnabled = false,
  shouldBlink = false,
}: Props) {
  const styles = useStyles();
  const time = Math.max(0, remainingTime);
  const isClock = type === 'text' && value !== undefined && time > 0 && processTimestamp > 0;
  const clock = useTimeTitle({ remainingTime: time, processTimestamp, enabled: isClock && isEnabled });
  if (type !== 'text') {
    return (
      <FittingText
        variant="largeNumber"
        mode="bold"
        color={type === 'error' ? 'textDestructionPrimary' : 'textDestructiveSecondary'}
        textAlign="center"
        style={styles.warning}
      >
        {value}
      </FittingText>
    );
  }
  return (
    <Blinking isOn={shouldBlink}>
      <FittingText variant="xLargeNumber" mode="bold" textAlign="center">
        {value || clock}
      </FittingText>
    </Blinking>
  );
});

const useStyles = makeStyles(() => ({
  // As high as the clock, so that the card keeps its shape.
  warning: { minHeight: 107, paddingVertical: 26 },
}));
