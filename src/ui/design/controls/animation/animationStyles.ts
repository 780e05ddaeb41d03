import { makeStyles } from '@/ui/design/theme/makeStyles';

/** An animation is as wide as its place and square, unless the caller says otherwise or lays it over something. */
export const useStyles = makeStyles((_theme, { isEmpty }: { isEmpty: boolean }) => ({
  root: isEmpty ? {} : { width: '100%', aspectRatio: 1, overflow: 'hidden' },
  overlay: { overflow: 'hidden' },
}));
