import { SharedDeviceRemoveDocument } from '@/cloud/graphql/documents/sharing';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { SharedAccessModalBase } from './SharedAccessModalBase';

/** Asks before the owner takes an appliance from somebody. */
export const RevokeAccessModal = (props: DialogProps['RevokeAccessModal']) => (
  <SharedAccessModalBase
    {...props}
    mutation={SharedDeviceRemoveDocument}
    translationKey="revokeAccessModal"
  />
);
