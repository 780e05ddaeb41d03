import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

export interface GraphSize {
  /** "small" leaves room for other content. */
  size?: 'small' | 'large';
}

const { deviceWidth, deviceHeight, IS_TABLET } = deprecatedVars;

export function getWidth({ size }: GraphSize): number {
  if (IS_TABLET) return 0.8 * deviceWidth;
  return size === 'small' ? 0.9 * deviceWidth : deviceWidth;
}

export function getHeight({ size }: GraphSize): number {
  return (size === 'small' && !IS_TABLET ? 0.33 : 0.4) * deviceHeight;
}

/** Returns the height of the placeholder. It is lower than the graph, because two lines of text are above it. */
export function getLoaderHeight({ size }: GraphSize): number {
  if (IS_TABLET) return 0.9 * getHeight({ size });
  return (size === 'small' ? 0.8 : 0.95) * getHeight({ size });
}
