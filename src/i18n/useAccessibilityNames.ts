import { useTranslation } from './useTranslation';

/** Returns the accessibility names of controls that show only a picture. */
export const useAccessibilityNames = () => useTranslation('common', { keyPrefix: 'spoken' }).t;
