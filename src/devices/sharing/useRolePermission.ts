import { useMemo } from 'react';
import { canRead, canWrite } from './permissions';

/** What a person with this role on an appliance sees of it, and may use. */
export function useRolePermission({ role }: { role: string | undefined }) {
  return useMemo(
    () => ({
      canRead: (key: string) => canRead(key, role),
      canWrite: (key: string) => canWrite(key, role),
    }),
    [role],
  );
}
