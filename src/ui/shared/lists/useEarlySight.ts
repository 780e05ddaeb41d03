import { useRef } from 'react';
import type { FlatList } from 'react-native';

/**
 * For a list that tells which of its rows are in sight. By itself it looks at them only when the app is idle, which a busy
 * one may not be for long.
 */
export function useEarlySight<Item>() {
  const ref = useRef<FlatList<Item>>(null);
  return { ref, onLayout: () => ref.current?.recordInteraction() };
}
