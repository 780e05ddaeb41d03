/*
 * Maps the given actions to list items, using one color for both the title and the icon and
 * handing each press to the action's own callback.
 */
import type { ComponentProps } from 'react';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

type IconProps = ComponentProps<typeof DeprecatedIcon>;

interface CommentActionsProps {
  actions: readonly {
    /**
     * Also serves as the React key, so two actions in the same drawer can't share a title.
     */
    title: string;
    icon: IconProps['name'];
    color: 'text' | 'danger';
    onPress: () => void;
  }[];
}

/** Rows of a drawer, one for each action of a comment. */
export const CommentActions = ({ actions }: CommentActionsProps) =>
  actions.map(({ title, icon, color, onPress }) => (
    <DeprecatedListItem
      key={title}
      role="button"
      title={title}
      titleVariant="subhead1"
      titleTextTransform="none"
      color={color}
      hasPadding={true}
      meta={<DeprecatedIcon name={icon} size={24} color={color} />}
      onPress={onPress}
    />
  ));
