import { useRef } from 'react';
import type { FlatList } from 'react-native';

/**
 * Returns properties for a list that reports which rows are visible. With them, the list reports its first rows at once
 * instead of waiting until the app is idle.
 */
export function useImmediateViewability<Item>() {
  const ref = useRef<FlatList<Item>>(null);
  return { ref, onLayout: () => ref.current?.recordInteraction() };
}
