import type { ComponentProps } from 'react';
import { Typography } from '@/ui/design/theme/Typography';

/** A text only for screen readers. Use it where other users see the same information in another form. */
export const SpokenText = (props: ComponentProps<typeof Typography>) => (
  <Typography {...props} style={unseen} />
);

// Style of a text that nobody sees. It keeps a size and some opacity, because screen readers skip views without them.
const unseen = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  color: 'transparent',
} as const;
