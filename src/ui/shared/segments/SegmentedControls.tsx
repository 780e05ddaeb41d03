import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { Spacing } from '@/ui/design/tokens/spacing';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getOptionAt, getOptionOffset, getOptionWidth } from './segments';
import { COLLAPSED_WIDTH, usePillAnimation } from './usePillAnimation';

type Size = 'small' | 'medium';

export interface SegmentedControlsProps {
  /** Texts of the options from left to right. They must differ. */
  options?: readonly string[];
  selectedIndex?: number;
  backgroundColor?: ColorName;
  /** Colour of the pill behind the selected option. */
  selectedColor?: ColorName;
  textColor?: ColorName;
  selectedTextColor?: ColorName;
  /** Whether the control is collapsed at first. It then shows only the selected option, until the user presses it. */
  collapsible?: boolean;
  /** Whether a control that the user has opened collapses again after a while. */
  autoCollapse?: boolean;
  size?: Size;
  disabled?: boolean;
  onChange?: (index: number) => void;
  onOpen?: () => void;
  onClose?: () => void;
  accessibilityLabel?: string;
}

const PILL_COLOR = 'surfaceAccent2';
const AUTO_COLLAPSE_MS = 5000;
const COLLAPSE_AFTER_USE_MS = 500;
const PILL_TOUCH_MARGIN = 20;
const RADIUS = 20;

const getHeight = (spacing: Spacing, size: Size) => (size === 'small' ? 36 : spacing.l);

/**
 * A row of options. A rounded background ("pill") marks the selected one. The user selects another option with a tap or
 * by dragging the pill.
 */
const SegmentedControls = memo(function SegmentedControls({
  options = [],
  selectedIndex = 0,
  backgroundColor = 'surfacePrimaryCard',
  selectedColor = PILL_COLOR,
  textColor,
  // In the light theme, the default pill is as dark as the other texts, so its text needs another colour.
  selectedTextColor = textColor ?? (selectedColor === PILL_COLOR ? 'textTertiary' : 'textPrimary'),
  collapsible = false,
  autoCollapse = true,
  size = 'medium',
  disabled = false,
  onChange,
  onOpen,
  onClose,
  accessibilityLabel,
}: SegmentedControlsProps) {
  const lines = useLineLimit();
  const { spacing, typography } = useTheme();
  const pill = usePillAnimation({ optionsLength: options.length, optionGap: spacing.xs, collapsible });
  const { widths, isCollapsed } = pill;
  const styles = useStyles({ backgroundColor, selectedColor, size, isCollapsed });

  const touchMargin = getHitSlop(getHeight(spacing, size) - 2 * spacing.xs);

  const [index, setIndex] = useState(selectedIndex);
  /** Index of the selected option. A ref, because a finger can move several times between two renders. */
  const selected = useRef(selectedIndex);

  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const stayOpen = useCallback(() => clearTimeout(closing.current), []);
  useEffect(() => stayOpen, [stayOpen]);
  const isOpening = useRef(false);
  const collapse = useStableCallback(() => {
    isOpening.current = false;
    pill.collapse();
    onClose?.();
  });
  const collapseIn = (delay: number) => {
    stayOpen();
    if (collapsible) closing.current = setTimeout(collapse, delay);
  };

  const select = (next: number) => {
    if (disabled || next === selected.current) return false;
    selected.current = next;
    setIndex(next);
    pill.moveTo(next);
    onChange?.(next);
    return true;
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: only changes by the parent count
  useEffect(() => {
    if (selectedIndex === selected.current) return;
    selected.current = selectedIndex;
    setIndex(selectedIndex);
    if (!isCollapsed || isOpening.current) pill.moveTo(selectedIndex);
  }, [selectedIndex]);

  const press = (option: number) => {
    if (!isCollapsed && select(option)) collapseIn(COLLAPSE_AFTER_USE_MS);
  };

  const expand = () => {
    // Ignore further presses on the pill while the row is opening.
    if (isOpening.current) return;
    isOpening.current = true;
    if (widths.contentWidth > 0) pill.expand(selected.current);
    onOpen?.();
    if (autoCollapse) collapseIn(AUTO_COLLAPSE_MS);
  };

  // If the width changes while the control is opening, start the opening again. The press may have come before the
  // control was measured.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new width restarts the opening
  useEffect(() => {
    if (isCollapsed && isOpening.current) pill.expand(selected.current);
  }, [widths.contentWidth]);

  const dragOrigin = useRef(0);
  const { gesture } = useFingerPan({
    enabled: true,
    holdDuration: 0,
    onGestureStart: () => {
      dragOrigin.current = getOptionOffset(selected.current, widths);
      stayOpen();
    },
    onGestureChange: ({ translationX }) => select(getOptionAt(dragOrigin.current + translationX, widths)),
    onGestureEnd: () => collapseIn(COLLAPSE_AFTER_USE_MS),
  });

  const { fontSize } = typography.subheadline.medium;
  const room = getOptionWidth(widths) - 2 * spacing.xs;
  // All options have the same text size. It is limited so that no text touches its edge or has a broken word.
  const growth = Math.min(
    MAX_TEXT_SCALE,
    ...options.map((text) => (widths.contentWidth ? getMaxWordScale(text, fontSize, room) : MAX_TEXT_SCALE)),
  );
  const renderText = (text: string | undefined, isSelected: boolean) => (
    <Typography
      variant="subheadline"
      mode="medium"
      color={isSelected ? selectedTextColor : (textColor ?? 'textPrimary')}
      textAlign="center"
      numberOfLines={lines(1)}
      maxFontSizeMultiplier={growth}
    >
      {text}
    </Typography>
  );

  const strip = (
    <View style={[styles.strip, collapsible && { width: widths.contentWidth }]}>
      <Animated.View style={[styles.pill, pill.pillStyle]}>
        {isCollapsed && <View style={styles.collapsed}>{renderText(options[index], true)}</View>}
      </Animated.View>
      <View role="radiogroup" aria-label={accessibilityLabel} style={styles.options}>
        {options.map((text, option) => (
          <PressableOpacity
            key={text}
            role="radio"
            aria-checked={option === index}
            disabled={disabled}
            tabIndex={isCollapsed || disabled ? -1 : 0}
            hitSlop={{ top: touchMargin, bottom: touchMargin }}
            onPress={() => press(option)}
            style={styles.option}
          >
            {renderText(text, option === index)}
          </PressableOpacity>
        ))}
      </View>
      {!isCollapsed && (
        <GestureDetector gesture={gesture}>
          <View
            testID="dragArea"
            style={[styles.dragArea, { left: getOptionOffset(index, widths), width: getOptionWidth(widths) }]}
          />
        </GestureDetector>
      )}
    </View>
  );

  return (
    <View
      onLayout={({ nativeEvent }) => {
        if (nativeEvent.layout.width !== widths.contentWidth)
          pill.place(nativeEvent.layout.width, selected.current);
      }}
      style={styles.root}
    >
      {collapsible ? (
        <Animated.View {...getHiddenProps(isCollapsed)} style={[styles.window, pill.windowStyle]}>
          {strip}
        </Animated.View>
      ) : (
        strip
      )}
      {isCollapsed && (
        // This button must be outside of the clipped area, which would also clip its press area.
        <PressableOpacity
          aria-label={[options[index], accessibilityLabel].filter(Boolean).join(' ')}
          aria-expanded={false}
          hitSlop={PILL_TOUCH_MARGIN}
          onPress={expand}
          style={styles.opener}
        />
      )}
    </View>
  );
});
export default SegmentedControls;

interface Look {
  backgroundColor: ColorName;
  selectedColor: ColorName;
  size: Size;
  isCollapsed: boolean;
}

const useStyles = makeStyles(
  ({ colors, spacing }, { backgroundColor, selectedColor, size, isCollapsed }: Look) => {
    return {
      root: { width: '100%', alignItems: 'flex-end' },
      /** Clips the row of options. While the control is collapsed, only the right end of the row is visible. */
      window: {
        flexDirection: 'row',
        justifyContent: 'flex-end',
        overflow: 'hidden',
        borderRadius: RADIUS,
      },
      strip: {
        flexShrink: 0,
        width: '100%',
        minHeight: getHeight(spacing, size),
        borderRadius: RADIUS,
        backgroundColor: colors[backgroundColor],
      },
      pill: {
        position: 'absolute',
        zIndex: isCollapsed ? 2 : 0,
        borderRadius: RADIUS,
        backgroundColor: colors[selectedColor],
      },
      collapsed: { flex: 1, justifyContent: 'center', paddingHorizontal: spacing.s },
      opener: { position: 'absolute', top: 0, right: 0, bottom: 0, width: COLLAPSED_WIDTH },
      options: {
        flexGrow: 1,
        zIndex: 1,
        flexDirection: 'row',
        gap: spacing.xs,
        padding: spacing.xs,
      },
      option: { flex: 1, justifyContent: 'center', paddingHorizontal: spacing.xs, borderRadius: RADIUS },
      dragArea: { position: 'absolute', zIndex: 1, top: spacing.xs, bottom: spacing.xs },
    };
  },
);
