/*
 * Shows one help entry as a pressable row that cuts its text after five lines and keeps the arrow
 * at the top.
 */
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

interface Props {
  text?: string;
  onPress: () => void;
}

/** A question or problem in a list. */
export const HelpEntryRow = ({ text, onPress }: Props) => (
  <DeprecatedListItem
    description={text}
    descriptionVariant="body2"
    numberOfLines={5}
    hasArrow={true}
    arrowAligned="flex-start"
    hasPadding={true}
    onPress={onPress}
  />
);
