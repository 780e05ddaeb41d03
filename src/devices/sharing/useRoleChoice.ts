import { useState } from 'react';
import { SharedDevicePermission } from '@/cloud/graphql/enums';
import type { Share } from './shareRecord';

/** The role that an owner's drawer shows and sends: the one chosen there, or else what the share has now. */
export function useRoleChoice(share: Share | undefined) {
  const [choice, setRole] = useState<SharedDevicePermission>();
  const role = choice ?? share?.permission ?? SharedDevicePermission.View;
  return { role, setRole, isNew: choice !== undefined && choice !== share?.permission };
}
