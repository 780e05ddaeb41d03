import type { ComponentProps } from 'react';
import { Typography } from '@/ui/design/theme/Typography';

/** Words for those who hear the app, where others see by something else what they say. */
export const UnseenText = (props: ComponentProps<typeof Typography>) => (
  <Typography {...props} style={unseen} />
);

// What is wholly transparent or has no size isn't read out.
const unseen = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  color: 'transparent',
} as const;
