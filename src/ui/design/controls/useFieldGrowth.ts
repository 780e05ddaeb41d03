import { useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { MAX_GROWTH } from '@/ui/design/theme/Typography';
import { type Field, getFieldGrowth } from './fieldGrowth';
import { useTextGrowth } from './useTextGrowth';

/** Before it is measured: the frame, an icon and the margins of the screen. */
const BESIDE_TEXT = 100;

/** For a field: limits the size of its text, hint or typed, by the room that it has within its padding. */
export function useFieldGrowth(field: Field, padding = 0) {
  const { width } = useWindowDimensions();
  const [room, setRoom] = useState(width - BESIDE_TEXT);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => setRoom(nativeEvent.layout.width - 2 * padding);
  return {
    maxFontSizeMultiplier: Math.min(getFieldGrowth(field, room), MAX_GROWTH),
    // Else nothing depends on it, and each field of a page would be drawn twice.
    onLayout: useTextGrowth() > 1 ? measure : undefined,
  };
}
