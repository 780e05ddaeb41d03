import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import Svg, { Polygon } from 'react-native-svg';
import { whenIdle } from '@/base/whenIdle';
import { useTranslation } from '@/i18n/useTranslation';
import { watchTouches } from '@/platform/gestures';
import type { TouchPosition } from '@/platform/gestures/types';
import { headings } from '@/platform/headings';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useMeasure } from '@/ui/design/controls/useMeasure';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedButton } from '../DeprecatedButton';
import {
  getTipCoordinates,
  getTriangleCoordinates,
  isTop,
  type TooltipOffset,
  type TooltipPlacement,
  TRIANGLE_HEIGHT,
  TRIANGLE_WIDTH,
} from './placement';

export interface TipProps {
  body?: string;
  buttonText?: string;
  placement?: TooltipPlacement;
  /** Minimum distances between the bubble and the left and right edge of the screen. */
  offset?: TooltipOffset;
  isCompact?: boolean;
  /** Time in ms after which `onClose` is called. */
  closeTimeout?: number;
  /** Called when the bubble should close. The owner must then hide it. */
  onClose?: () => void;
  /** Called when the user has closed the bubble, with the time in ms that it was visible. */
  onUserClose?: (elapsed: number) => void;
  onPress?: () => void;
  onMount?: () => void;
  /**
   * Whether the keyboard focus moves into the bubble. Set this if the user opened the bubble with a key. Otherwise they
   * would only reach it at the end of the page.
   */
  takesFocus?: boolean;
}

/**
 * Minimum time to read the bubble, in ms. An earlier touch was meant for something else, so it doesn't close the
 * bubble.
 */
const READ_MS = 1000;

interface Props extends TipProps {
  /** Whether the bubble's container has its final position, so that the bubble can be measured. */
  canMeasure: boolean;
  onMeasured: () => void;
}

export const Tip = memo(function Tip({
  body,
  buttonText,
  placement = 'outside-top',
  offset,
  isCompact = false,
  closeTimeout,
  onClose,
  onUserClose,
  onPress,
  onMount,
  takesFocus = false,
  canMeasure,
  onMeasured,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'toolTip' });
  const { colors, dimensions } = useTheme();
  const { ref, measure, measurements } = useMeasure();
  const createdAt = useRef(0);
  useAnnounceMessage(body);

  const shift = getTipCoordinates({
    tipMeasurements: measurements,
    offsetProp: offset,
    deviceWidth: dimensions.deviceWidth,
  });
  const triangle = getTriangleCoordinates({ tipMeasurements: measurements, placement });
  const styles = useTipStyles({ left: shift, svgLeft: triangle.left - shift, isCompact });

  const reportMount = useEffectEvent(() => onMount?.());
  useEffect(() => {
    createdAt.current = Date.now();
    reportMount();
  }, []);

  useEffect(() => (takesFocus ? headings.moveFocusTemporarily(ref.current) : undefined), [takesFocus, ref]);

  const timeOut = useEffectEvent(() => onClose?.());
  useEffect(() => {
    if (!closeTimeout) return;
    const timer = setTimeout(timeOut, closeTimeout);
    return () => clearTimeout(timer);
  }, [closeTimeout]);

  useEffect(() => {
    if (!canMeasure) return;
    return whenIdle(() => {
      measure();
      onMeasured();
    });
  }, [canMeasure, measure, onMeasured]);

  /** Closes the bubble when the user touches anything outside of it. `close` handles presses on the bubble itself. */
  const closeOnOutsideTouch = useEffectEvent(({ pageX, pageY }: TouchPosition) => {
    const bubble = ref.current?.getBoundingClientRect();
    if (!bubble || (body && Date.now() - createdAt.current < READ_MS)) return;
    const isBeside = pageX < bubble.left || pageX > bubble.right;
    if (isBeside || pageY < bubble.top || pageY > bubble.bottom) onClose?.();
  });
  useEffect(() => watchTouches(closeOnOutsideTouch), []);

  const close = () => {
    onUserClose?.(Date.now() - createdAt.current);
    onPress?.();
    onClose?.();
  };

  const pointer = triangle.points && (
    <View style={styles.triangle}>
      <Svg width={TRIANGLE_WIDTH} height={TRIANGLE_HEIGHT} aria-hidden={true}>
        <Polygon points={triangle.points} fill={colors.surfaceSecondary} />
      </Svg>
    </View>
  );
  return (
    <View ref={ref} collapsable={false} style={styles.root}>
      {!isTop(placement) && pointer}
      {/* Close the bubble at a press anywhere on it, because it may cover something that the user needs. */}
      <View onStartShouldSetResponder={answer} onResponderRelease={close} style={styles.bubble}>
        {body ? (
          <Typography aria-live="polite" variant="subhead1" color="textTertiary" textAlign="center">
            {body}
          </Typography>
        ) : null}
        <DeprecatedButton
          variant="text"
          onPress={close}
          customStyles={{ container: styles.button, text: styles.buttonText }}
        >
          {t('button', { buttonName: buttonText ?? t('gotIt') })}
        </DeprecatedButton>
      </View>
      {isTop(placement) && pointer}
    </View>
  );
});

const answer = () => true;

interface Look {
  left: number;
  svgLeft: number;
  isCompact: boolean;
}

export const useTipStyles = makeStyles(
  ({ colors, dimensions: { scaledWidth }, spacing, typography }, { left, svgLeft, isCompact }: Look) => ({
    root: { left },
    bubble: {
      alignItems: 'center',
      borderRadius: 10,
      backgroundColor: colors.surfaceSecondary,
      ...(isCompact
        ? { maxWidth: scaledWidth(100), maxHeight: scaledWidth(50) }
        : { maxWidth: scaledWidth(312), paddingTop: spacing.m, paddingHorizontal: spacing.m }),
    },
    triangle: { left: svgLeft, width: TRIANGLE_WIDTH, height: TRIANGLE_HEIGHT },
    button: { width: 'auto', paddingHorizontal: spacing.sm },
    buttonText: { ...typography.caption1.regular, color: colors.textTertiary },
  }),
);
