import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';

/** Turns a limit of lines into one that leaves a text the same room when the user enlarges it. */
export function useLines(): (lines: number) => number {
  const growth = useTextGrowth();
  return (lines) => Math.ceil(lines * growth);
}
