/*
 * Lists the choices made so far as rows, with the level of open choices below them, or a failure
 * message in place of both. A press on a row calls unselectNode, and a choice in the level calls
 * selectNode; the new state then comes back through calculatorState. When a choice is added, an
 * effect waits for the layout and scrolls to the end if the next level wouldn't fit. The level is
 * keyed by the current node's id, so its open dialogs don't carry over to the next level.
 */
import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { CalculatorLevel } from './CalculatorLevel';
import { SelectedCard } from './SelectedCard';
import type { TimesTempsActions, TimesTempsState } from './useCalculatorById';

interface Props {
  deviceId: string;
  probeAddress: string | undefined;
  calculatorState: TimesTempsState;
  calculatorActions: TimesTempsActions;
  /** Set if the presets or the next choices couldn't be loaded. */
  failure: RetryState | undefined;
  openReconnectModal: (() => void) | undefined;
}

/** Heights in points that the next choices need below the earlier ones: as cards, and as a carousel. */
const LEVEL_HEIGHT = 200;
const CAROUSEL_LEVEL_HEIGHT = 385;
/** Time in ms to wait for the layout before scrolling. The layout takes longer when the page has just opened. */
const LAYOUT_WAIT_MS = 300;
const OPEN_MS = 1000;

/** The user's choices so far, and the next choices below them. */
export function CalculatorTree({ calculatorState, calculatorActions, failure, ...props }: Props) {
  const { selectedNodes, currentNode, currentNodeChildren, isLoading } = calculatorState;
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const styles = useStyles();
  const list = useRef<ComponentRef<typeof DrawerScrollView>>(null);
  // Measured by the two onLayout handlers. A ref is enough, because the heights are needed when
  // the timer fires and a change needn't render anything.
  const heights = useRef({ page: 0, choices: 0 });

  // As an effect event it sees the latest children when the timer fires, though the effect depends
  // on the count alone. Children that arrive during the wait are therefore taken into account.
  const showLevel = useEffectEvent(() => {
    const isCarousel = currentNodeChildren[0]?.section_type === 'carousel';
    // With 300 points of choices on a page of 600, cards need 500 and nothing moves, but a
    // carousel needs 685 and the list scrolls.
    const needed = heights.current.choices + (isCarousel ? CAROUSEL_LEVEL_HEIGHT : LEVEL_HEIGHT);
    if (needed > heights.current.page) list.current?.scrollToEnd({ animated: true });
  });
  // Undefined until the effect has first run, which tells the opening of the page from a later
  // choice.
  const lastCount = useRef<number>(undefined);
  const count = selectedNodes.length;
  useEffect(() => {
    const last = lastCount.current;
    lastCount.current = count;
    // Going from 3 choices to 2 doesn't scroll. Neither does opening without choices, because the
    // missing last count is taken as 0.
    if (count <= (last ?? 0)) return;
    const timer = setTimeout(() => showLevel(), last === undefined ? OPEN_MS : LAYOUT_WAIT_MS);
    // Drops a pending scroll if the count changes again during the wait or the page closes.
    return () => clearTimeout(timer);
  }, [count]);

  return (
    <DrawerScrollView
      ref={list}
      refreshControl={
        <RefreshControlLoader refreshing={isLoading && !failure} onRefresh={calculatorActions.refresh} />
      }
      onLayout={({ nativeEvent }) => {
        heights.current.page = nativeEvent.layout.height;
      }}
      contentContainerStyle={styles.content}
    >
      {failure ? (
        <LoadFailure {...failure} text={t('pageFailed')} />
      ) : (
        <>
          <View
            onLayout={({ nativeEvent }) => {
              heights.current.choices = nativeEvent.layout.height;
            }}
          >
            {selectedNodes.map((node) => (
              <SelectedCard key={node.node_id} node={node} onPress={calculatorActions.unselectNode} />
            ))}
          </View>
          {currentNode && (
            <CalculatorLevel
              key={currentNode.node_id}
              {...props}
              nodes={currentNodeChildren}
              selectNode={calculatorActions.selectNode}
              isLoadingNodes={calculatorState.isLoadingNodes}
              promptsDoNotShowAgain={calculatorState.promptsDoNotShowAgain}
            />
          )}
        </>
      )}
    </DrawerScrollView>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { paddingBottom: spacing.m } }));
