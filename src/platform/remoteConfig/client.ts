import { createFirebaseClient } from './firebaseClient';
import type { RemoteConfigClient } from './types';

export async function connect(): Promise<RemoteConfigClient> {
  const library = await import('@react-native-firebase/remote-config');
  return createFirebaseClient(library, library.getRemoteConfig());
}
