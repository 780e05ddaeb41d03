import { useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import {
  GetCookingHistoryDocument,
  GetCookingHistoryUsersDocument,
} from '@/cloud/graphql/documents/cookingHistory';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { SectionListLoader } from '@/ui/shared/lists/SectionListLoader';
import { TopTabBar } from '@/ui/shared/lists/TopTabBar';
import { OnlineArea, useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { PAGE_SIZE } from './CookList';
import { JoinedCooks } from './JoinedCooks';
import { MyCooks } from './MyCooks';

/** Delays the lists, so that they don't appear while the screen is still sliding in. */
const SLIDE_MS = 500;
const asMany = (shown: readonly unknown[] = []) => ({ limit: Math.max(PAGE_SIZE, shown.length) });
const newest = { variables: { limit: PAGE_SIZE }, freshness: 'current' } as const;

/** Screen with two lists: the user's own past cooks, and other users' cooks that the user has joined. */
function CookingHistory() {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  const styles = useStyles();
  const [index, setIndex] = useState(0);
  const [isStarting, setStarting] = useState(true);
  useEffect(() => {
    const timer = setTimeout(setStarting, SLIDE_MS, false);
    return () => clearTimeout(timer);
  }, []);
  // Send the queries here. The two lists read the results from the cache.
  const own = useQuery(GetCookingHistoryDocument, {
    ...newest,
    getReloadVariables: ({ cookingHistory }) => asMany(cookingHistory?.cooking_history),
  });
  const joined = useQuery(GetCookingHistoryUsersDocument, {
    ...newest,
    getReloadVariables: ({ cookingHistoryUsers }) => asMany(cookingHistoryUsers?.cooking_history_users),
  });
  const hasFailed = !!useQueryFailure(joined);
  const tabs = useMemo(
    () => [
      { key: 'myCooks', title: t('myCooks'), component: MyCooks },
      { key: 'joinedCooks', title: t('joinedCooks'), component: JoinedCooks },
    ],
    [t],
  );

  const renderLists = () => {
    if (isStarting || own.loading || (joined.loading && !hasFailed)) return <SectionListLoader />;
    return joined.data?.cookingHistoryUsers?.total ? (
      <TopTabBar key={i18n.language} tabs={tabs} index={index} setIndex={setIndex} />
    ) : (
      <MyCooks />
    );
  };
  return (
    <View style={styles.screen}>
      <NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />
      <OnlineArea>{renderLists()}</OnlineArea>
    </View>
  );
}

// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
export const CookingHistoryScreen = useNetworkAware(CookingHistory);

const useStyles = makeStyles(({ colors }) => ({ screen: { flex: 1, backgroundColor: colors.bgMain } }));
