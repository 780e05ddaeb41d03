import { StatusBar } from '@/ui/design/theme/StatusBar';

/** What lives beside the screens for the whole run. */
export function RootOverlays() {
  return <StatusBar />;
}
