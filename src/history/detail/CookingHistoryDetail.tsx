/*
 * Shows one past cook from the route params and lets the user cook it again, save it as a favorite
 * or export its graph. The record goes through useCookGraph for the measurements and through
 * useCookingHistoryDetails for the texts, and their results fill the header, the graph section and
 * the rows. While the graph loads, a skeleton replaces the content and the footer stays empty.
 * Cooking again and saving each come from a hook that owns its state, which is spread into drawers
 * mounted beside the page.
 */
import { useEffect, useState } from 'react';
import { getDeviceName } from '@/base/catalogue/appliances';
import { SetDeviceModal } from '@/cooking/cooker/setCook/SetDeviceModal';
import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import { SaveFavoriteDrawer } from '@/cooking/setup/SaveFavoriteDrawer';
import { PresetAgainDrawer } from '@/history/again/PresetAgainDrawer';
import { useAddCookToFavorites } from '@/history/again/useAddCookToFavorites';
import { useMakeItAgain } from '@/history/again/useMakeItAgain';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookParticipant } from '@/history/records/cookParticipants';
import type { CookRecord } from '@/history/records/historyData';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedDrawerHeader } from '@/ui/design/legacy/drawer/DeprecatedDrawerHeader';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CookedByUsersList } from './CookedByUsersList';
import { CookingHistoryDetailLoader } from './CookingHistoryDetailLoader';
import { GraphSection } from './GraphSection';
import { getDaysUntilGraphDeletion } from './retention';
import { SessionInfo } from './SessionInfo';
import { useCookGraph } from './useCookGraph';
import { getRecordSessionId, useCookingHistoryDetails } from './useCookingHistoryDetails';

interface Params {
  history: CookRecord;
  /**
   * When this is missing, the list of people draws nothing.
   */
  userProfiles?: CookParticipant[];
}

/** Page of a past cook, with its settings, its measurements and a button that repeats it. */
export function CookingHistoryDetail({ route }: { route: { params: Params } }) {
  const { history, userProfiles } = route.params;
  // The key remounts Detail when the route gets another record. The fixed time and the state of
  // open drawers and pickers then start afresh instead of carrying over from the previous cook.
  return <Detail key={history.cooking_history_id} {...{ history, userProfiles }} />;
}

function Detail({ history, userProfiles }: Params) {
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  const getAccessibleName = useAccessibilityNames();
  const translateError = useErrorTranslation();
  const modelNumber = getModelNumber(history);
  // Only this hook decides how long the skeleton is shown. A failure doesn't block the page: it
  // goes to GraphSection, while the settings below stay readable.
  const { graph, probeAddress, isLoading, failure } = useCookGraph(history);
  const details = useCookingHistoryDetails({ history });
  // The title also goes to both action hooks. The subtitle names the exported graph and is the
  // name first proposed for a favorite.
  const { title = '', subtitle = '', avatarIcon, avatarImage } = details;
  // Date.now is passed as an initializer, so React calls it on mount and keeps the result. The
  // remaining days therefore can't change between renders, and a graph doesn't vanish while the
  // page is open.
  const [now] = useState(Date.now);
  const remainingDays = getDaysUntilGraphDeletion(history.created_at, now);
  // Both conditions are needed: with 0 days left the graph counts as gone even if its data is
  // loaded. GraphSection applies the same test, so the export button appears only together with a
  // graph.
  const hasGraph = graph.showGraph && remainingDays > 0;

  // This hook and the next one each bring their own picker, hence the two ConnectivityDrawers
  // below. Only the one for favorites is told to ignore that a device is in use. Keep the pickers
  // apart, or one action would open the other's drawer.
  const again = useMakeItAgain(history, title);
  const favorite = useAddCookToFavorites(history, title);
  const logGraph = useGraphLog(history, hasGraph);

  // The click is logged before the export starts, so the log counts attempts and not finished
  // exports. The removal temperature and rest time are not plain fields of the record; they are
  // parsed from its cooking state notifications.
  function exportGraph() {
    logGraph('export_session_graph', 'Export Session Graph', 'export_session_graph');
    const { removeTemp, restTime } = parseCookingStateNotifications(history.data.cooking_state_notifications);
    void graph.handleExportGraph({
      cookName: subtitle,
      targetTemp: history.data.target_temp,
      removeTemp,
      restTime,
    });
  }
  // The first button stays visible but disabled while a press is being handled, and also when the
  // cook can't be repeated.
  const buttons: DeprecatedButtonProps[] = [
    {
      children: t('button1'),
      loading: again.isBusy,
      disabled: again.isBusy || !again.canCook,
      actionKey: 'start',
      onPress: again.press,
    },
  ];
  if (hasGraph) {
    // The const assertion keeps the literal types; without it, the strings would widen to string
    // before they are spread into the button.
    const buttonProps = { variant: 'text', color: 'textSecondary', icon: 'arrowDown' } as const;
    buttons.push({ ...buttonProps, children: t('button2'), onPress: exportGraph });
  }

  // The drawers are outside the wrapper, so they don't depend on isLoading, and the heart in the
  // navigation bar can be pressed while the graph loads. PresetAgainDrawer and SetDeviceModal are
  // mounted only while there is data for them.
  return (
    <>
      <ViewWrapper
        navBar={
          <NavBar
            title={getDeviceName(modelNumber)}
            leftComponent="backButton"
            hasBorderBottom={false}
            rightComponent={{
              icon: favorite.isLiked ? 'favoriteOn' : 'favoriteOff',
              color: 'textPrimary',
              accessibilityLabel: favorite.isLiked
                ? getAccessibleName('inFavorites')
                : getAccessibleName('addToFavorites'),
              onPress: favorite.press,
            }}
          />
        }
        hasPaddingForChildren={false}
        footer={isLoading ? [] : buttons}
        error={translateError(again.error)}
        errorPosition="bottom"
      >
        {isLoading ? (
          <CookingHistoryDetailLoader />
        ) : (
          <>
            <DeprecatedDrawerHeader
              headerVariant="header2"
              {...{ title, subtitle, avatarIcon, avatarImage }}
              avatarBackgroundColor="bgContent"
              iconNoTint={true}
            />
            <CookedByUsersList userProfiles={userProfiles} />
            <GraphSection record={history} graph={graph} remainingDays={remainingDays} failure={failure} />
            <SessionInfo rows={details.listItems} probeAddress={probeAddress} />
          </>
        )}
      </ViewWrapper>
      <ConnectivityDrawer deviceType={modelNumber} {...again.picker} />
      <ConnectivityDrawer deviceType={modelNumber} ignoreInUse={true} {...favorite.picker} />
      {again.preparation && <PresetAgainDrawer modelNumber={modelNumber} {...again.preparation} />}
      {again.sentCook && <SetDeviceModal {...again.sentCook} />}
      <SaveFavoriteDrawer
        {...favorite.drawer}
        {...{ title, subtitle, avatarIcon, avatarImage }}
        initialFavoriteName={subtitle}
        promptRenameBeforeSaving={true}
      />
    </>
  );
}

/** Logs that the cook's graph is shown. Returns the function that logs what the user does with it. */
function useGraphLog(history: CookRecord, hasGraph: boolean) {
  // Adds the model, session id and creation time of the record, so callers pass only what differs
  // between the events. The function is created anew on each render, which is why it can't be a
  // dependency of the effect below.
  const log = (
    component_name: 'show_session_graph' | 'export_session_graph',
    component_content: string,
    feature_code: 'session_graph' | 'export_session_graph',
  ) =>
    logClick(SCREENS.COOKING_HISTORY_DETAIL, {
      component_name,
      component_content,
      feature_code,
      model_number: getModelNumber(history),
      component_content_id: getRecordSessionId(history),
      extra_attributes: { createdAt: history.created_at },
    });
  // biome-ignore lint/correctness/useExhaustiveDependencies: logged once per cook
  useEffect(() => {
    // A graph that is still loading on the first render is logged later, when hasGraph turns true.
    // A cook without a graph logs nothing here.
    if (hasGraph) log('show_session_graph', 'Session Graph', 'session_graph');
  }, [hasGraph, history]);
  return log;
}
