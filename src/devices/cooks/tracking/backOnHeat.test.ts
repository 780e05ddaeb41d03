/*
 * Runs a simulated home in which a steak reaches its removal alert, rests on the counter until the
 * cook summary shows, and then returns to the grill with a higher target. Going back must withdraw
 * both the summary and the alert, and a second alert followed by a rest must bring the summary
 * back.
 */
import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([0, 1])(
  'the summary of a done steak with %i min of rest is hidden if the steak goes back to the heat',
  async (restTime) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    const { hub, probe } = startManualCook(home, { targetTemp: 135, restTime });
    await home.pass(20);
    const isSummaryShown = () => !!home.getState().Process.sessionDetails.steak?.showCookSummary;
    const isAlerted = () => hub.sessions[0]?.rules.hasReachedRemoval;

    // The simulation decides when the alert comes, so the test advances in steps of 5 until it
    // does instead of passing a fixed time.
    while (!isAlerted()) await home.pass(5);
    probe.move({ place: 'counter' });
    while (!isSummaryShown()) await home.pass(5);
    const change = { targetTemp: 150, isRemovalAdjusted: true };
    home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    probe.move({ place: 'grill' });
    await home.pass(30);
    // The alert must be off here as well, or the next loop would end at once and the second half
    // would test nothing.
    expect([isSummaryShown(), isAlerted()]).toEqual([false, false]);

    while (!isAlerted()) await home.pass(5);
    probe.move({ place: 'counter' });
    await home.pass(300);
    expect(isSummaryShown()).toBe(true);
  },
);
