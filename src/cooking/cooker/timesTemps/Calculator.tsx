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
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { type Failure, useFailure } from '@/ui/shared/fetch/useFailure';
import { SearchBar } from '@/ui/shared/forms/SearchBar';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { useFinished } from '@/ui/shared/useFinished';
import { CalculatorLoader } from './CalculatorLoader';
import { CalculatorTree } from './CalculatorTree';
import { CookAgainStrip } from './CookAgainStrip';
import type { CalculatorChoice, TimesTempsActions, TimesTempsState } from './useCalculatorById';

interface Props extends Omit<CalculatorResultsProps, 'selectedNodes' | 'result' | 'onSuccess'> {
  /** Of `useCalculatorById`, which the owner keeps. */
  calculatorState: TimesTempsState;
  calculatorActions: TimesTempsActions;
}

const { TimesTemps, TimesTempsSearch, TimesTempsResults } = DrawerTypeEnum;
const NO_ENTRIES: readonly CookAgainEntry[] = [];

/** The older presets of the cooker: the way through their tree, a search, earlier cooks, and where each of them leads. */
export default function Calculator({ calculatorState, calculatorActions, ...props }: Props) {
  const { device, drawerType, setDrawerType } = props;
  const { selectedNodes, currentNode, resultNode, hasResult, cookAgain, isLoading, error } = calculatorState;
  const isEmpty = !currentNode && selectedNodes.length === 0;
  // To load them would take the settings of a preset away that somebody is about to cook.
  const isChoosing = drawerType === TimesTemps || drawerType === TimesTempsSearch;
  const hasFailed = isChoosing && (!!error || (!isLoading && isEmpty));
  const failure = useFailure({ isLoading, hasFailed, load: calculatorActions.load });
  const modelNumber = device.device?.model_number ?? '';
  const styles = useStyles();
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  // What a preset sets is named by the catalogue: without it, an earlier cook can't be sent either.
  const hasCatalogue = !isLoading && !error && !!currentNode;
  // Large cards would leave no room for what a search finds.
  const isLarge = useHasLargeTexts();
  const hasRoom = drawerType !== TimesTempsSearch || !isLarge;
  const entries = useAppSelector((state) => state.History.cookAgainResult[modelNumber]) ?? NO_ENTRIES;
  const { getCookAgain } = useSliceActions('History');
  useEffect(() => void getCookAgain({ modelNumber }), [getCookAgain, modelNumber]);
  const comeBack = useEffectEvent(() => {
    if (hasFailed && isOnline) calculatorActions.load();
  });
  // The failure is of an earlier visit.
  useEffect(() => comeBack(), []);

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
  useFinished(!hasResult, () => openResult({ selectedNodes, resultNode }, 'manually_selected'));
  function makeAgain(choice: CalculatorChoice) {
    calculatorActions.setCookAgain(choice);
    openResult(choice, 'cook_again');
  }
  function leaveResults(page: DrawerTypeEnum) {
    if (page === TimesTemps) {
      calculatorActions.setCookAgain(undefined);
      calculatorActions.unselectNode(selectedNodes.at(-1)?.node_id ?? '');
    }
    setDrawerType(page);
  }

  // A preset that has come can be read on, and what is ticked off stays so.
  if (!isOnline && (isChoosing || isLoading)) return <NoNetwork backgroundColor="bgContent" />;
  if (!isChoosing) {
    if (isLoading) return <CalculatorLoader />;
    const choice = cookAgain ?? { selectedNodes, resultNode };
    return (
      <CalculatorResults
        {...props}
        selectedNodes={choice.selectedNodes}
        result={choice.resultNode}
        setDrawerType={leaveResults}
      />
    );
  }
  return (
    <View style={styles.page}>
      <Chooser {...props} {...{ modelNumber, calculatorState, calculatorActions, failure }} />
      {hasCatalogue && hasRoom && selectedNodes.length === 0 && entries.length > 0 && (
        <CookAgainStrip entries={entries} modelNumber={modelNumber} onPress={makeAgain} />
      )}
    </View>
  );
}

/** The tree, and the search that takes its place. */
function Chooser({
  modelNumber,
  calculatorState,
  calculatorActions,
  failure,
  ...props
}: Props & { modelNumber: string; failure: Failure | undefined }) {
  const { device, deviceCategoryId, drawerType, setDrawerType } = props;
  const styles = useStyles();
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorSearch' });
  const { clearCalculatorSearch } = useSliceActions('Calculator');
  const [text, setText] = useState('');
  const [isDone, setDone] = useState(false);
  const isSearching = drawerType === TimesTempsSearch;

  const search = (next: string) => {
    setText(next);
    calculatorActions.search(next);
  };
  function startSearch() {
    // A choice that is still on its way would end it.
    calculatorActions.stopWaiting();
    setDrawerType(TimesTempsSearch);
    setDone(false);
    if (text) calculatorActions.search(text);
  }
  function endSearch(lastText: string) {
    setDrawerType(TimesTemps);
    Keyboard.dismiss();
    setText(lastText);
    calculatorActions.search.cancel();
    clearCalculatorSearch();
  }
  function openHit(hit: CalculatorAppTree) {
    calculatorActions.selectSearchResultNode(hit);
    endSearch(hit.name);
  }

  function drawContent() {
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
            onBegin={startSearch}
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
      <View style={styles.content}>{drawContent()}</View>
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
