import type { PropsWithChildren } from 'react';
import { useIsPainted } from './useIsPainted';

/** What nobody sees at first, as a closed drawer, comes when the rest of the page is there: it would hold it up. */
export const AfterPaint = ({ children }: PropsWithChildren) => useIsPainted() && children;
