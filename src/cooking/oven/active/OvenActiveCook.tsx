/*
 * Builds the screen of a running cook: a scrolling column of status, notices, participants and the
 * cook's content, with the settings as its sibling. OvenActiveCook looks up the device's session
 * and process in the store and gives them to hooks that keep the screen awake, subscribe to
 * sharing, add a notification key and log impressions. The flags of useToafActiveCook, together
 * with connection, probe and sharing data, decide which parts appear. AdaptiveTime works apart
 * from this: it listens to an event and keeps what it hears in its own state.
 */
import { memo, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { CookStatusCard } from '@/cooking/oven/cards/CookStatusCard';
import { SharedUsersCooking } from '@/cooking/oven/cards/SharedUsersCooking';
import { CookSettings } from '@/cooking/oven/live/CookSettings';
import { useCookSteps } from '@/cooking/oven/steps/useCookSteps';
import { ADAPTIVE_COOK_TIME_CHANGED } from '@/devices/iot/adaptiveCookTime';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useKeepAwake } from '@/navigation/useKeepAwake';
import { logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { probeNameSelector, probeNumberSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { processSessionIdSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { OvenProcess } from '@/state/process/types';
import { notificationKeySelector } from '@/state/userClient/selectors';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { ActiveCookContent } from './ActiveCookContent';
import { AdaptiveTimeAlert } from './AdaptiveTimeAlert';
import type { CookAnalytics } from './logCookClick';
import { validProbeStatusWarnings } from './progress';
import { useJoinedUserDetection } from './useJoinedUserDetection';
import { useToafActiveCook } from './useToafActiveCook';

/**
 * Created once for the module, so that every render passes the same object to useKeepAwake.
 */
const keepAwake = createKeepAwake('oven');

/** Content of the oven's screen while it has a cook. */
export const OvenActiveCook = memo(function OvenActiveCook({ deviceId }: { deviceId: string }) {
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const isConnected = useAppSelector((state) => isCookConnectedSelector(state, { deviceId }));
  const analytics = useCookAnalytics(deviceId, sessionId, process);
  const { joinedCookUsers, isJoinedCook, isLoadingSessionsCookingHistory } = useDeviceSharing({
    deviceId,
    sessionId,
  });
  // While the history loads, the list is passed as undefined, so that the detection can tell an
  // unknown list from one without users.
  const { joinedUser } = useJoinedUserDetection({
    cookingUsers: isLoadingSessionsCookingHistory ? undefined : joinedCookUsers,
  });
  useKeepAwake(keepAwake);
  useSharingCookSubscription(sessionId);
  useNotificationKey(deviceId, sessionId, process);
  useStepImpression(deviceId, sessionId, analytics);

  // Only the first session is read, as in readActiveCook. The empty object lets the destructuring
  // work before there is a process; warning and timer then count as 0.
  const session = process?.cookingSessions?.[0] ?? {};
  const { operating_warning = 0, operating_error, probe_status, local_ack_timer = 0 } = session;
  // Undefined for a cook without a probe. The selectors below are called regardless, because hooks
  // must run in the same order on every render.
  const probeAddress = session.settings?.probe?.probe_address;
  const probeName = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  const probeNumber = useAppSelector((state) => probeNumberSelector(state, { probeAddress }));

  const cook = useToafActiveCook({ deviceId, processId: sessionId });
  const { isCookSettingsVisible, isActiveStep, isDisabled } = cook;
  // The timer runs although the oven reports neither a warning nor an error. With a timer of 60
  // and no warning this is true; with a timer of 60 and the idle warning it is false, and
  // isLocalAckWarning in activeCook.ts covers that case.
  const isUnconfirmed = local_ack_timer > 0 && !operating_warning && !operating_error;
  // Once the food is done, don't report problems of the probe: the user has taken it out.
  const isDone = cook.isCompleted || cook.isKeepWarm;
  // This only decides whether probe trouble alone makes the status card appear. A card that is
  // shown for another reason still gets the plain probe_status.
  const hasProbeTrouble = validProbeStatusWarnings.includes(probe_status) && !operating_error && !isDone;
  const hasStatus = !isConnected || hasProbeTrouble || isUnconfirmed;
  const hasJoinedUsers = joinedCookUsers.length > 0;
  // The content loses its top padding only if joined users are shown without a status card.
  const styles = useStyles({ isSpaced: !hasJoinedUsers || hasStatus });
  // Only users who take part in the cook can change it.
  const hasSettings = isCookSettingsVisible && isJoinedCook({ sessionId });
  // Set by CookSettings through onToggle. It counts only together with hasSettings, so a value
  // that is still true when the settings disappear doesn't leave the scroll view inert.
  const [isCovered, setCovered] = useState(false);
  // CookSettings is outside the scroll view, so the inert props don't reach it and it stays usable
  // while it covers the content. Its key mounts it anew for another session, which drops the state
  // of the former cook.
  return (
    <View style={styles.screen}>
      <ScrollView
        alwaysBounceVertical={false}
        showsVerticalScrollIndicator={false}
        {...getInertProps(hasSettings && isCovered)}
        contentContainerStyle={styles.column}
      >
        {hasStatus && (
          <CookStatusCard
            deviceId={deviceId}
            sessionId={sessionId}
            operatingWarning={operating_warning}
            isConnected={isConnected}
            probeAddress={probeAddress}
            probeName={probeName}
            probeNumber={probeNumber}
            probeStatus={probe_status}
            localAckTimer={local_ack_timer}
            hasPadding={!hasJoinedUsers}
          />
        )}
        <AdaptiveTime deviceId={deviceId} />
        {hasJoinedUsers && (
          <SharedUsersCooking
            deviceId={deviceId}
            sessionId={sessionId}
            cookingUsers={joinedCookUsers}
            joinedUser={joinedUser}
          />
        )}
        <View style={styles.content}>
          <ActiveCookContent deviceId={deviceId} processId={sessionId} analytics={analytics} />
        </View>
      </ScrollView>
      {hasSettings && (
        <CookSettings
          key={sessionId}
          deviceId={deviceId}
          isActiveStep={isActiveStep}
          isDisabled={isDisabled}
          analytics={analytics}
          onToggle={setCovered}
        />
      )}
    </View>
  );
});

function useCookAnalytics(
  deviceId: string,
  sessionId: string,
  process: OvenProcess | undefined,
): CookAnalytics {
  const { t } = useTranslation('common', { keyPrefix: 'ovenMethod' });
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const methods = process?.cookingSessions?.[0]?.settings?.cooking_methods ?? [];
  // A preset is identified by its name, any other cook by its translated methods, joined by commas
  // without spaces: methods titled Bake and Toast give "Bake,Toast". Without a process the text is
  // empty.
  const screen_context =
    process?.type === COOKING_CATEGORY.PRESET
      ? process.name
      : methods.map(({ cooking_method }) => t(String(cooking_method))).join();
  // Reports replace the process often, but the context is a string and compared by value. The
  // object therefore stays the same until one of its three values changes.
  return useMemo(
    () => ({ model_number, component_content_id: sessionId, screen_context }),
    [model_number, sessionId, screen_context],
  );
}

/**
 * Adds this phone's notification key to a cook that has none, because it was started at the oven. The phone needs it to
 * receive the oven's alerts.
 */
function useNotificationKey(deviceId: string, sessionId: string, process: OvenProcess | undefined): void {
  const { updateCook } = useSliceActions('Device');
  const notification_key = useAppSelector(notificationKeySelector);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const settings = process?.cookingSessions?.[0]?.settings;
  // False until the settings have arrived, so that a cook whose key is simply not known yet isn't
  // updated.
  const isMissing = !!settings && !settings.notification_key;
  // Runs again whenever one of the conditions changes, so a key that becomes available late, or an
  // oven that reconnects, still leads to an update. Once the settings contain a key, isMissing is
  // false and nothing more is sent.
  useEffect(() => {
    if (!isMissing || !isConnected || !sessionId || !notification_key) return;
    updateCook({ deviceId, sessionId, data: { notification_key } });
  }, [isMissing, isConnected, sessionId, notification_key, deviceId, updateCook]);
}

function useStepImpression(deviceId: string, processId: string, analytics: CookAnalytics): void {
  const { isActiveStep } = useToafActiveCook({ deviceId, processId });
  const { activeStepTitle } = useCookSteps({ deviceId });
  // An effect event reads the latest title and analytics without making them dependencies. New
  // analytics alone therefore don't log another impression.
  const log = useEffectEvent(() =>
    logImpression(SCREENS.OVEN_CONTROL, {
      feature_code: 'active_cook',
      component_name: ComponentNames.cooking_steps,
      component_content: activeStepTitle,
      ...analytics,
    }),
  );
  // Logs each time the step becomes active, not just the first time. If an open door pauses the
  // cook, isActiveStep turns false, and closing the door makes it true and logs again.
  useEffect(() => {
    if (isActiveStep) log();
  }, [isActiveStep]);
}

/** Notice that the oven has changed the cook's time. */
function AdaptiveTime({ deviceId }: { deviceId: string }) {
  // Closing the notice resets only isOpen. The times stay, so the text doesn't jump to zeros while
  // the notice collapses.
  const [isOpen, setOpen] = useState(false);
  const [times, setTimes] = useState({ originalTime: 0, adaptedTime: 0 });
  // Only the `alert` style is used here, and it doesn't depend on isSpaced; the value is given
  // because the styles require it.
  const styles = useStyles({ isSpaced: false });
  // Returns the result of `listen` to React as the effect's cleanup, so that the listener goes
  // away on unmount or when the device changes.
  useEffect(
    () =>
      ADAPTIVE_COOK_TIME_CHANGED.listen(({ deviceId: changed, originalTime, adaptedTime }) => {
        // The event is shared by all ovens, so changes of other devices must be ignored.
        if (changed !== deviceId) return;
        // A further change while the notice is open replaces its times.
        setTimes({ originalTime, adaptedTime });
        setOpen(true);
      }),
    [deviceId],
  );
  return (
    <CollapsibleView isOpen={isOpen}>
      <View style={styles.alert}>
        <AdaptiveTimeAlert {...times} onClose={() => setOpen(false)} />
      </View>
    </CollapsibleView>
  );
}

/**
 * Both `column` and `content` grow, so that short content fills the height of the screen while
 * long content can still scroll.
 */
const useStyles = makeStyles(({ spacing }, { isSpaced }: { isSpaced: boolean }) => ({
  screen: { flex: 1 },
  column: { flexGrow: 1 },
  alert: { paddingHorizontal: spacing.sm, paddingBottom: spacing.s },
  content: {
    flexGrow: 1,
    paddingTop: isSpaced ? spacing.s : 0,
    paddingHorizontal: spacing.sm,
    paddingBottom: spacing.sm,
  },
}));
