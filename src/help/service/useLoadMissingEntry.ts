import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from '@/i18n/useTranslation';

interface Request {
  loading: boolean;
  data?: readonly unknown[];
}

const isFilled = (data: readonly unknown[]) => data.length > 0;

/**
 * Loads an entry when its screen opens, unless it is already loaded. Repeats this when the id or the language changes.
 */
export function useLoadMissingEntry(
  id: string,
  request: Request | undefined,
  load: () => void,
  hasEntry: (data: readonly unknown[]) => boolean = isFilled,
): void {
  const { language } = useTranslation().i18n;
  const loadIfMissing = useEffectEvent((_id: string, _language: string) => {
    const isLoaded = request?.data && hasEntry(request.data);
    if (!isLoaded && !request?.loading) load();
  });
  useEffect(() => loadIfMissing(id, language), [id, language]);
}
