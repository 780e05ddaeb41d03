import { StyleSheet, type ViewStyle } from 'react-native';

export const border = (
  borderWidth: number,
  borderStyle: NonNullable<ViewStyle['borderStyle']>,
  borderColor: string,
) => ({ borderWidth, borderStyle, borderColor });

export const commonStyles = StyleSheet.create({
  flex1: { flex: 1 },
  /** For a text in a row: it leaves what stands beside it its room. */
  shrinks: { flexShrink: 1 },
  /** An appliance has been told what stands there: a change would look as if it counted. */
  sent: { pointerEvents: 'none' },
  /** Touches beside its children go to what lies below. */
  letsThrough: { flex: 1, pointerEvents: 'box-none' },
});

/** Sets a text off from the picture below it. */
export const textShadow = (color: string) =>
  ({ textShadowColor: color, textShadowOffset: { width: 0, height: 0 }, textShadowRadius: 4 }) as const;
