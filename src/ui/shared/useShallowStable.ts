import { useState } from 'react';
import { shallowEqual } from 'react-redux';

/**
 * Returns the same list or record as in the last render, as long as all its members are the same. Memoized views then
 * don't render again.
 */
export function useShallowStable<T>(latest: T): T {
  const [value, setValue] = useState(latest);
  if (shallowEqual(value, latest)) return value;
  setValue(latest);
  return latest;
}
