import type { ReactNode } from 'react';
import { TORVEL_WEBSITE_URLS } from '@/base/websitePages';
import { openLink } from '@/platform/links/openLink';
import { Typography } from '@/ui/design/theme/Typography';

export const openProbeCompatibility = () => void openLink(TORVEL_WEBSITE_URLS.TOAF_PROBE_COMPATIBILITY);

export const textLink = (onPress: () => void) => (
  <Typography variant="headline" color="textAccent" onPress={onPress} />
);

export const HelpText = ({ children }: { children: ReactNode }) => (
  <Typography variant="headline" color="surfaceSecondary" textAlign="center">
    {children}
  </Typography>
);
