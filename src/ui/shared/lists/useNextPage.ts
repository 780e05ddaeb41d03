import { useRef, useState } from 'react';
import type { NextPageProps } from './NextPage';

/**
 * Asks for the page after those that a list has, one at a time, and knows whether it has failed: what a `NextPage` takes. `ask` is
 * missing while there is none. A list that has changed meanwhile, as by another order, has no failure yet.
 */
export function useNextPage(list: unknown, ask: (() => Promise<unknown>) | undefined): NextPageProps {
  const [isLoading, setLoading] = useState(false);
  const isAsking = useRef(false);
  const [failed, setFailed] = useState<{ list: unknown }>();
  async function load() {
    if (!ask || isAsking.current) return;
    isAsking.current = true;
    setLoading(true);
    try {
      await ask();
      setFailed(undefined);
    } catch {
      setFailed({ list });
    } finally {
      isAsking.current = false;
      setLoading(false);
    }
  }
  return { isLoading, hasFailed: !!ask && !!failed && failed.list === list, load };
}
