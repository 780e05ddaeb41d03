/*
 * Shows the running cooks as a horizontal row of cards under a heading. A selector reduces the
 * process state to a sorted list of keys, and the row renders one card for each key. The card then
 * reads its own cook from the store by that key, so the row itself depends on which cooks are
 * listed and in what order, not on their details. A press on a card opens the progress drawer with
 * the id of the cook.
 */
import { memo, useEffect, useMemo, useRef } from 'react';
import { FlatList, type ListRenderItem } from 'react-native';
import Animated, { FadeInUp, FadeOutUp } from 'react-native-reanimated';
import { shallowEqual } from 'react-redux';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { CardErrorBoundary } from '@/cookControl/CardErrorBoundary';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { getReservedCookerId } from '@/state/guidedCookingV2/reservedCooker';
import { getCookId, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ProgressListItem } from './ProgressListItem';

/**
 * Whether to show a cook. Two kinds are hidden:
 * - Guided recipes that are still being fetched. They have no name yet.
 * - Recipe documents (recipes with the commands for their appliances) that use no appliance at the moment.
 */
function isListed(state: RootState, process: CookProcess): boolean {
  const { type, recipeName, deviceId } = process;
  // This check comes first and decides alone, so a document without a name is still listed while
  // it uses or reserves an appliance.
  if (isDocumentCook(process)) return !!(deviceId || getReservedCookerId(state, process));
  return type !== COOKING_CATEGORY.GUIDED_COOKING || !!recipeName;
}

/** Returns the keys of the cooks to show, newest first. */
const getListedCooks = (state: RootState): string[] =>
  Object.entries<CookProcess | undefined>(uniqueProcessesSelector(state))
    .flatMap(([key, process]) =>
      process && isListed(state, process) ? [{ key, createdAt: process.createdAt ?? 0 }] : [],
    )
    .sort((first, second) => second.createdAt - first.createdAt)
    .map(({ key }) => key);

/** A row with all running cooks. */
export const InProgress = memo(function InProgress() {
  const { t } = useTranslation('components', { keyPrefix: 'inProgress' });
  const styles = useStyles();
  // The selector builds a new array on each call, so shallowEqual compares the keys one by one.
  // Without it, every change in the store would render the row again. A cook without createdAt
  // counts as 0 and goes to the end.
  const keys = useAppSelector(getListedCooks, shallowEqual);
  const row = useRef<FlatList<string>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls back when the number of cooks changes
  useEffect(() => {
    row.current?.scrollToOffset({ offset: 0, animated: false });
  }, [keys.length]);
  return (
    <Animated.View entering={FadeInUp} exiting={FadeOutUp} style={styles.strip}>
      {keys.length > 0 && (
        <Typography
          role="heading"
          aria-level={2}
          variant="title3"
          mode="bold"
          color="textPrimary"
          style={styles.title}
        >
          {t('title')}
        </Typography>
      )}
      <FlatList
        ref={row}
        horizontal={true}
        data={keys}
        keyExtractor={getKey}
        renderItem={renderCook}
        showsHorizontalScrollIndicator={false}
        style={styles.row}
        contentContainerStyle={styles.cards}
      />
    </Animated.View>
  );
});

/**
 * Both functions live outside the component, so the list gets the same ones on each render.
 */
const getKey = (key: string) => key;
/**
 * The boundary is inside the row, around one card, so that a card that throws doesn't take the
 * others down.
 */
const renderCook: ListRenderItem<string> = ({ item }) => (
  <CardErrorBoundary>
    <Cook id={item} />
  </CardErrorBoundary>
);

/** Card of one cook. Selects the cook itself, so that a report re-renders only this card. */
const Cook = memo(function Cook({ id }: { id: string }) {
  const process = useAppSelector((state) => uniqueProcessesSelector(state)[id]);
  const reservedCookerId = useAppSelector((state) => getReservedCookerId(state, process));
  // A cook without its own appliance gets the reserved one, so the card can treat both kinds
  // alike. The copy is memoized, because a new object on each render would defeat the memo of the
  // card.
  const shown = useMemo(
    () => process && { ...process, deviceId: process.deviceId ?? reservedCookerId },
    [process, reservedCookerId],
  );
  return (
    shown && (
      <Fade style={cookStyle}>
        <ProgressListItem process={shown} handleSelectCard={openDrawer} />
      </Fade>
    )
  );
});

const cookStyle = { flexGrow: 1 } as const;

/**
 * Passes the id and not the cook, because the drawer selects the cook itself and so follows its
 * later changes.
 */
function openDrawer(process: CookProcess) {
  modalPortal.show('ProgressDrawer', { sessionId: String(getCookId(process) ?? '') });
}

/**
 * A scroll view grows by default, so flexGrow 0 keeps the row as high as its cards.
 */
const useStyles = makeStyles(({ spacing }) => ({
  strip: { gap: spacing.s },
  title: { marginHorizontal: spacing.sm },
  row: { flexGrow: 0 },
  cards: { gap: spacing.s, paddingHorizontal: spacing.sm },
}));
