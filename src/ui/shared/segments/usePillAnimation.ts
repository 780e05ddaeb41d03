import { useState } from 'react';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getOptionOffset, getOptionWidth } from './segments';

export const COLLAPSED_WIDTH = 96;
const MOVE = { duration: 300 };
const COLLAPSE_TIMING = { duration: 500 };

interface Options {
  optionsLength: number;
  /** Space between the options and around them. */
  optionGap: number;
  collapsible: boolean;
}

/**
 * Animates the pill, which is the background of the selected option. While the control is collapsed, only the pill is
 * visible.
 */
export function usePillAnimation({ optionsLength, optionGap, collapsible }: Options) {
  const [contentWidth, setContentWidth] = useState(0);
  const [isCollapsed, setCollapsed] = useState(collapsible);
  const widths = { optionsLength, optionGap, contentWidth };

  /**
   * Distance between the pill and the right end of the row. 0 while the control is collapsed, so that the pill is in
   * the right place before anything is measured.
   */
  const end = useSharedValue(0);
  const width = useSharedValue(collapsible ? COLLAPSED_WIDTH : 0);
  /** Space above and below the pill. */
  const margin = useSharedValue(collapsible ? 0 : optionGap);
  /** Width of the visible part of the row, which ends at the right. */
  const shownWidth = useSharedValue(COLLAPSED_WIDTH);

  const getEnd = (index: number, within = widths) =>
    within.contentWidth - getOptionOffset(index, within) - getOptionWidth(within);

  /** Moves everything to its position without an animation. */
  const place = (nextWidth: number, index: number) => {
    const next = { ...widths, contentWidth: nextWidth };
    setContentWidth(nextWidth);
    end.value = isCollapsed ? 0 : getEnd(index, next);
    width.value = isCollapsed ? COLLAPSED_WIDTH : getOptionWidth(next);
    margin.value = isCollapsed ? 0 : optionGap;
    shownWidth.value = isCollapsed ? COLLAPSED_WIDTH : nextWidth;
  };

  const moveTo = (index: number) => {
    end.value = withTiming(getEnd(index), MOVE);
  };

  const collapse = () => {
    setCollapsed(true);
    margin.value = withTiming(0, COLLAPSE_TIMING);
    width.value = withTiming(COLLAPSED_WIDTH, COLLAPSE_TIMING);
    shownWidth.value = withTiming(COLLAPSED_WIDTH, COLLAPSE_TIMING);
    end.value = withTiming(0, COLLAPSE_TIMING);
  };

  const finishExpanding = useStableCallback(() => setCollapsed(false));
  const expand = (index: number) => {
    margin.value = withTiming(optionGap, COLLAPSE_TIMING, (isFinished) => {
      'worklet';
      if (isFinished) scheduleOnRN(finishExpanding);
    });
    width.value = withTiming(getOptionWidth(widths), COLLAPSE_TIMING);
    shownWidth.value = withTiming(contentWidth, COLLAPSE_TIMING);
    moveTo(index);
  };

  const pillStyle = useAnimatedStyle(() => ({
    right: end.value,
    width: width.value,
    top: margin.value,
    bottom: margin.value,
  }));
  const windowStyle = useAnimatedStyle(() => ({ width: shownWidth.value }));
  return { widths, isCollapsed, place, moveTo, collapse, expand, pillStyle, windowStyle };
}
