/*
 * Starts the migration and the restore when the calling component mounts.
 */
import { useEffect } from 'react';
import { migrateAndRestore } from './storageMigration';
import { persistor } from './store';

export function useStorageMigration(): void {
  useEffect(() => {
    migrateAndRestore(persistor);
  }, []);
}
