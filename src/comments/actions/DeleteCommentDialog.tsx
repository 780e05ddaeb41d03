/*
 * Asks for confirmation before a comment is deleted. A press on the backdrop counts as cancelling,
 * and the parent has to close the dialog through `isOpen`.
 */
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  isOpen: boolean;
  onCancel: () => void;
  onDelete: () => void;
}

export const DeleteCommentDialog = ({ isOpen, onCancel, onDelete }: Props) => (
  <DeprecatedModal
    isOpen={isOpen}
    size="small"
    title="Are you sure you want to delete this comment?"
    description="This action cannot be undone."
    onBackdropPress={onCancel}
    buttons={[
      { text: 'CANCEL', onPress: onCancel },
      { text: 'DELETE', color: 'danger', onPress: onDelete },
    ]}
  />
);
