import { StyleSheet, type ViewStyle } from 'react-native';

export const border = (
  borderWidth: number,
  borderStyle: NonNullable<ViewStyle['borderStyle']>,
  borderColor: string,
) => ({ borderWidth, borderStyle, borderColor });

export const commonStyles = StyleSheet.create({
  flex1: { flex: 1 },
  /** Lets a text in a row shrink, so that its neighbours keep their space. */
  shrinks: { flexShrink: 1 },
  /**
   * Disables controls whose value has already been sent to an appliance, because further changes would have no effect.
   */
  sent: { pointerEvents: 'none' },
  /** Lets touches outside of the children through to the views below. */
  passesTouches: { flex: 1, pointerEvents: 'box-none' },
});

/** Returns a text shadow that makes a text readable above a picture. */
export const textShadow = (color: string) =>
  ({ textShadowColor: color, textShadowOffset: { width: 0, height: 0 }, textShadowRadius: 4 }) as const;
