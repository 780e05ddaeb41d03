import { useMemo } from 'react';
import { canRead, canWrite } from './permissions';

/** Returns functions that check what a user with this role may see and use. */
export function useRolePermission({ role }: { role: string | undefined }) {
  return useMemo(
    () => ({
      canRead: (key: string) => canRead(key, role),
      canWrite: (key: string) => canWrite(key, role),
    }),
    [role],
  );
}
