/*
 * Binds the permission checks to one role, and keeps the same functions until the role changes.
 */
import { useMemo } from 'react';
import { canRead, canWrite } from './permissions';

export function useRolePermission({ role }: { role: string | undefined }) {
  return useMemo(
    () => ({
      canRead: (key: string) => canRead(key, role),
      canWrite: (key: string) => canWrite(key, role),
    }),
    [role],
  );
}
