import type { PropsWithChildren } from 'react';
import { useIsPainted } from './useIsPainted';

/**
 * Renders its children only after the rest of the page has been painted. For views that are invisible at first, such as
 * a closed drawer, and would only delay the page.
 */
export const AfterPaint = ({ children }: PropsWithChildren) => useIsPainted() && children;
