import { memo } from 'react';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Blinking } from '@/ui/shared/Blinking';
import { FittingText } from './FittingText';
import { useTimeTitle } from './useTimeTitle';

/** A timer as reported by the oven. */
export interface OvenTimeProps {
  /** Seconds. */
  remainingTime?: number;
  /** Time of the report, in ms. */
  processTimestamp?: number;
  /** Whether the timer is running. */
  isEnabled?: boolean;
}

interface Props extends OvenTimeProps {
  type?: 'text' | 'warning' | 'error';
  /** If the text is empty, the timer is shown. */
  value?: string;
  shouldBlink?: boolean;
}

/** Title of an oven's card: the remaining time, or what is wrong. */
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
  // As high as the timer, so that the card keeps its size.
  warning: { minHeight: 107, paddingVertical: 26 },
}));
