/*
 * Draws a thermometer cook as a dial: a track, a coloured arc for the progress, marks for the
 * alerts and a disc with texts. Stored temperatures become a progress in `getProbeProgress`,
 * `useMoving` animates it, and `toAngle` turns it into the angle from which `drawProgress` builds
 * its strokes. The texts take a separate path through `useDialTexts`, which picks the first state
 * that applies.
 */
import { memo, useEffect, useState } from 'react';
import { View } from 'react-native';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { secondsToTimeText } from '@/base/time/durations';
import { type Stroke, Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeDockNumberSelector } from '@/state/device/probeSelectors';
import {
  notificationCategoryDisplayTextSelector,
  recordedInternalTempSelector,
  recordedRemoveTempSelector,
} from '@/state/device/selectors';
import { markValuesSelector } from '@/state/guidedCooking/alertSelectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { guidedIdSelector, subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import {
  processCookingStateNotificationNotificationCategorySelector,
  processInSessionSelector,
  processInternalTempSelector,
  processStateNotificationIdSelector,
  processStateNotificationRemainingTimeSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import type { RootState } from '@/state/slices';
import { getMaxLineScale, getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { colors as allColors } from '@/ui/design/tokens/colors';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { createArc, createBackgroundPath, createProgressPath, type Dial, polarToCartesian } from './arc';
import { getDialMarks, getProbeProgress, toAngle } from './probeDial';

const MOVE_MS = 1000;

/** Returns a number that moves to each new `value` at an even speed. */
function useMoving(value: number): number {
  const isMotionReduced = useReduceMotion();
  // Starts at 0, so the first value is approached with a movement as well.
  const [shown, setShown] = useState(0);
  useEffect(() => {
    // With reduced motion the number jumps straight to the value, and no frame is requested.
    if (isMotionReduced) return setShown(value);
    let frame = 0;
    let begin: number | undefined;
    let from: number | undefined;
    const move = (now: number) => {
      begin ??= now;
      // The cap at 1 keeps a late frame from overshooting the value, and also ends the loop.
      const share = Math.min((now - begin) / MOVE_MS, 1);
      setShown((last) => {
        // `from` is the number on display at the first frame, so a value that arrives during a
        // move carries on from there without a jump. From 20 to 60, for example, the dial has 40
        // after 500 ms.
        from ??= last;
        return from + (value - from) * share;
      });
      if (share < 1) frame = requestAnimationFrame(move);
    };
    frame = requestAnimationFrame(move);
    // `frame` holds the latest request, so this stops the old move before a new one begins. Two
    // loops would otherwise overwrite each other's numbers.
    return () => cancelAnimationFrame(frame);
  }, [value, isMotionReduced]);
  return shown;
}

const TIME = { compact: true, roundMinute: true, displayAtLeastOneMinute: true } as const;

const remainingTimeSelector = (state: RootState, guidedId: string) => {
  const seconds = processStateNotificationRemainingTimeSelector(state, { processId: guidedId });
  // A missing time, or one that reaches the limit, becomes undefined, which `useDialTexts` reports
  // as still calculating.
  return seconds && Number(seconds) < VALID_COOK_TIME_LIMIT_SEC ? Number(seconds) : undefined;
};

/**
 * Goes from the process to its notification, from there to the category, and from the category to
 * its text. Without a text the result is undefined, and the dial uses wordings that name no alert.
 */
function nextAlertSelector(state: RootState, processId: string): string | undefined {
  const notificationId = processStateNotificationIdSelector(state, { processId });
  const category = processCookingStateNotificationNotificationCategorySelector(state, {
    processId,
    notificationId,
  });
  return notificationCategoryDisplayTextSelector(state, {
    notificationCategory: Number(category),
  })?.toLowerCase();
}

/**
 * Returns the main text and, only with a minute or more left, a label for the line below. The
 * order of the checks is the priority: a lost connection hides a time that is still stored, and an
 * idle step is reported before a docked probe.
 */
function useDialTexts(recipeId: string, guidedId: string, isIdle: boolean): [text: string, label?: string] {
  const { t } = useTranslation('components', { keyPrefix: 'probeCard.dial' });
  const isDocked = useAppSelector(
    (state) => !!probeDockNumberSelector(state, { probeAddress: subDeviceIdSelector(state, { recipeId }) }),
  );
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const seconds = useAppSelector((state) => remainingTimeSelector(state, guidedId));
  const extraText = useAppSelector((state) => nextAlertSelector(state, guidedId));
  if (!isConnected) return [t('disconnected')];
  if (isIdle) return [t('notCooking')];
  if (isDocked) return [t('removeProbeFromHub')];
  if (seconds === undefined) return [t('calculatingWithDots')];
  // From 60 seconds on, the time and its label are two texts. At 59 a single sentence says it all,
  // so the dial has no label and uses its smaller number of text parts.
  if (seconds >= 60) {
    return [secondsToTimeText(seconds, TIME), extraText ? t('extraText', { extraText }) : t('remaining')];
  }
  return [extraText ? t('lessThanOneWithExtraText', { extraText }) : t('lessThanOneRemaining')];
}

/** Mixes two colours. `share` is the part of the second colour, from 0 to 1. */
function mix(from: string, to: string, share: number): string {
  // Reads the pairs of digits at 1, 3 and 5, so both colours must have the form `#rrggbb`.
  // `#204060`, for example, becomes 32, 64 and 96.
  const read = (color: string) => [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  const [start, end] = [read(from), read(to)];
  return `rgb(${start.map((part, index) => Math.round(part + ((end[index] ?? part) - part) * share)).join()})`;
}

/**
 * The angle that one piece covers. A smaller one gives a smoother gradient but more strokes.
 */
const SEGMENT = 9;

/** Returns the arc of the food's progress in pieces, each with its own colour of the gradient. */
function drawProgress(dial: Dial, angle: number, thickness: number, colors: [string, string]): Stroke[] {
  const pieces: Stroke[] = [];
  // An angle of 20 gives pieces from 0 to 9, 9 to 18 and 18 to 20. An angle of 0 gives none.
  for (let from = 0; from < angle; from += SEGMENT) {
    const to = Math.min(from + SEGMENT, angle);
    const { x } = polarToCartesian(dial, (from + to) / 2);
    // The gradient runs from left to right across the dial, not along the arc: the share is 0 at
    // the left edge, 0.5 at the centre and 1 at the right edge. The middle of the piece decides.
    const share = (x - dial.x + dial.radius) / (2 * dial.radius);
    pieces.push({
      id: `piece ${from}`,
      commands: angle <= SEGMENT ? createProgressPath(dial, angle) : createArc(dial, from, to),
      color: mix(...colors, share),
      thickness,
    });
  }
  return pieces;
}

/**
 * Two half circles, out to the right and back, because an SVG arc that ends where it starts draws
 * nothing.
 */
const circle = ({ x, y, radius }: Dial) =>
  `M ${x - radius} ${y} a ${radius} ${radius} 0 1 0 ${2 * radius} 0 a ${radius} ${radius} 0 1 0 ${-2 * radius} 0`;

/** Dial with the food's progress from its initial temperature to its removal temperature. Marks show the alerts. */
export const CircularProgress = memo(function CircularProgress({ recipeId }: { recipeId: string }) {
  const { colors, deviceInfo, dimensions, spacing, typography } = useTheme();
  const { deviceHeight } = useDimensions();
  // This one id leads to both the recorded temperatures and the running process.
  const guidedId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const recorded = { recordedDataId: guidedId };
  // Hooks may stand in this object because they run unconditionally and in a fixed order.
  const progress = getProbeProgress({
    initial: useAppSelector((state) => recordedInternalTempSelector(state, recorded)) ?? undefined,
    current:
      useAppSelector((state) => processInternalTempSelector(state, { processId: guidedId })) ?? undefined,
    removal: useAppSelector((state) => recordedRemoveTempSelector(state, recorded)) ?? undefined,
  });
  const marks = useAppSelector((state) => markValuesSelector(state, { recipeId, ...recorded }));
  // Whether the step has no running cook, for example after a jump or the hub's power cut.
  const isIdle = !useAppSelector((state) => processInSessionSelector(state, { processId: guidedId }));
  const [text, label] = useDialTexts(recipeId, guidedId, isIdle);
  const angle = toAngle(useMoving(progress));

  const { isTablet } = deviceInfo;
  const size = dimensions.scaledWidth(240);
  const thickness = isTablet ? 24 : 19;
  // The drawing is 60 wider than `size`, as in the `dial` style, so both places must change
  // together. On a phone with a size of 240, the centre is at 150, 120 and the radius is 102.
  const dial: Dial = { x: (size + 60) / 2, y: size / 2, radius: (size / 2) * (isTablet ? 0.87 : 0.85) };
  // Keeps the disc within the ring: a size of 240 and a thickness of 19 give 0.9 * 202, or about
  // 182.
  const disc = 0.9 * (size - 2 * thickness);
  const styles = useStyles({ size, disc, height: deviceHeight / 2 });
  const variant = label ? 'title2' : 'headline';
  // Leave out trailing dots when fitting the text into the dial: they take hardly any room.
  const trimmedText = text.replace(/\.+$/, '');
  // Leaves out the disc's padding on both sides, so it has to follow the `disc` style.
  const width = disc - 2 * spacing.sm;
  /** Returns how far a text may be enlarged until it fills this number of lines. A larger text would cover the ring. */
  const getGrowth = (content: string, { fontSize }: { fontSize: number }, lines: number) =>
    Math.min(
      getMaxWordScale(content, fontSize, width),
      getMaxLineScale(content, fontSize, width * lines),
      MAX_TEXT_SCALE,
    );
  // The disc's own gap already adds `spacing.s`, so it is taken off here. Large texts need the
  // room, and the extra margin goes.
  const captionMargin = useHasLargeTexts() ? 0 : dimensions.scaledWidth(25) - spacing.s;
  // Use the dark theme's colours in both themes. The dial and its marks are visible in the light theme, too.
  const { surfacePrimaryCard: track, surfaceSecondary, surfaceDestructiveTertiary } = allColors.dark;
  // Marks are compared with the real progress, not the animated one, so they don't wait for the
  // arc to arrive.
  const markStrokes = getDialMarks(marks, progress).map(({ percentage, isFilled, isLast }): Stroke => {
    // Places the mark's centre on the same circle as the arc, so a mark sits where the progress
    // will reach its percentage.
    const place = { ...polarToCartesian(dial, toAngle(percentage)), radius: isTablet ? 10 : 7.5 };
    return {
      id: `mark ${percentage}`,
      commands: circle(place),
      color: isLast ? surfaceDestructiveTertiary : surfaceSecondary,
      thickness: isFilled ? undefined : 1.5,
    };
  });
  return (
    <View style={styles.area}>
      <View style={styles.dial}>
        <Strokes
          strokes={[
            { id: 'track', commands: createBackgroundPath(dial), color: track, thickness },
            ...drawProgress(dial, angle, thickness, [
              colors.textDestructionPrimary,
              colors.textDestructiveSecondary,
            ]),
            ...markStrokes,
          ]}
        />
        <View style={styles.disc}>
          {!isIdle && (
            <Typography
              variant="caption1"
              color="textAccent"
              textAlign="center"
              style={{ marginBottom: captionMargin }}
            >
              <CookingText />
            </Typography>
          )}
          <Typography
            variant={variant}
            color="textPrimary"
            textAlign="center"
            maxFontSizeMultiplier={getGrowth(trimmedText, typography[variant].regular, label ? 1 : 2)}
          >
            {text}
          </Typography>
          {label && (
            <Typography
              variant="subheadline"
              color="textPrimary"
              textAlign="center"
              maxFontSizeMultiplier={getGrowth(label, typography.subheadline.regular, 2)}
            >
              {label}
            </Typography>
          )}
        </View>
      </View>
    </View>
  );
});

/**
 * As a component of its own, it calls its translation hook only while a cook is in session.
 */
function CookingText() {
  const { t } = useTranslation('components', { keyPrefix: 'probeCard.dial' });
  return t('cooking').toUpperCase();
}

/**
 * These styles depend on the measured sizes, so they are given as arguments. Half the disc's width
 * as its radius makes it round.
 */
const useStyles = makeStyles(
  ({ colors, spacing }, { size, disc, height }: { size: number; disc: number; height: number }) => ({
    area: { height, alignItems: 'center', justifyContent: 'center' },
    dial: { width: size + 60, height: size, alignItems: 'center', justifyContent: 'center' },
    disc: {
      width: disc,
      height: disc,
      borderRadius: disc / 2,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.s,
      paddingHorizontal: spacing.sm,
      backgroundColor: colors.surfaceSecondaryCard,
      boxShadow: '0 10px 4px -2px rgba(0, 0, 0, 0.125)',
    },
  }),
);
