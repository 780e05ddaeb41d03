import { useRef, useState } from 'react';
import type { NextPageLoaderProps } from './NextPageLoader';

/**
 * Loads further pages of a list, one at a time. Returns the properties of a `NextPageLoader`. `requestPage` requests
 * the next page, and is undefined if there is none. A failure is forgotten when the list changes, for example its
 * order.
 */
export function useNextPage(
  list: unknown,
  requestPage: (() => Promise<unknown>) | undefined,
): NextPageLoaderProps {
  const [isLoading, setLoading] = useState(false);
  const isRequesting = useRef(false);
  const [failed, setFailed] = useState<{ list: unknown }>();
  async function load() {
    if (!requestPage || isRequesting.current) return;
    isRequesting.current = true;
    setLoading(true);
    try {
      await requestPage();
      setFailed(undefined);
    } catch {
      setFailed({ list });
    } finally {
      isRequesting.current = false;
      setLoading(false);
    }
  }
  return { isLoading, hasFailed: !!requestPage && !!failed && failed.list === list, load };
}
