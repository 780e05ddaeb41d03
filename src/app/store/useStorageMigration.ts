import { useEffect } from 'react';
import { migrateAndRestore } from './storageMigration';
import { persistor } from './store';

/** Brings back what is stored, after moving it out of an older installation's store if need be. */
export function useStorageMigration(): void {
  useEffect(() => {
    migrateAndRestore(persistor);
  }, []);
}
