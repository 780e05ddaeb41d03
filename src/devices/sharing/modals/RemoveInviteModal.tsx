/*
 * Confirms the deletion of an invitation by giving the common dialog the mutation that removes a
 * share and matching texts.
 */
import { SharedDeviceRemoveDocument } from '@/cloud/graphql/documents/sharing';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { SharedAccessModalBase } from './SharedAccessModalBase';

export const RemoveInviteModal = (props: DialogProps['RemoveInviteModal']) => (
  <SharedAccessModalBase
    {...props}
    mutation={SharedDeviceRemoveDocument}
    translationKey="removeInviteModal"
  />
);
