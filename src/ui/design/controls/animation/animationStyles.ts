import { makeStyles } from '@/ui/design/theme/makeStyles';

/**
 * By default an animation is square and as wide as its container. With an absolute position it has no size of its own.
 */
export const useStyles = makeStyles((_theme, { isEmpty }: { isEmpty: boolean }) => ({
  root: isEmpty ? {} : { width: '100%', aspectRatio: 1, overflow: 'hidden' },
  overlay: { overflow: 'hidden' },
}));
