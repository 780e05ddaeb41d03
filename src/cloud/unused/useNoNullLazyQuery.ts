import { useCallback } from 'react';
import { readAnswer, type WithAnswer } from '@/cloud/graphql/useNoNull';

/** `useNoNullQuery` for a hook that answers with its run function and the current result. No view needs it. */
export function useNoNullLazyQuery<
  Result extends { data?: unknown },
  Run extends unknown[],
  Answered extends { data?: unknown },
  Options extends unknown[],
>(
  useHook: (...options: Options) => readonly [run: (...run: Run) => Promise<Answered>, result: Result],
  ...options: Options
): [run: (...run: Run) => Promise<WithAnswer<Answered>>, result: WithAnswer<Result>] {
  const [run, result] = useHook(...options);
  const runClean = useCallback(async (...args: Run) => readAnswer(await run(...args)), [run]);
  return [runClean, readAnswer(result)];
}
