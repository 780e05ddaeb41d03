import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([0, 1])(
  'the summary of a steak that rested for %i min goes when it is back on the heat, and comes again',
  async (restTime) => {
    const home = await openHome(() => 0.5);
    await home.pass(5);
    const { hub, probe } = cookByHand(home, { targetTemp: 135, restTime });
    await home.pass(20);
    const isSummed = () => !!home.getState().Process.sessionDetails.steak?.showCookSummary;
    const isCalled = () => hub.sessions[0]?.rules.hasReachedRemoval;

    while (!isCalled()) await home.pass(5);
    probe.put({ place: 'counter' });
    while (!isSummed()) await home.pass(5);
    const change = { targetTemp: 150, isRemovalAdjusted: true };
    home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    probe.put({ place: 'grill' });
    await home.pass(30);
    expect([isSummed(), isCalled()]).toEqual([false, false]);

    while (!isCalled()) await home.pass(5);
    probe.put({ place: 'counter' });
    await home.pass(300);
    expect(isSummed()).toBe(true);
  },
);
