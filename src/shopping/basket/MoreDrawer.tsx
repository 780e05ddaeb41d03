/*
 * Shows the basket's menu in a drawer and reports the chosen row by its key; the caller decides
 * what the key does. A press first asks the caller to close the drawer. The choice is then
 * reported at once or, for rows with waitsForDrawer, kept in a ref until the drawer says that it
 * has closed.
 */
import { useRef } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import type { ColorName } from '@/ui/design/tokens/colors';

/**
 * The values are also translation keys: the drawer passes them to `t` to get the titles of its
 * rows.
 */
export const ListItemEnum = {
  BasketHistory: 'basketHistory',
  ShareIngredient: 'shareIngredient',
  CollapseRecipes: 'collapseRecipes',
  OpenRecipes: 'openRecipes',
  EmptyBasket: 'emptyBasket',
} as const;
/**
 * Follows ListItemEnum by itself, but a new value gets a row only once it is added to listItems.
 */
export type BasketMenuItemKey = (typeof ListItemEnum)[keyof typeof ListItemEnum];

interface ListItem {
  key: BasketMenuItemKey;
  icon: AnyIconName;
  color?: ColorName;
  /**
   * If set, the row is disabled while the user is offline.
   */
  needsInternet?: boolean;
  /** Whether the drawer must close first, because the action opens a share sheet or a dialog. */
  waitsForDrawer?: boolean;
}

/**
 * The rows appear in this order.
 */
const listItems: readonly ListItem[] = [
  { key: ListItemEnum.BasketHistory, icon: 'shopList', needsInternet: true },
  { key: ListItemEnum.ShareIngredient, icon: 'share', waitsForDrawer: true },
  { key: ListItemEnum.CollapseRecipes, icon: 'collapseAll' },
  { key: ListItemEnum.OpenRecipes, icon: 'expandAll' },
  {
    key: ListItemEnum.EmptyBasket,
    icon: 'minusCircle',
    color: 'error',
    needsInternet: true,
    waitsForDrawer: true,
  },
];

interface Props {
  isOpen: boolean;
  isBasketEmpty: boolean;
  isOffline: boolean;
  onChoose: (item: BasketMenuItemKey) => void;
  /** Called when a row is pressed, or the drawer is dismissed. */
  onClose: () => void;
  /**
   * Called when the drawer has closed, before a waiting choice is reported.
   */
  onClosed: () => void;
}

export function MoreDrawer({ isOpen, isBasketEmpty, isOffline, onChoose, onClose, onClosed }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  // A ref, because the value is never drawn and a change needs no render.
  const waiting = useRef<BasketMenuItemKey>(undefined);

  function choose({ key, waitsForDrawer }: ListItem) {
    onClose();
    if (waitsForDrawer) waiting.current = key;
    else onChoose(key);
  }
  // Runs after a press as well as after a dismissal. For a dismissal this is the call that tells
  // the caller to close; after a press onClose has already run, so it must tolerate a second call.
  function finish() {
    onClose();
    onClosed();
    const chosen = waiting.current;
    // Cleared before the choice is reported, so that dismissing the drawer later can't repeat it.
    waiting.current = undefined;
    if (chosen) onChoose(chosen);
  }

  return (
    <DeprecatedDrawer isOpen={isOpen} onClosed={finish} title={t('title')} size="small" overflowSize="large">
      {listItems.map((item) => {
        const { key, icon, color = 'text', needsInternet } = item;
        // An empty basket leaves only the history enabled. The history needs the internet, so an
        // empty basket without a connection disables every row.
        const isDisabled =
          (isBasketEmpty && key !== ListItemEnum.BasketHistory) || (needsInternet === true && isOffline);
        return (
          <DeprecatedListItem
            key={key}
            role="button"
            title={t(key)}
            titleVariant="subhead1"
            titleTextTransform="none"
            color={color}
            hasPadding={true}
            disabled={isDisabled}
            actionElement={<DeprecatedIcon name={icon} size={24} color={color} />}
            onPress={() => choose(item)}
          />
        );
      })}
    </DeprecatedDrawer>
  );
}
