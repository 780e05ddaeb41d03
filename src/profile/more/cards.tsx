import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { CurrentBasketDocument } from '@/cloud/graphql/documents/baskets';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useAppSelector } from '@/state/access/hooks';
import { isShopMissingSelector, userIdSelector } from '@/state/auth/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { LabelCard, type LabelCardProps } from '@/ui/shared/cards/LabelCard';
import { getPreferenceApplianceIcon, type MenuKey, type NavInfo, navInfoMap } from './menu';
import { isOpenShare } from './pendingShares';

interface CardProps extends Omit<LabelCardProps, 'title'> {
  entry: NavInfo;
  /** Takes the place of the entry's own. */
  screen?: NavInfo['screen'];
}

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

/** Others offer their appliances at any time, so the list is read again whenever somebody looks at it. */
function useHasOpenShare(): boolean {
  const userId = useAppSelector(userIdSelector);
  const query = useQuery(GetSharedDevicesDocument, {
    variables: { status: [SharedDeviceStatus.Pending] },
    fetchPolicy: 'cache-and-network',
  });
  useQueryFailure(query);
  const { data, refetch } = query;
  const isFocused = useRef(false);
  const wasRead = useRef(false);

  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      // The first time, the query has just been sent.
      if (wasRead.current) refetch().catch(() => undefined);
      wasRead.current = true;
      return () => {
        isFocused.current = false;
      };
    }, [refetch]),
  );
  useAppStateChanged(
    (change) => {
      if (isFocused.current && ACTIVE_APP_STATE.includes(change)) refetch().catch(() => undefined);
    },
    [refetch],
  );

  const now = Date.now();
  return (data?.sharedDevices?.shared_devices ?? []).some((share) => isOpenShare(share, userId, now));
}

function AppliancesCard({ entry }: CardProps) {
  const icon = useAppSelector((state) => getPreferenceApplianceIcon(uniqueDevicesSelector(state)));
  const { t } = useTranslation('components', { keyPrefix: 'sharedApplianceListItem' });
  return <EntryCard entry={entry} icon={icon} badge={useHasOpenShare() ? t('pending') : undefined} />;
}

/** The basket belongs to a grocery platform, which is chosen first. */
function BasketCard({ entry }: CardProps) {
  const isShopMissing = useAppSelector(isShopMissingSelector);
  const query = useQuery(CurrentBasketDocument, {
    fetchPolicy: 'cache-and-network',
    notifyOnNetworkStatusChange: true,
  });
  useQueryFailure(query);
  return (
    <EntryCard
      entry={entry}
      screen={isShopMissing ? SCREENS.SELECT_SHOPPING_PLATFORM : entry.screen}
      iconCount={query.data?.currentBasket?.ingredients?.length}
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
