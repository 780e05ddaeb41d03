import { useCallback } from 'react';
import { type NoNullResult, removeNullData } from '@/cloud/graphql/useNoNull';

/**
 * Like `useNoNullQuery`, for hooks that return a function to run the query and the current result. No view uses this.
 */
export function useNoNullLazyQuery<
  Result extends { data?: unknown },
  Run extends unknown[],
  Answered extends { data?: unknown },
  Options extends unknown[],
>(
  useHook: (...options: Options) => readonly [run: (...run: Run) => Promise<Answered>, result: Result],
  ...options: Options
): [run: (...run: Run) => Promise<NoNullResult<Answered>>, result: NoNullResult<Result>] {
  const [run, result] = useHook(...options);
  const runClean = useCallback(async (...args: Run) => removeNullData(await run(...args)), [run]);
  return [runClean, removeNullData(result)];
}
