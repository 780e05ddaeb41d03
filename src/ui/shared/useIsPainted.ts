import { useEffect, useState } from 'react';
import { whenIdle } from '@/base/whenIdle';

/**
 * Whether people see by now what the view drew first. What lies below the window, and would hold that up, follows then. `isReady`
 * says when there is something to see.
 */
export function useIsPainted(isReady = true): boolean {
  const [isPainted, setPainted] = useState(false);
  useEffect(() => (isReady ? whenIdle(() => setPainted(true)) : undefined), [isReady]);
  return isPainted;
}
