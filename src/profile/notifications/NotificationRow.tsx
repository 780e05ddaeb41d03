/*
 * Shows one notification as a card that can be pressed or swiped. The row holds no state of its
 * own: it passes the link or the id to the callbacks, and the parent opens or deletes.
 */
import { memo } from 'react';
import type { CookingCategory } from '@/base/catalogue/cookingCategory';
import { ListIconCard } from '@/history/lists/ListIconCard';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import type { AppLinkData } from '@/platform/push/types';
import type { NotificationItem } from '@/state/notification/types';
import { DeprecatedListCard } from '@/ui/shared/listCard/DeprecatedListCard';
import { SwipeActionRow } from '@/ui/shared/lists/SwipeActionRow';
import { useTimeAgo } from '@/ui/shared/useTimeAgo';

interface Props {
  item: NotificationItem;
  onOpen: (link: AppLinkData) => void;
  onDelete: (id: string) => void;
}

function getCategory({ category }: NotificationItem): CookingCategory | undefined {
  // Accepts a number as well as a text: 3 and '3' both give 3. A missing category becomes an empty
  // string, which parses to NaN and so to undefined. Whether the number is a known category isn't
  // checked here.
  const number = Number.parseInt(String(category ?? ''), 10);
  return Number.isNaN(number) ? undefined : (number as CookingCategory);
}

/** Row of a notification. A press opens what it is about. Swiping reveals the button that deletes it. */
export const NotificationRow = memo(function NotificationRow({ item, onOpen, onDelete }: Props) {
  // The default only replaces undefined, so that the link's fields can be read below.
  const { notification_id, title, body, created_at, image, notification_data: link = {} } = item;
  const getAccessibleName = useAccessibilityNames();
  const age = useTimeAgo(created_at);
  // Without a type or an address there is nothing to open, so the card is disabled but can still
  // be swiped.
  const canOpen = Boolean(link.type || link.url);
  return (
    <SwipeActionRow
      rightActions={[
        {
          icon: 'delete',
          color: 'danger',
          label: `${getAccessibleName('delete')}: ${title}`,
          onPress: () => onDelete(notification_id),
        },
      ]}
    >
      <DeprecatedListCard
        isCenter={true}
        title={title}
        description={body}
        caption={age}
        meta={<ListIconCard cookingCategory={getCategory(item)} data={{ ...link, imageSource: image }} />}
        disabled={!canOpen}
        onPress={() => onOpen(link)}
      />
    </SwipeActionRow>
  );
});
