/*
 * Shows one of three pages for finding a cooker preset, chosen by drawerType: the tree of choices,
 * the search, or the settings of the result. The choices themselves live in calculatorState and
 * are changed through calculatorActions, so they outlast this view. A finished choice or a
 * repeated earlier cook switches to the results, and closing the results goes back through
 * closeResults, which also undoes the choice. Chooser holds the search bar and swaps the tree and
 * the search below it. Being offline replaces the choosing pages, and any page that is still
 * loading, with a notice.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { CalculatorResults, type CalculatorResultsProps } from '@/cooking/cooker/results/CalculatorResults';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { setResultAnalytics } from '@/cooking/presets/resultAnalytics';
import { PresetsSearch } from '@/cooking/presets/search/PresetsSearch';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { CookAgainEntry } from '@/state/history/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { type RetryState, useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { SearchBar } from '@/ui/shared/forms/SearchBar';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { useFinished } from '@/ui/shared/useFinished';
import { CalculatorLoader } from './CalculatorLoader';
import { CalculatorTree } from './CalculatorTree';
import { CookAgainStrip } from './CookAgainStrip';
import type { CalculatorChoice, TimesTempsActions, TimesTempsState } from './useCalculatorById';

/**
 * The three omitted properties are filled in here from the current choice, so the parent can't
 * pass them.
 */
interface Props extends Omit<CalculatorResultsProps, 'selectedNodes' | 'result' | 'onSuccess'> {
  /** State of `useCalculatorById`. The parent component keeps it while this view is closed. */
  calculatorState: TimesTempsState;
  calculatorActions: TimesTempsActions;
}

const { TimesTemps, TimesTempsSearch, TimesTempsResults } = DrawerTypeEnum;
/**
 * One shared list, so the fallback doesn't create a new array on each render.
 */
const NO_ENTRIES: readonly CookAgainEntry[] = [];

/** Lets the user find a preset for the cooker: in a tree of choices, with a search, or among earlier cooks. */
export default function Calculator({ calculatorState, calculatorActions, ...props }: Props) {
  const { device, drawerType, setDrawerType } = props;
  const { selectedNodes, currentNode, resultNode, hasResult, cookAgain, isLoading, error } = calculatorState;
  // Nothing to show: there is neither a node to choose from nor an earlier choice.
  const isEmpty = !currentNode && selectedNodes.length === 0;
  // Handle failures only while the user is choosing: loading again would remove the settings of an open preset.
  const isChoosing = drawerType === TimesTemps || drawerType === TimesTempsSearch;
  // Having no error isn't enough. A load that ended without an error but left nothing to show
  // counts as failed too, while an empty state during loading doesn't.
  const hasFailed = isChoosing && (!!error || (!isLoading && isEmpty));
  const failure = useRetryOnFailure({ isLoading, hasFailed, load: calculatorActions.load });
  const modelNumber = device.device?.model_number ?? '';
  const styles = useStyles();
  // Anything other than true counts as offline, also a value that isn't known yet.
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  // Whether the catalogue of presets is loaded. It defines under which names the settings are sent, so earlier cooks
  // can't be repeated without it.
  const hasCatalogue = !isLoading && !error && !!currentNode;
  // Hide the cards of earlier cooks during a search with large texts, because they would leave no room for the results.
  const isLarge = useHasLargeTexts();
  const hasRoom = drawerType !== TimesTempsSearch || !isLarge;
  const entries = useAppSelector((state) => state.History.cookAgainResult[modelNumber]) ?? NO_ENTRIES;
  const { getCookAgain } = useSliceActions('History');
  // Runs again when the model changes. The void keeps React from taking the action's return value
  // for a cleanup function.
  useEffect(() => void getCookAgain({ modelNumber }), [getCookAgain, modelNumber]);
  // An effect event reads the latest values without being a dependency, so the effect below can
  // run on mount only and still see the current failure. While offline it does nothing.
  const retryFailedLoad = useEffectEvent(() => {
    if (hasFailed && isOnline) calculatorActions.load();
  });
  // Load the presets again if an earlier visit ended with a failure.
  useEffect(() => retryFailedLoad(), []);

  // Shared by both ways to a result. The choice is passed in rather than read from the state,
  // because a repeated cook has only just been stored and this render still has the old values.
  function openResult(choice: CalculatorChoice, type: 'cook_again' | 'manually_selected') {
    impactLight();
    setDrawerType(TimesTempsResults);
    setResultAnalytics({
      eventName: 'times_temps.result.opened',
      selectedNodes: choice.selectedNodes,
      result: choice.resultNode?.result_options,
      modelNumber,
      extraParams: { type },
    });
  }
  // This is the way through the tree or the search, where the result comes from the calculator's
  // state.
  useFinished(!hasResult, () => openResult({ selectedNodes, resultNode }, 'manually_selected'));
  // Stores the choice before the page changes, because the results page prefers cookAgain to the
  // choice in the tree.
  function repeatCook(choice: CalculatorChoice) {
    calculatorActions.setCookAgain(choice);
    openResult(choice, 'cook_again');
  }
  // Only the way back to the tree undoes the choice: it drops the repeated cook and unselects the
  // last node, for example B after A and B. Any other page just replaces the current one and keeps
  // the choice.
  function closeResults(page: DrawerTypeEnum) {
    if (page === TimesTemps) {
      calculatorActions.setCookAgain(undefined);
      calculatorActions.unselectNode(selectedNodes.at(-1)?.node_id ?? '');
    }
    setDrawerType(page);
  }

  // Show a notice instead of everything that needs the internet. A preset that is already loaded stays open, with its
  // completed steps.
  if (!isOnline && (isChoosing || isLoading)) return <NoNetwork backgroundColor="bgContent" />;
  // From here on a preset is open or about to open, so every drawer type except the tree and the
  // search ends up in this branch.
  if (!isChoosing) {
    if (isLoading) return <CalculatorLoader />;
    // A repeated cook wins over the tree's own nodes, which stay untouched beneath it.
    const choice = cookAgain ?? { selectedNodes, resultNode };
    return (
      <CalculatorResults
        {...props}
        selectedNodes={choice.selectedNodes}
        result={choice.resultNode}
        setDrawerType={closeResults}
      />
    );
  }
  return (
    <View style={styles.page}>
      <Chooser {...props} {...{ modelNumber, calculatorState, calculatorActions, failure }} />
      {hasCatalogue && hasRoom && selectedNodes.length === 0 && entries.length > 0 && (
        <CookAgainStrip entries={entries} modelNumber={modelNumber} onPress={repeatCook} />
      )}
    </View>
  );
}

/** The preset tree, or the search in its place. */
function Chooser({
  modelNumber,
  calculatorState,
  calculatorActions,
  failure,
  ...props
}: Props & { modelNumber: string; failure: RetryState | undefined }) {
  const { device, deviceCategoryId, drawerType, setDrawerType } = props;
  const styles = useStyles();
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorSearch' });
  const { clearCalculatorSearch } = useSliceActions('Calculator');
  // Lives only as long as Chooser is mounted. Opening the results removes Chooser, so the text is
  // empty after coming back.
  const [text, setText] = useState('');
  // Set when the user submits the text and reset when the search is opened again.
  const [isDone, setDone] = useState(false);
  const isSearching = drawerType === TimesTempsSearch;

  // The text changes at once so that the input stays responsive; the search action can be delayed
  // and is cancelled in endSearch.
  const search = (next: string) => {
    setText(next);
    calculatorActions.search(next);
  };
  function startSearch() {
    // Stop loading the user's last choice. When loaded, it would close the search.
    calculatorActions.stopWaiting();
    setDrawerType(TimesTempsSearch);
    setDone(false);
    // Closing the search cleared its results, so text left in the bar, such as the name of a
    // chosen preset, has to be searched again.
    if (text) calculatorActions.search(text);
  }
  // Serves both exits: cancelling passes an empty text, choosing a hit passes its name, which then
  // stays in the bar.
  function endSearch(lastText: string) {
    setDrawerType(TimesTemps);
    Keyboard.dismiss();
    setText(lastText);
    // Cancel before clearing. A search that is still pending could otherwise fill the results
    // again after they were cleared.
    calculatorActions.search.cancel();
    clearCalculatorSearch();
  }
  // Hands over the hit first, then closes the search and clears its results.
  function openHit(hit: CalculatorAppTree) {
    calculatorActions.selectSearchResultNode(hit);
    endSearch(hit.name);
  }

  function renderContent() {
    // With a failure, the content stays in place during a new attempt, so the tree can show the
    // failure instead of being replaced by the loader.
    if (calculatorState.isLoading && !failure) return <CalculatorLoader />;
    if (!isSearching) {
      return (
        <CalculatorTree
          deviceId={device.device_id ?? ''}
          probeAddress={props.probeAddress}
          openReconnectModal={props.openReconnectModal}
          {...{ calculatorState, calculatorActions, failure }}
        />
      );
    }
    // Without a text the search page shows the history instead of results.
    return (
      <PresetsSearch
        showHistory={!text}
        searchText={text}
        searchIsDone={isDone}
        deviceCategoryId={deviceCategoryId}
        deviceModelNumber={modelNumber}
        hasSafeAreaInsetsTop={false}
        handleSearch={search}
        handleResultPress={openHit}
      />
    );
  }
  return (
    <>
      <View style={styles.bar}>
        <View style={styles.input}>
          <SearchBar
            placeholder={t('searchPlaceholder')}
            returnKeyType="done"
            value={text}
            onEditStart={startSearch}
            onChangeText={search}
            onSubmitEditing={() => setDone(true)}
            onPressIcon={() => setText('')}
          />
        </View>
        {isSearching && (
          <PressableOpacity hitSlop={HIT_SLOP} onPress={() => endSearch('')} style={styles.cancel}>
            <Typography variant="buttonSecondary" color="text">
              {t('cancel')}
            </Typography>
          </PressableOpacity>
        )}
      </View>
      <View style={styles.content}>{renderContent()}</View>
    </>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  page: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center' },
  input: { flex: 1 },
  cancel: { paddingRight: spacing.sm },
  content: { flex: 1 },
}));
