import { useTranslation } from './useTranslation';

/** What controls are called that show only a picture: mostly screen readers say it. */
export const useSpokenNames = () => useTranslation('common', { keyPrefix: 'spoken' }).t;
