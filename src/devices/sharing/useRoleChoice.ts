import { useState } from 'react';
import { SharedDevicePermission } from '@/cloud/graphql/enums';
import type { Share } from './shareRecord';

/**
 * Returns the role that a drawer shows and sends: the one that the owner has chosen there, otherwise the user's current
 * role.
 */
export function useRoleChoice(share: Share | undefined) {
  const [choice, setRole] = useState<SharedDevicePermission>();
  const role = choice ?? share?.permission ?? SharedDevicePermission.View;
  return { role, setRole, isNew: choice !== undefined && choice !== share?.permission };
}
