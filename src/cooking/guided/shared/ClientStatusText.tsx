/*
 * Shows and announces the state of the cloud connection. A timer hides the connected state after
 * `CONNECTED_MS`, while the other states stay until the status changes.
 */
import { useEffect, useState } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { Typography } from '@/ui/design/theme/Typography';

const CONNECTED_MS = 2000;

const texts = {
  [ClientStatus.DISCONNECTED]: 'Cloud Connection Failed',
  [ClientStatus.CONNECTING]: 'Checking Smart Device...',
  [ClientStatus.CONNECTED]: 'Connected',
};

/** Status of the app's connection to the cloud. "Connected" disappears after a moment. */
export function ClientStatusText() {
  const status = useAppSelector(clientStatusSelector);
  const [hiddenStatus, setHiddenStatus] = useState<string>();
  useEffect(() => {
    // Forgets the hidden status on each change, so a second connection shows its text again.
    setHiddenStatus(undefined);
    if (status !== ClientStatus.CONNECTED) return;
    const timer = setTimeout(() => setHiddenStatus(status), CONNECTED_MS);
    // Without this, a timer from an earlier connection could hide the text of a new one too soon.
    return () => clearTimeout(timer);
  }, [status]);
  // Once hidden, the text is undefined for the announcement as well as for the display.
  const text = hiddenStatus === status ? undefined : texts[status];
  useAnnounceMessage(text);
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
