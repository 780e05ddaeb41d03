/*
 * Checks which probes of a hub are marked inactive, at once and after three more seconds, by
 * collecting the updateProbe actions that the component dispatches under a fake clock.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { renderSync } from '@/testing/renderSync';
import { SilentProbeDetector } from './SilentProbeDetector';
import { HUB, startAppWithHub } from './testing';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'performance'] }));
afterEach(() => void vi.useRealTimers());

/**
 * Uses the fake clock, so the ages are exact and grow only when the test advances the time.
 */
const createProbe = (secondsAgo: number) => ({
  is_active: 1,
  time_stamp: Math.floor(Date.now() / 1000) - secondsAgo,
});

test.each([
  [true, ['probe2'], ['probe2', 'probe1']],
  [false, ['probe1', 'probe2'], ['probe1', 'probe2']],
])(
  'with Bluetooth %s, probes without recent reports become inactive, except those that an oven cooks with',
  (isOn, now, later) => {
    // The limit is more than 60 seconds: 60 is still in time, 61 is late. The third probe is late
    // too, but the oven cooks with it.
    const app = startAppWithHub({
      probes: [createProbe(60), createProbe(61), createProbe(900)],
      cooks: { 3: { deviceId: 'oven' } },
      others: { oven: { device_id: 'oven', device: { model_number: 'TV11' } } },
    });
    const getDeactivations = () =>
      app.actions.filter(deviceActionCreators.updateProbe.match).map(({ payload }) => {
        expect(payload.probe).toEqual({ is_active: false });
        return payload.probeAddress;
      });
    renderSync(
      <Provider store={app.store}>
        <SilentProbeDetector deviceId={HUB} isBluetoothAvailable={isOn} />
      </Provider>,
    );
    expect(getDeactivations()).toEqual(now);
    // Afterwards, the first probe's report is 63 seconds old. The second probe must not be
    // deactivated twice.
    act(() => vi.advanceTimersByTime(3000));
    expect(getDeactivations()).toEqual(later);
  },
);
