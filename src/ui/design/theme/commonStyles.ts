import { StyleSheet, type ViewStyle } from 'react-native';

export const border = (
  borderWidth: number,
  borderStyle: NonNullable<ViewStyle['borderStyle']>,
  borderColor: string,
) => ({ borderWidth, borderStyle, borderColor });

export const commonStyles = StyleSheet.create({
  flex1: { flex: 1 },
  /** Touches beside its children go to what lies below. */
  letsThrough: { flex: 1, pointerEvents: 'box-none' },
});
