import { useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { MAX_TEXT_SCALE } from '@/ui/design/theme/Typography';
import { type Field, getMaxFieldTextScale } from './fieldTextScale';
import { useTextScale } from './useTextScale';

/**
 * Width of the field's frame, its icon and the screen's margins, in points. It is used until the field has been
 * measured.
 */
const BESIDE_TEXT = 100;

/**
 * Limits how far the text of a field is enlarged, so that it fits into the field. `padding` is the field's padding on
 * each side.
 */
export function useLimitedFieldTextScale(field: Field, padding = 0) {
  const { width } = useWindowDimensions();
  const [room, setRoom] = useState(width - BESIDE_TEXT);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => setRoom(nativeEvent.layout.width - 2 * padding);
  return {
    maxFontSizeMultiplier: Math.min(getMaxFieldTextScale(field, room), MAX_TEXT_SCALE),
    // Only measure the field if texts are enlarged, because measuring renders each field twice.
    onLayout: useTextScale() > 1 ? measure : undefined,
  };
}
