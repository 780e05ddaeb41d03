/*
 * Shows a choice already made as a row with its section and name, and reports its id when pressed
 * so that the caller can undo it. The right side holds the node's icon, or its display text in
 * capitals if it has no icon.
 */
import { memo } from 'react';
import { resizeIcon } from '@/cloud/graphql/media/images';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  node: CalculatorAppTree;
  /** Called with the choice's id to revert the choice. */
  onPress: (nodeId: string) => void;
}

const ICON_SIZE = 24;

/** Row that shows a choice of the user. */
export const SelectedCard = memo(function SelectedCard({ node, onPress }: Props) {
  // Only section_name gets a fallback in the label, which would otherwise read "undefined" for a
  // node without a section. For Rice in the section Type the label is "Type Rice".
  const { node_id, section_name, name, icon, display_text } = node;
  return (
    <DeprecatedListItem
      role="button"
      aria-label={`${section_name ?? ''} ${name}`}
      hasPadding={true}
      description={section_name}
      actionTitle={name}
      actionTitleSize="big"
      actionElement={
        icon ? (
          <ThemeImage
            source={{ uri: resizeIcon(icon) }}
            width={ICON_SIZE}
            height={ICON_SIZE}
            resizeMode="contain"
          />
        ) : (
          display_text && <Typography color="text">{display_text.toUpperCase()}</Typography>
        )
      }
      hasArrow={true}
      onPress={() => onPress(node_id)}
    />
  );
});
