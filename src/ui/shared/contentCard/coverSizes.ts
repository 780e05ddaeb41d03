import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

export type CardSize = 'small' | 'medium' | 'large' | 'xLarge';

interface Sized {
  size?: CardSize;
}

export const getCoverWidth = ({ size }: Sized): number => deprecatedVars.w(size === 'xLarge' ? 343 : 327);

/** Width to height. */
export function getCoverAspectRatio({ size }: Sized): number {
  if (size === 'xLarge') return 1.78;
  return deprecatedVars.IS_TABLET && size !== 'medium' ? 2.1 : 1.7;
}
