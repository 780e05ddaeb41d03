import { shallowEqual } from 'react-redux';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { InProgress } from '@/cookControl/progress/InProgress';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import type { LibraryEntry } from './componentsArray';

/** Opens the screens of real cooks, for as long as no tab leads there. */
function CookDoors() {
  const hubs = useAppSelector(
    (state) =>
      Object.entries(uniqueDevicesSelector(state)).flatMap(([id, { device }]) =>
        thermometerTypes.includes(device?.model_number ?? '') ? id : [],
      ),
    shallowEqual,
  );
  const names = useAppSelector(
    (state) => hubs.map((id) => uniqueDevicesSelector(state)[id]?.device?.device_name ?? ''),
    shallowEqual,
  );
  const cooks = useAppSelector(
    (state) =>
      Object.entries(uniqueProcessesSelector(state)).flatMap(([id, { deviceId = '', probe_address }]) =>
        probe_address && hubs.includes(deviceId) ? `${deviceId} ${id}` : [],
      ),
    shallowEqual,
  );
  if (hubs.length === 0) return <Typography>Needs a thermometer.</Typography>;
  return (
    <>
      {hubs.map((deviceId, index) => (
        <Button
          key={deviceId}
          variant="primary"
          onPress={() =>
            navigate(SCREENS.SETUP_COOK_MODAL, { screen: SCREENS.THERMOMETER_MANUAL, params: { deviceId } })
          }
        >
          {`Manual cook: ${names[index]}`}
        </Button>
      ))}
      {cooks.map((cook, index) => {
        const [deviceId, sessionId] = cook.split(' ');
        return (
          <Button
            key={cook}
            variant="secondary"
            onPress={() => navigate(SCREENS.THERMOMETER_ACTIVE_COOK, { deviceId, sessionId })}
          >
            {`Go to cook ${index + 1}`}
          </Button>
        );
      })}
    </>
  );
}

export const yourCooks: readonly LibraryEntry[] = [
  ['InProgress', <InProgress key="strip" />],
  ['Thermometers', <CookDoors key="doors" />],
];
