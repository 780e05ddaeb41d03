/*
 * Renders a menu entry as a card, chosen by its key. `MenuCard` looks the entry up in `navInfoMap`
 * and picks a specialised component if there is one, or else the plain `EntryCard`. The
 * specialised components read the store and the service to add an icon, a badge or a count, and
 * then render `EntryCard` themselves. Title and navigation are therefore decided in one place.
 */
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useCurrentBasket } from '@/shopping/useCurrentBasket';
import { useAppSelector } from '@/state/access/hooks';
import { isShopMissingSelector, userIdSelector } from '@/state/auth/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { LabelCard, type LabelCardProps } from '@/ui/shared/cards/LabelCard';
import { getPreferenceApplianceIcon, type MenuKey, type NavInfo, navInfoMap } from './menu';
import { isShareAwaitingResponse } from './pendingShares';

interface CardProps extends Omit<LabelCardProps, 'title'> {
  entry: NavInfo;
  /** Screen to open instead of the entry's own screen. */
  screen?: NavInfo['screen'];
}

/**
 * `rest` is spread last, so an `icon` or `onPress` from the caller replaces the value set here.
 * Without a `screen`, a press does nothing.
 */
function EntryCard({ entry, screen = entry.screen, ...rest }: CardProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'preferences' });
  const navigation = useAppNavigation();
  return (
    <LabelCard
      icon={entry.icon}
      title={t(entry.key)}
      onPress={() => screen && navigation.navigate(screen)}
      {...rest}
    />
  );
}

/**
 * Whether another user has offered to share an appliance and waits for a response. Always asks the service, because new
 * offers can arrive at any time.
 */
function useHasUnansweredShare(): boolean {
  const userId = useAppSelector(userIdSelector);
  const query = useQuery(GetSharedDevicesDocument, {
    variables: { status: [SharedDeviceStatus.Pending] },
    freshness: 'current',
  });
  useQueryFailure(query);
  // Read once per render, so that every share is compared with the same moment.
  const now = Date.now();
  // Until data arrives the list is empty and the result is false, so no badge is shown on a guess.
  return (query.data?.sharedDevices?.shared_devices ?? []).some((share) =>
    isShareAwaitingResponse(share, userId, now),
  );
}

function AppliancesCard({ entry }: CardProps) {
  // The selector returns the icon's name, a plain string, so changes to the devices that lead to
  // the same icon yield an equal value.
  const icon = useAppSelector((state) => getPreferenceApplianceIcon(uniqueDevicesSelector(state)));
  const { t } = useTranslation('components', { keyPrefix: 'sharedApplianceListItem' });
  return <EntryCard entry={entry} icon={icon} badge={useHasUnansweredShare() ? t('pending') : undefined} />;
}

/** Card of the basket. The basket belongs to a grocery platform, so the user must choose one first. */
function BasketCard({ entry }: CardProps) {
  const isShopMissing = useAppSelector(isShopMissingSelector);
  // Until the basket is known, the card gets no count at all instead of a misleading 0.
  const { basket, isKnown } = useCurrentBasket();
  return (
    <EntryCard
      entry={entry}
      screen={isShopMissing ? SCREENS.SELECT_SHOPPING_PLATFORM : entry.screen}
      iconCount={isKnown ? basket.ingredients?.length : undefined}
    />
  );
}

const specialCards: Partial<Record<MenuKey, typeof EntryCard>> = {
  appliances: AppliancesCard,
  basket: BasketCard,
};

export function MenuCard({ name }: { name: MenuKey }) {
  const Card = specialCards[name] ?? EntryCard;
  return <Card entry={navInfoMap[name]} />;
}
