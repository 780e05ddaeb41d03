import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';

/**
 * Returns a function that raises a maximum number of lines if the user has enlarged texts. So the same text still fits.
 */
export function useLineLimit(): (lines: number) => number {
  const growth = useTextGrowth();
  return (lines) => Math.ceil(lines * growth);
}
