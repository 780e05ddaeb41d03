/*
 * Renders the parts of the cooking page in fixed states and hands them to testGallery as five
 * named views. Two views lay components out on a GalleryPage, and three open a dialog through
 * modalPortal once their Kitchen has mounted. Kitchen supplies the store of a started steak cook
 * and the stage for dialogs. The same alert rules feed the store, the overviews and the step list,
 * so these agree on the steps of the cook.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { afterEach } from 'vitest';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { ids, startSteak, steakAlertRules } from '@/cooking/thermometer/testing';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CookingOverview } from './CookingOverview';
import { CookingStats } from './CookingStats';
import { CookingStatus } from './CookingStatus';
import { CookingStatusContext } from './CookingStatusProvider';
import { MultiSensorProbeDisplay } from './MultiSensorProbeDisplay';
import { getStatusFlags, type StatusFlags } from './statusFlags';
import { getStepStatuses } from './useThermometerOverview';

const cookingStateNotifications = Object.values(steakAlertRules);
const hub = { battery: { battery_level: 42, battery_status: 1 } };

/**
 * Gives a view its own store and, if open is passed, requests a dialog after mounting. The
 * differing keys in the views below make React mount a new Kitchen, with a new store, should one
 * view take another's place.
 */
function Kitchen({ children, open }: { children?: ReactNode; open?: () => unknown }) {
  // The initialiser function runs on mount, not on every render, so the cook isn't restarted when
  // Kitchen renders again.
  const [{ store }] = useState(() =>
    startSteak({ process: { cooking_state_notifications: cookingStateNotifications }, hub }),
  );
  // React runs the effects of children first, so those of DialogStage precede the request for the
  // dialog. The void drops the result of open, as React would take a returned value for a cleanup
  // function.
  useEffect(() => void open?.(), [open]);
  return (
    <DialogStage store={store}>
      <View style={{ flex: 1 }}>{children}</View>
    </DialogStage>
  );
}

/**
 * Flags for a cook about which nothing is known. They give tag a complete set in which it switches
 * on one flag.
 */
const noFlags = getStatusFlags({
  errors: {} as never,
  cook: {} as never,
  wifi: {} as never,
  rules: undefined,
  statuses: undefined,
  internalTemp: undefined,
  ambientTemp: undefined,
  isPanelOpen: false,
  isHot: false,
});
/**
 * Forces one flag and shouldShowStatus to true, past the rules in getStatusFlags, so a tag can be
 * drawn without building the facts for it. Without an argument no flag is added, which shows how
 * CookingStatus looks when it must show but has no reason.
 */
const tag = (flag?: keyof StatusFlags) => (
  <CookingStatusContext
    key={flag}
    value={{
      ...noFlags,
      ...(flag && { [flag]: true }),
      shouldShowStatus: true,
      handleOnPress: () => undefined,
    }}
  >
    <CookingStatus />
  </CookingStatusContext>
);

/**
 * The cook argument is spread after the defaults, so { stateNotificationId: 'remove', isStart:
 * true } replaces isStart={false}, while isFinished stays false.
 */
const overview = (cook: { stateNotificationId: string; isStart?: boolean; isFinished?: boolean }) => (
  <CookingOverview
    {...ids}
    isStart={false}
    isFinished={false}
    cookingStateNotifications={cookingStateNotifications}
    sessionType={2}
    {...cook}
  />
);

/**
 * Takes the step statuses from the page's own logic, for a cook that has reached 'rest'. There is
 * one step per status, and the titles are matched by position; a status beyond the fourth would
 * get an empty title.
 */
const statuses = getStepStatuses({ cookingStateNotifications, stateNotificationId: 'rest' });
const steps = statuses.map((status, index) => ({
  title:
    ['Mettre les aliments à cuire', 'Retirer du feu', 'Laisser reposer', 'Cuisson terminée'][index] ?? '',
  description: 'Quand la température interne atteint 135 °F, retirez vos aliments du feu',
  time: index === 1 ? 600 : undefined,
  status,
}));
const preCookInstructions = [
  { title: 'Saler', description: 'Salez la viande une heure avant la cuisson.' },
  { title: 'Sécher', description: 'Séchez-la bien avec un linge.' },
];

// The dialogs are opened through the module-wide modalPortal rather than inside a Kitchen, so they
// are closed separately after each test.
afterEach(closeDialogs);

// The words view pairs ordinary values with edge cases: the second CookingStats has an air
// temperature of 0, which is a real reading, next to a missing time and target.
testGallery({
  name: 'cookPage',
  minTexts: 2,
  views: {
    words: (
      <Kitchen>
        <GalleryPage>
          {tag('showAppDisconnected')}
          {tag('showNoInternet')}
          {tag('showOverheat')}
          {tag('isAmbientDrop')}
          {tag()}
          <CookingStats estimatedRemain={5400} ambientTemp={350} targetTemp={145} />
          <CookingStats estimatedRemain={undefined} ambientTemp={0} targetTemp={undefined} hasError={true} />
          {overview({ stateNotificationId: 'remove', isStart: true })}
          {overview({ stateNotificationId: 'rest' })}
          {overview({ stateNotificationId: 'rest', isFinished: true })}
        </GalleryPage>
      </Kitchen>
    ),
    probe: (
      <Kitchen key="probe">
        <GalleryPage>
          <MultiSensorProbeDisplay
            sensorData={{ tip1: 125.3, tip2: 131, tip3: 144.2, tip4: 160.7 }}
            ambientTemp={350}
            internalSensorKey={GraphKey.TIP1}
            compact={true}
          />
        </GalleryPage>
      </Kitchen>
    ),
    overview: (
      <Kitchen
        key="overview"
        open={() =>
          modalPortal.show('CookingOverviewModal', { steps, preCookInstructions, probeAddress: 'probe' })
        }
      />
    ),
    disconnected: (
      <Kitchen
        key="disconnected"
        open={() => modalPortal.show('DisconnectedDrawer', { type: 'hub', deviceId: 'hub' })}
      />
    ),
    battery: <Kitchen key="battery" open={() => modalPortal.show('HubBatteryDrawer', { deviceId: 'hub' })} />,
  },
});
