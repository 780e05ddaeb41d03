import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import Svg, { Polygon } from 'react-native-svg';
import { whenIdle } from '@/base/whenIdle';
import { useTranslation } from '@/i18n/useTranslation';
import { watchTouches } from '@/platform/gestures';
import type { TouchPlace } from '@/platform/gestures/types';
import { headings } from '@/platform/headings';
import { useMeasure } from '@/ui/design/controls/useMeasure';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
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
  /** The text of the bubble. */
  body?: string;
  buttonText?: string;
  placement?: TooltipPlacement;
  /** The least distances from the edges of the screen. */
  offset?: TooltipOffset;
  isCompact?: boolean;
  /** After this time (ms) the bubble asks to be closed. */
  closeTimeout?: number;
  /** The bubble asks to be closed. Its owner hides it. */
  onClose?: () => void;
  /** Called with the time (ms) that the bubble was there when the user closed it. */
  onUserClose?: (elapsed: number) => void;
  onPress?: () => void;
  onMount?: () => void;
  /** For people who have opened it by a key, and would look for it in vain at the end of the page. */
  takesFocus?: boolean;
}

/** Nobody has read a bubble’s text sooner: a touch was meant for something else. */
const READ_MS = 1000;

interface Props extends TipProps {
  /** The container stands where it belongs. */
  canMeasure: boolean;
  onMeasured: () => void;
}

/** The bubble with its triangle. */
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
  useSpokenMessage(body);

  const shift = getTipCoordinates({
    tipMeasurements: measurements,
    offsetProp: offset,
    deviceWidth: dimensions.deviceWidth,
  });
  const triangle = getTriangleCoordinates({ tipMeasurements: measurements, placement });
  const styles = useTipStyles({ left: shift, svgLeft: triangle.left - shift, isCompact });

  const tellOfMount = useEffectEvent(() => onMount?.());
  useEffect(() => {
    createdAt.current = Date.now();
    tellOfMount();
  }, []);

  useEffect(() => (takesFocus ? headings.lendFocus(ref.current) : undefined), [takesFocus, ref]);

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

  /** A person who goes on with something else wants to see that. The bubble's own presses come by `close`. */
  const makeWay = useEffectEvent(({ pageX, pageY }: TouchPlace) => {
    const bubble = ref.current?.getBoundingClientRect();
    if (!bubble || (body && Date.now() - createdAt.current < READ_MS)) return;
    const isBeside = pageX < bubble.left || pageX > bubble.right;
    if (isBeside || pageY < bubble.top || pageY > bubble.bottom) onClose?.();
  });
  useEffect(() => watchTouches(makeWay), []);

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
      {/* It may lie over something that somebody wants to press: any press on it puts it away. */}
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
