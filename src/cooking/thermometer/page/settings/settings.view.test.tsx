/*
 * Operates the Settings card in a browser, against a mock hub that answers its commands.
 * openSettings fills a store with one roast and runs the command sagas; what the card sends is
 * collected in order in `sent`, as pairs of command and data. Card takes the cook from the store,
 * so a hub report reaches the props by the same path as in a running app. Commands and answers are
 * asynchronous, which is why the tests poll `sent` and wait for rows or dialogs. Toasts and
 * `become` are shared by the whole module.
 */
import { useEffect, useState } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { createMockHub, steakAlertRules } from '@/cooking/thermometer/testing';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { useAppSelector } from '@/state/access/hooks';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { Settings } from './Settings';

// Toasts outlive a test, so a leftover "Command Failed" could otherwise satisfy a later test that
// waits for one.
beforeEach(() => toasts.hide());

interface Situation {
  canControlCook: boolean;
  isFinished: boolean;
}

/** Changes the props of the rendered card. */
let become: (change: Partial<Situation>) => void;

function Card(start: Situation) {
  const [situation, setSituation] = useState(start);
  // The updater gets the latest situation, so a function stored once on mount still merges
  // correctly after several changes. Tests can call become only after the card has mounted.
  useEffect(() => {
    become = (change) => setSituation((last) => ({ ...last, ...change }));
  }, []);
  // Once the cook is removed from the store, the target and both rule lists become undefined,
  // while the ids and the situation stay as they were.
  const cook = useAppSelector((state) => uniqueProcessSelector(state, { processId: 'roast' }));
  return (
    <Settings
      deviceId="hub"
      sessionId="roast"
      targetTemp={cook?.target_temp}
      cookingStateNotifications={cook?.cooking_state_notifications}
      sessionNotifications={cook?.session_notifications}
      {...situation}
    />
  );
}

/**
 * Replaces the whole condition but keeps the rest of the shared rule, including its id, which the
 * expected update commands name.
 */
const removeAt = (gte: number): CookingStateNotification => ({
  ...steakAlertRules.remove,
  condition: { internal_temp: { gte } },
});
/**
 * Removal is 5 below the target (195 and 200), and the tests count on that gap. There are no
 * session notifications, so the ambient row starts without values.
 */
const roast: CookProcess = {
  sessionId: 'roast',
  deviceId: 'hub',
  probe_address: 'p2',
  model_number: 'TV12-1-HUB',
  internal_temp: 80,
  target_temp: 200,
  cooking_state_notifications: [removeAt(195), steakAlertRules.closing],
};

interface Kitchen {
  cook?: CookProcess;
  refusedCommands?: string[];
  canControlCook?: boolean;
  isFinished?: boolean;
}

/** Opens the settings of a roast on a hub that answers commands. */
function openSettings({
  cook = roast,
  refusedCommands = [],
  canControlCook = true,
  isFinished = false,
}: Kitchen) {
  // The mock has to keep using this very array, because one test empties it later to make the hub
  // accept what it refused before.
  const { sent, answerCommands } = createMockHub(refusedCommands);
  // The roast's probe address p2 leads to the accessory with number 2, which is how the clip
  // template 'probe_{probe_number}' turns into the 'probe_2' that tests expect in new rules.
  const app = startTestStore({
    families: [cookCommandSaga, deviceCommandSaga, answerCommands],
    state: {
      Device: {
        uniqueDevices: {
          hub: {
            device_id: 'hub',
            is_wifi_connected: 1,
            device: { model_number: 'TV12-1-HUB', manifest_version: '1.2.0' },
          },
        },
        accessories: { probes: { p2: { address: 'p2', number: 2 } } },
        notificationCategories: [
          { notification_category: 11, audio_clips: ['probe_{probe_number}', 'rested'] },
          { notification_category: 12, audio_clips: ['probe_{probe_number}', 'hot'] },
        ],
      },
      Process: { uniqueProcesses: { roast: cook } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  renderView(
    <DialogStage store={app.store}>
      <Card {...{ canControlCook, isFinished }} />
    </DialogStage>,
  );
  return {
    sent,
    report: (process: CookProcess) =>
      app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process })),
    /** Removes the cook, as if the hub had forgotten it. */
    end: () => app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' })),
    // Reads the store instead of the page, so a test can tell a value that is merely displayed
    // from one that the state holds.
    target: () => app.getState().Process.uniqueProcesses.roast?.target_temp,
    recorded: () => app.getState().Device.recordedData.roast,
  };
}

/**
 * The accessible name contains both label and value, so finding 'Target Temp 200' also checks that
 * 200 is shown.
 */
const row = (name: RegExp | string) => page.getByRole('button', { name });

/**
 * Keys go to whatever has the focus, so the dialog must be open before typing. Waiting until it
 * has closed keeps the next click from meeting a dialog that is still there. It suits only input
 * that the dialog accepts; tests of rejected input type for themselves.
 */
async function set(name: RegExp | string, keys: string) {
  await row(name).click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard(keys);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
}

test('a new target also changes the removal temperature', async () => {
  const { sent, target, recorded } = openSettings({});
  await set('Target Temp 200', '190');
  // The removal command comes second, since it depends on the hub accepting the target. Its value
  // is 190 - 5 = 185.
  await expect.poll(() => sent).toHaveLength(2);
  expect(sent).toEqual([
    ['update-session', { session_id: 'roast', target_temp: 190 }],
    [
      'update-notification/cooking-state',
      {
        session_id: 'roast',
        notification_id: 'remove',
        update: { condition: { internal_temp: { gte: 185 } } },
      },
    ],
  ]);
  await expect.element(row('Target Temp 190')).toBeVisible();
  await expect.element(row('Remove Temp 185')).toBeVisible();
  expect(target()).toBe(190);
  // The checkbox wasn't touched, so moving the removal temperature along is the default, and the
  // choice is recorded apart from the cook.
  expect(recorded()).toMatchObject({ isRemoveTempAdjustedChecked: true });

  // Change the target again before the hub has reported the first change. This time, only use the keyboard.
  row('Target Temp 190').element().focus();
  // The first Enter opens the dialog from the focused row; the one after 180 saves. Removal then
  // has to be 180 - 5 = 175.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('180{Enter}');
  await expect.element(row('Remove Temp 175')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test.each([
  ['that the user has set can stay the same', 195, 195],
  ['that the user hasn’t set always follows the target', 200, 205],
])('a removal temperature %s', async (_, removal, expected) => {
  // A removal equal to the target counts as not set. At 195 it is a choice of the user and may
  // stay when the target rises to 205; at 200 it equals the old target and has to move to 205.
  const cook = { ...roast, cooking_state_notifications: [removeAt(removal), steakAlertRules.closing] };
  const { sent } = openSettings({ cook });
  await row('Target Temp 200').click();
  // Switches off moving the removal temperature along. The digits typed next must still reach the
  // temperature field, though the checkbox was clicked last.
  await page.getByRole('checkbox').click();
  await userEvent.keyboard('205');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => sent[0]?.[1]).toMatchObject({ target_temp: 205 });
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  const getMove = () => (sent[1]?.[1] as { update?: CookingStateNotification } | undefined)?.update;
  // If no second command has been sent, the fallback is the starting value. The first case
  // therefore passes without a move, while the second keeps polling until 205 has been sent.
  await expect.poll(() => getMove()?.condition?.internal_temp?.gte ?? removal).toBe(expected);
});

test('after a mistyped target has lowered the removal temperature, the correct target raises it again', async () => {
  const { sent } = openSettings({});
  await set('Remove Temp 195', '190');
  await row('Target Temp 200').click();
  await page.getByRole('checkbox').click();
  await userEvent.keyboard('110');
  await page.getByRole('button', { name: 'Save' }).click();
  // A removal of 190 can't stay above a target of 110, so it is lowered to 110 even with the
  // checkbox off. Being equal to the target, it now shows as not set.
  await expect.element(row('Remove Temp Set')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await set('Target Temp 110', '200');
  const update = { condition: { internal_temp: { gte: 200 } } };
  // Because removal and target were both 110, removal follows the target up to 200 and doesn't
  // return to 190. Counting from the end skips the commands of the earlier steps; the target again
  // comes before the removal.
  await expect.poll(() => sent.at(-1)?.[1]).toMatchObject({ update });
  expect(sent.at(-2)?.[1]).toMatchObject({ target_temp: 200 });
});

test('a target that the hub refuses is reset everywhere', async () => {
  const { sent, target } = openSettings({ refusedCommands: ['update-session'] });
  await set('Target Temp 200', '190');
  // The toast shows that the refusal has arrived. Before that, the page may still show the values
  // just entered.
  await expect.poll(() => toasts.getShown()?.text1).toBe('Command Failed');
  expect(toasts.getShown()?.visibilityTime).toBe(10_000);
  await expect.element(row('Target Temp 200')).toBeVisible();
  await expect.element(row('Remove Temp 195')).toBeVisible();
  expect(target()).toBe(200);
  // The removal alert isn't sent, because the hub still has the old target.
  expect(sent.map(([command]) => command)).toEqual(['update-session']);
});

test('setting the same target again resends a removal temperature that the hub has refused', async () => {
  // Refuses just the removal update: the target of 210 is kept, while the removal falls back to
  // 195.
  const refusedCommands = ['update-notification/cooking-state'];
  const { sent, target } = openSettings({ refusedCommands });
  await set('Target Temp 200', '210');
  await expect.poll(() => toasts.getShown()?.text1).toBe('Command Failed');
  await expect.element(row('Remove Temp 195')).toBeVisible();
  expect(target()).toBe(210);
  refusedCommands.length = 0;
  // The target doesn't change here, so a card that skips equal values would send nothing and leave
  // the removal at 195. The expected value is 210 - 5 = 205.
  await set('Target Temp 210', '210');
  await expect.element(row('Remove Temp 205')).toBeVisible();
  expect(sent.at(-1)?.[1]).toMatchObject({ update: { condition: { internal_temp: { gte: 205 } } } });
});

test('a target typed in °C is rejected if the unit is °F, even if the food is still colder', async () => {
  // Food at 45 is colder than the typed 63, so comparing with the food alone would let 63 through.
  // The lower limit of 75°F has to stop it before any command is sent.
  const { sent } = openSettings({ cook: { ...roast, internal_temp: 45 } });
  await row('Target Temp 200').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('63{Enter}');
  await expect.element(page.getByText('Range 75°F - 210°F')).toBeVisible();
  expect(sent).toEqual([]);
});

test('a resting time adds a new rule that ends the cook, and the old rule is deleted once the hub has the new one', async () => {
  const { sent, report } = openSettings({});
  // These keys mean ten minutes, and the rule holds seconds: 10 × 60 = 600.
  await set('Resting Timer Set', '010');
  await expect.poll(() => sent).toHaveLength(1);
  const [command, data] = sent[0] ?? [];
  const { notifications } = data as { notifications: CookingStateNotification[] };
  expect(command).toBe('set-notification/cooking-state');
  // One command carries both rules, the resting alert and the new rule that ends the cook, so the
  // hub gets them together. Their ids are generated, hence the loose match.
  expect(notifications).toEqual([
    expect.objectContaining({
      notification_category: 11,
      timer: 600,
      trigger_start: 6,
      audio_clips: ['probe_2', 'rested'],
    }),
    { notification_id: expect.any(String), timer: 300 },
  ]);
  await expect.element(row(/Resting Timer 10/)).toBeVisible();

  // This report still has the old rules alone. Deleting 'closing' now could leave the hub without
  // a rule that ends the cook, so no command may follow yet.
  report({ internal_temp: 81, cooking_state_notifications: roast.cooking_state_notifications });
  expect(sent).toHaveLength(1);
  // Hands the sent rules back with their generated ids, which is the sign that the old closing
  // rule can go.
  report({ cooking_state_notifications: [removeAt(195), steakAlertRules.closing, ...notifications] });
  await expect.poll(() => sent).toHaveLength(2);
  expect(sent[1]).toEqual([
    'delete-notification/cooking-state',
    { session_id: 'roast', notification_id: 'closing' },
  ]);

  // Clearing deletes the resting alert by the id it was created with. The new closing rule isn't
  // part of this command.
  await row(/Resting Timer 10/).click();
  await page.getByRole('button', { name: 'Clear' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => sent).toHaveLength(3);
  expect(sent[2]).toEqual([
    'delete-notification/cooking-state',
    { session_id: 'roast', notification_id: notifications[0]?.notification_id },
  ]);
  await expect.element(row('Resting Timer Set')).toBeVisible();
});

test('one ambient alert is added, and the other is changed', async () => {
  const drop = {
    notification_id: 'drop',
    notification_category: 13,
    condition: { ambient_temp: { lt: 200 } },
  };
  const { sent } = openSettings({ cook: { ...roast, session_notifications: [drop] } });
  await row('Ambient Alerts Below: 200').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  // The dialog opened from this row starts on the lower limit, so these digits go there until the
  // Above option is chosen.
  await userEvent.keyboard('225');
  await page.getByRole('radio', { name: /^Above/ }).click();
  await userEvent.keyboard('210');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByText('Above Temp is Lower Than Below Temp')).toBeVisible();
  // After the rejected 210, which is below 225, the dialog stays open and new digits replace the
  // old ones instead of being appended.
  await userEvent.keyboard('300');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => sent).toHaveLength(2);
  // The new rule's id is generated, so it is left out here and matched loosely. The existing alert
  // keeps its id 'drop' and is sent first, because additions are collected until both sides have
  // been handled.
  const rise = {
    notification_category: 12,
    condition: { ambient_temp: { gt: 300 } },
    audio_clips: ['probe_2', 'hot'],
  };
  expect(sent).toEqual([
    [
      'update-notification/session',
      {
        session_id: 'roast',
        notification_id: 'drop',
        update: { condition: { ambient_temp: { lt: 225 } } },
      },
    ],
    ['set-notification/session', { session_id: 'roast', notifications: [expect.objectContaining(rise)] }],
  ]);
  // The hub hasn't reported anything since, so these are the values held locally.
  await expect.element(row('Ambient Alerts Below: 225 Above: 300')).toBeVisible();
});

test('settings appear when the hub reports them, including changes by another phone', async () => {
  // A cook with nothing but its ids has no target, which the row shows as dashes.
  const { report } = openSettings({ cook: { sessionId: 'roast', deviceId: 'hub' } });
  await expect.element(row('Target Temp ---')).toBeVisible();
  report({ target_temp: 150, cooking_state_notifications: [removeAt(145)] });
  await expect.element(row('Target Temp 150')).toBeVisible();
  // No command was sent from this page, so the new target can come only from the report.
  report({ target_temp: 155 });
  await expect.element(row('Target Temp 155')).toBeVisible();
});

test('the page shows a removal temperature that another phone sets right after a change on this phone', async () => {
  const { sent, report } = openSettings({});
  await set('Remove Temp 195', '190');
  await expect.poll(() => sent).toHaveLength(1);
  await expect.element(row('Remove Temp 190')).toBeVisible();
  // 185 differs from both the old 195 and the 190 set here. It must win over the local value, or
  // the page would hide the other phone's change.
  report({ cooking_state_notifications: [removeAt(185), steakAlertRules.closing] });
  await expect.element(row('Remove Temp 185')).toBeVisible();
});

test('a target can still be typed when the food is done, as long as the hub has the cook', async () => {
  const { sent, end } = openSettings({});
  await row('Target Temp 200').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('20');
  // The cook finishes in the middle of typing. The row gets disabled, but the open dialog must
  // keep the "20" so that the next digit makes it 205.
  become({ isFinished: true });
  await expect.element(row('Target Temp 200')).toBeDisabled();
  await userEvent.keyboard('5{Enter}');
  await expect.poll(() => sent[0]).toEqual(['update-session', { session_id: 'roast', target_temp: 205 }]);

  become({ isFinished: false });
  await row('Target Temp 205').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  // Finishing alone leaves the target dialog open; it is the cook's removal from the store that
  // closes it.
  become({ isFinished: true });
  end();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

// Each entry gives the kind of user, the row to open and the change that arrives while its dialog
// is open. The finished cook uses the removal row, since a target dialog would stay open.
test.each([
  ['watches a cook', 'Target Temp 200', { canControlCook: false }],
  ['looks at a finished cook', 'Remove Temp 195', { isFinished: true }],
])(
  'a user who only %s can’t change anything, even in a dialog that was already open',
  async (_, name, change) => {
    openSettings({});
    await row(name).click();
    await expect.element(page.getByRole('dialog')).toBeVisible();
    become(change);
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    await expect.element(row('Target Temp 200')).toBeDisabled();
    await expect.element(row('Ambient Alerts Set')).toBeDisabled();
  },
);
