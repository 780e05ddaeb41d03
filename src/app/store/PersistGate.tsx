/*
 * Renders nothing until the persistor reports that the state is restored, then renders the
 * children.
 */
import { type PropsWithChildren, useSyncExternalStore } from 'react';
import type { Persistor } from './persistence';

export function PersistGate({ persistor, children }: PropsWithChildren<{ persistor: Persistor }>) {
  const restored = useSyncExternalStore(persistor.subscribe, persistor.isRestored);
  return restored ? children : null;
}
