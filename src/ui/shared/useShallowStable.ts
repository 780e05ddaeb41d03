import { useState } from 'react';
import { shallowEqual } from 'react-redux';

/** The earlier list or record for as long as it equals the latest one member by member, so that memoized views rest. */
export function useShallowStable<T>(latest: T): T {
  const [value, setValue] = useState(latest);
  if (shallowEqual(value, latest)) return value;
  setValue(latest);
  return latest;
}
