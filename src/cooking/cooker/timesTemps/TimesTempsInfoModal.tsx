/*
 * Lists the choices of a section in a modal, each with its name in capitals, its description and
 * its icon if it has one. The number of choices sets the size of the modal, and a long list
 * scrolls inside it. The caller owns the open state and must clear it in closeModal.
 */
import { ScrollView } from 'react-native';
import { resizeIcon } from '@/cloud/graphql/media/images';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { ModalSize } from '@/ui/design/legacy/modalStyles';
import { Tips } from '@/ui/shared/cards/Tips';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  isOpen: boolean;
  closeModal: () => void;
  childrenNodes?: readonly CalculatorAppTree[];
  title?: string;
}

/**
 * A constant, so that renders without nodes share one array.
 */
const NO_NODES: readonly CalculatorAppTree[] = [];
/**
 * Sizes by number of choices. Four or more have no entry and fall back to large.
 */
const sizes: Readonly<Record<number, ModalSize>> = { 0: 'small', 1: 'small', 2: 'small', 3: 'medium' };

/** Explains the choices of a section. */
export function TimesTempsInfoModal({ isOpen, closeModal, childrenNodes = NO_NODES, title }: Props) {
  return (
    <DeprecatedModal
      isOpen={isOpen}
      onBackdropPress={closeModal}
      title={title}
      size={sizes[childrenNodes.length] ?? 'large'}
      hasSidePadding={false}
    >
      <ScrollView alwaysBounceVertical={false}>
        {childrenNodes.map(({ name, icon, data }) => (
          <Tips
            key={name}
            content={`${name.toUpperCase()} ${data?.info_description ?? ''}`}
            icon={icon ? { uri: resizeIcon(icon) } : undefined}
            disabled={true}
            hasBorder={false}
          />
        ))}
      </ScrollView>
    </DeprecatedModal>
  );
}
