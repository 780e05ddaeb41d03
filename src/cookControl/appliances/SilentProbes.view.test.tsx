/*
 * Mounts the component for a hub with three probes and compares the addresses in its updateProbe
 * actions with the expected ones, first right after mounting and then three seconds later.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { SilentProbes } from './SilentProbes';
import { HUB, startHub } from './testing';

// Must be in place before heard() runs, which counts its seconds back from Date.now().
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'performance'] }));
afterEach(() => void vi.useRealTimers());

const heard = (secondsAgo: number) => ({
  is_active: 1,
  time_stamp: Math.floor(Date.now() / 1000) - secondsAgo,
});

// Without Bluetooth the age doesn't matter, so probe1 goes out at once. With it, probe1 follows
// when its 60 seconds have become 63.
test.each([
  [true, ['probe2'], ['probe2', 'probe1']],
  [false, ['probe1', 'probe2'], ['probe1', 'probe2']],
])(
  'probes that nobody hears go out, with Bluetooth %s, but not one that an oven hears',
  (isOn, now, later) => {
    const app = startHub({
      probes: [heard(60), heard(61), heard(900)],
      cooks: { 3: { deviceId: 'oven' } },
      others: { oven: { device_id: 'oven', device: { model_number: 'TV11' } } },
    });
    const getPutOut = () =>
      app.actions.filter(deviceActionCreators.updateProbe.match).map(({ payload }) => {
        expect(payload.probe).toEqual({ is_active: false });
        return payload.probeAddress;
      });
    drawAtOnce(
      <Provider store={app.store}>
        <SilentProbes deviceId={HUB} isBluetoothAvailable={isOn} />
      </Provider>,
    );
    expect(getPutOut()).toEqual(now);
    act(() => vi.advanceTimersByTime(3000));
    // The list holds the actions since the start, so a probe that was put out twice would appear
    // twice.
    expect(getPutOut()).toEqual(later);
  },
);
