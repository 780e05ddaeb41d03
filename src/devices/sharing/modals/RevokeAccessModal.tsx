/*
 * Uses the same mutation as deleting an invitation, but with the texts for taking away access that
 * was already granted.
 */
import { SharedDeviceRemoveDocument } from '@/cloud/graphql/documents/sharing';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { SharedAccessModalBase } from './SharedAccessModalBase';

export const RevokeAccessModal = (props: DialogProps['RevokeAccessModal']) => (
  <SharedAccessModalBase
    {...props}
    mutation={SharedDeviceRemoveDocument}
    translationKey="revokeAccessModal"
  />
);
