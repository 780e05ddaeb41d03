import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from '@/i18n/useTranslation';

interface Request {
  loading: boolean;
  data?: readonly unknown[];
}

const isFilled = (data: readonly unknown[]) => data.length > 0;

/**
 * Asks for an entry when its screen opens, unless it is held. The id names it, as an open screen may turn to another one.
 * In another language it is another entry.
 */
export function useMissing(
  id: string,
  request: Request | undefined,
  ask: () => void,
  isHeld: (data: readonly unknown[]) => boolean = isFilled,
): void {
  const { language } = useTranslation().i18n;
  const askIfMissing = useEffectEvent((_id: string, _language: string) => {
    const isThere = request?.data && isHeld(request.data);
    if (!isThere && !request?.loading) ask();
  });
  useEffect(() => askIfMissing(id, language), [id, language]);
}
