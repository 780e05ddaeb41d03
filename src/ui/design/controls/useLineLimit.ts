import { useTextScale } from '@/ui/design/controls/useTextScale';

/**
 * Returns a function that raises a maximum number of lines if the user has enlarged texts. So the same text still fits.
 */
export function useLineLimit(): (lines: number) => number {
  const growth = useTextScale();
  return (lines) => Math.ceil(lines * growth);
}
