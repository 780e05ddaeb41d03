import { useEffect } from 'react';
import { migrateAndRestore } from './storageMigration';
import { persistor } from './store';

/** Restores the stored state. First moves the data of an old version, if there is any. */
export function useStorageMigration(): void {
  useEffect(() => {
    migrateAndRestore(persistor);
  }, []);
}
