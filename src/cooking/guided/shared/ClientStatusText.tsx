import { useEffect, useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { Typography } from '@/ui/design/theme/Typography';

const CONNECTED_MS = 2000;

const texts = {
  [ClientStatus.DISCONNECTED]: 'Cloud Connection Failed',
  [ClientStatus.CONNECTING]: 'Checking Smart Device...',
  [ClientStatus.CONNECTED]: 'Connected',
};

/** How the app's link to the cloud stands. That it stands is told for a moment. */
export function ClientStatusText() {
  const status = useAppSelector(clientStatusSelector);
  const [settled, setSettled] = useState<string>();
  useEffect(() => {
    setSettled(undefined);
    if (status !== ClientStatus.CONNECTED) return;
    const timer = setTimeout(() => setSettled(status), CONNECTED_MS);
    return () => clearTimeout(timer);
  }, [status]);
  const text = settled === status ? undefined : texts[status];
  useSpokenMessage(text);
  if (!text) return null;
  return (
    <Typography
      variant="caption"
      color={status === ClientStatus.DISCONNECTED ? 'danger' : 'text'}
      textAlign="center"
      role="status"
      aria-live="polite"
    >
      {text}
    </Typography>
  );
}
