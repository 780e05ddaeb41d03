/*
 * Checks what happens when a user repeats a past oven cook, from the choice of an oven until the
 * cook opens or a notification appears. `openPage` renders the hook in a bare page, answers its
 * dialogs through a mocked `modalPortal.show` and returns functions that play the user and the
 * oven. `choose` has to run before `accept`, because the hook hands over its `onStarted` callback
 * only when it calls `start`. After that, `report` and `end` change the session in the store, and
 * the tests count dialogs, toasts and calls of `show`.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, onTestFinished, test, vi } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { processActionCreators } from '@/state/process/actions';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { StoredOvenCook } from './ovenStart';
import { useRepeatOvenCook } from './useRepeatOvenCook';

const { ATTENDED_BLOCK, PREHEAT } = ApplianceSessionState;

const bake: StoredOvenCook = {
  type: 2,
  data: { cooking_methods: [{ cooking_method: 'METHOD_BAKE', cooking_time: 600 }] },
};

type Options = Parameters<typeof useRepeatOvenCook>[0];

/**
 * Writes the hook's result into the shared `page` object on each render, so that `choose` calls
 * the function of the latest render.
 */
function Page({ page }: { page: Options & { answer: ReturnType<typeof useRepeatOvenCook> } }) {
  page.answer = useRepeatOvenCook(page);
  return null;
}

interface DialogCallbacks {
  onDeviceSelected(device: object): void;
  onProbeSelected(probe: object): void;
  onPress(target: number): void;
}

/** Opens the page of a past cook and chooses an oven. The test decides when the oven answers. */
function openPage(changes: Partial<Options> = {}) {
  // The three selections are answered inside the call, before `show` returns. Other dialogs, such
  // as `AttendedCookDrawer`, are only recorded and call nothing back.
  const dialogs = vi.spyOn(modalPortal, 'show').mockImplementation((name, ...[props]) => {
    const callbacks = props as DialogCallbacks;
    if (name === 'SelectDeviceDrawer') callbacks.onDeviceSelected({ device_id: 'oven' });
    if (name === 'ScanProbesDrawer') callbacks.onProbeSelected({ address: 'new' });
    if (name === 'TargetTemperatureModal') callbacks.onPress(150);
    return { modalID: '1', promise: Promise.resolve({}) } as never;
  });
  const toast = vi.spyOn(toasts, 'show');
  onTestFinished(() => void vi.restoreAllMocks());
  const app = startTestStore();
  const show = vi.fn(async () => {});
  let accept = (_: string): unknown => undefined;
  const started: unknown[] = [];
  // Resolves without calling `onStarted`, which is kept for `accept`. This leaves a gap between
  // sending the cook and the oven's answer, in which a test can let the user leave.
  const start: Options['start'] = async (prepare, onStarted) => {
    accept = onStarted;
    started.push((await prepare()).data);
  };
  const page = {
    cook: bake,
    modelNumber: 'TV11',
    start,
    show,
    ...changes,
    answer: {} as ReturnType<typeof useRepeatOvenCook>,
  };
  const { redraw } = renderSync(
    <Provider store={app.store}>
      <Page page={page} />
    </Provider>,
  );
  const names = () => dialogs.mock.calls.map(([name]) => name);
  return {
    started,
    show,
    toast,
    choose: () => act(async () => page.answer.choose()),
    accept: (sessionId: string) => act(async () => void accept(sessionId)),
    // Unmounts the whole tree, including the provider. The store lives on, so `report` can still
    // dispatch after the page is gone.
    leave: () => redraw(null),
    asksForStart: () => names().filter((name) => name === 'AttendedCookDrawer').length,
    report: (sessionId: string, state: string) =>
      act(async () => {
        const processObj = { deviceId: 'oven', applianceSession: { state } };
        app.dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj }));
        await nextFrame();
      }),
    end: (sessionId: string) =>
      act(async () => {
        app.dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
        await nextFrame();
      }),
  };
}

test('the cook opens when the oven has begun it after waiting for Start', async () => {
  const { choose, accept, report, asksForStart, show } = openPage();
  await choose();
  await accept('again');
  await report('again', ATTENDED_BLOCK);
  expect(asksForStart()).toBe(1);
  expect(show).not.toHaveBeenCalled();
  await report('again', PREHEAT);
  expect(show).toHaveBeenCalledOnce();
});

test("after a cancelled cook, the page ignores the oven's next cook", async () => {
  const { choose, accept, report, end, show } = openPage();
  await choose();
  await accept('again');
  await report('again', ATTENDED_BLOCK);
  await end('again');
  // This cook runs on the same device, `oven`, so the page has to tell it apart by its session.
  await report('somebody else’s', PREHEAT);
  expect(show).not.toHaveBeenCalled();
});

// `questions` counts how often `AttendedCookDrawer` was opened, `messages` counts toasts. A cook
// that waits for Start leads to the dialog, and one that already preheats leads to a toast.
test.each([
  ['before', ATTENDED_BLOCK, { questions: 1, messages: 0 }],
  ['after', ATTENDED_BLOCK, { questions: 1, messages: 0 }],
  ['after', PREHEAT, { questions: 0, messages: 1 }],
])(
  "a user who leaves the page %s the oven's answer is notified of the state %s",
  async (moment, state, expected) => {
    const { choose, accept, leave, report, asksForStart, toast } = openPage();
    await choose();
    if (moment === 'before') leave();
    await accept('again');
    if (moment === 'after') leave();
    expect(toast).not.toHaveBeenCalled();
    await report('again', state);
    // The same state arrives twice, but the expected counts stay at 1, so a repeated report must
    // not notify again.
    await report('again', state);
    expect({ questions: asksForStart(), messages: toast.mock.calls.length }).toEqual(expected);
  },
);

// In the first row, the mocked dialog answers 150 instead of the stored 165. The removal
// temperature falls by the same 15, from 160 to 145, while the transition temperature falls by 20,
// from 145 to 125. In the second row, all stored temperatures stay, and only the probe's address
// changes.
test.each([
  ['requested if it may have changed since', true, { target_temp: 150, remove_temp: 145 }, 125],
  ['taken from a favourite without a question', false, { target_temp: 165, remove_temp: 160 }, 145],
])("the probe's target temperature is %s", async (_, isTargetUnsure, probe, transition_temp) => {
  const methods = (transition: number) => [
    { cooking_method: CookingMethod.AirFry, transition_temp: transition },
    { cooking_method: CookingMethod.Bake },
  ];
  const storedProbe = { target_temp: 165, remove_temp: 160, probe_address: 'old' };
  const cook = { type: 2, data: { cooking_methods: methods(145), probe: storedProbe } } as const;
  const { choose, started } = openPage({ isTargetUnsure, cook });
  await choose();
  // `toMatchObject` also compares the length of arrays, so this proves that exactly one cook was
  // sent.
  expect(started).toMatchObject([
    { cooking_methods: methods(transition_temp), probe: { ...probe, probe_address: 'new' } },
  ]);
});
