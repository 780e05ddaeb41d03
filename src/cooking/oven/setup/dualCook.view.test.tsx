/*
 * Tests editing a cook with two cooking functions, using the real settings hook and dialogs in a
 * small host component instead of the app. `SetUp` feeds changes from the settings editor and from
 * `EditDualCook` into the same state, and publishes the outcome in `latest`. The tests press
 * buttons by name and then read `latest` until it has the expected methods and probe temperatures.
 * `open` has to come first in a test, since it renders the component that fills `latest`.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { getDefaultCookSettings } from '@/cooking/oven/settings/cookDefaults';
import { ToafCookSettings } from '@/cooking/oven/settings/editor/ToafCookSettings';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { pressTwice } from '@/testing/doublePresses';
import { pressWhenStill } from '@/testing/pressWhenStill';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { EditDualCook, type EditDualCookHandle } from './EditDualCook';

/**
 * Connects the rendered component with the tests: `settings` is replaced on each render, `changes`
 * collects the messages, and `change` lets a test send one without the user interface.
 */
const latest: {
  settings?: OvenCookSettings;
  changes: CookSettingsChange[];
  change?: (message: CookSettingsChange) => void;
} = { changes: [] };

/** The part of a set-up screen with the cooking functions. */
function SetUp({ method, hasProbe }: { method: CookingMethod; hasProbe: boolean }) {
  const { cookSettings: chosen, updateCookSettings } = useToafCookSettings({
    cooking_methods: [{ cooking_method: method }],
  });
  // The chosen settings begin with just a method. Defaults are filled in on each render, so the
  // tests see complete settings, such as a probe target that nobody has chosen.
  const cookSettings = getDefaultCookSettings({ cookSettings: chosen, tempUnit: 0 });
  latest.settings = cookSettings;
  const edit = useRef<EditDualCookHandle>(null);
  // Records the message before applying it, so a change that has no visible effect still counts.
  const change = (message: CookSettingsChange) => {
    latest.changes.push(message);
    updateCookSettings(message);
  };
  latest.change = change;
  const more = (index: number) => ({
    rightCornerButton: {
      iconName: 'more' as const,
      accessibilityLabel: `More ${index}`,
      // The ref is read when the button is pressed, because `EditDualCook` is mounted after this
      // object has been created. The index tells the dialogs which function to edit.
      onPress: () => edit.current?.openModal('editOptions', index),
    },
  });
  return (
    <View style={{ flex: 1 }}>
      <ToafCookSettings
        {...{ cookSettings, hasProbe }}
        onSettingsChange={change}
        dualCookProps={{ setupCardProps: [more(0), more(1)] }}
      />
      <EditDualCook ref={edit} {...{ cookSettings, hasProbe }} onSettingsChange={change} />
    </View>
  );
}

/**
 * Empties `changes` because `latest` outlives a test. `settings` needs no reset, as the first
 * render overwrites it.
 */
function open(method: CookingMethod, hasProbe = true) {
  latest.changes = [];
  renderView(
    <DialogStage store={startTestStore().store}>
      <SetUp {...{ method, hasProbe }} />
    </DialogStage>,
  );
}
afterEach(closeDialogs);

/**
 * Without `exact`, "Roast" would also match "Remove Roast".
 */
const press = (name: string) => pressWhenStill(page.getByRole('button', { name, exact: true }).last());
const read = () => ({
  methods: latest.settings?.cooking_methods.map(({ cooking_method, transition_temp }) => [
    cooking_method,
    transition_temp,
  ]),
  probe: latest.settings?.probe,
});

// Five changes are expected at the end: adding, switching the automatic start, swapping, replacing
// and removing. "Cancel" must not cause one.
test('a second cooking function can be added, swapped with the first, changed and removed', async () => {
  open(CookingMethod.Bake);
  await press('Add Function');
  await expect.element(page.getByText('Add Second Function')).toBeVisible();
  // `query` doesn't wait, so this means something only because the dialog's title has been awaited
  // before. With a probe, candidates need probe settings as well as `multi_cook_option`.
  expect(page.getByRole('button', { name: 'Proof' }).query()).toBeNull();
  await press('Air Fry');
  await vi.waitFor(() =>
    expect(read().methods).toEqual([
      [CookingMethod.Bake, 125],
      [CookingMethod.AirFry, undefined],
    ]),
  );
  await expect.element(page.getByText('Add Function')).not.toBeInTheDocument();

  // The label names the current state, so this press switches the automatic start off.
  await press('On Autostart');
  await press('More 1');
  await press('Change Order');
  await vi.waitFor(() =>
    expect(read().methods).toEqual([
      [CookingMethod.AirFry, 125],
      [CookingMethod.Bake, undefined],
    ]),
  );
  // The automatic start was switched off while Air Fry was second. It belongs to the place and not
  // to the function, so Bake has it after the swap.
  await expect.poll(() => latest.settings?.cooking_methods[1]?.auto_start).toBe(false);

  await press('More 1');
  await press('Change Function');
  // Leads back to the options, which is why "Change Function" can be pressed again without "More
  // 1".
  await press('Cancel');
  await expect.element(page.getByRole('button', { name: 'Roast' })).not.toBeInTheDocument();
  await press('Change Function');
  await press('Roast');
  await vi.waitFor(() =>
    expect(read().methods).toEqual([
      [CookingMethod.AirFry, 125],
      [CookingMethod.Roast, undefined],
    ]),
  );

  await press('More 1');
  await press('Remove Function');
  await press('Remove Roast');
  await vi.waitFor(() => expect(read().methods).toEqual([[CookingMethod.AirFry, undefined]]));
  // The cook now ends where Air Fry would have handed over, at 125. `removeCookingFunction` sets
  // this target but leaves `transition_temp` on the remaining method, so the check above makes
  // sure that it is gone from the settings too.
  expect(read().probe).toEqual({ target_temp: 125, remove_temp: 125 });
  // One change for each press.
  expect(latest.changes).toHaveLength(5);
});

// Adding a function puts the transition 20 below the target, 145 - 20 = 125, and removing it
// lowers the target to 125. The earlier 145 has to be remembered, or each round would lower the
// target further.
test("removing and adding the second cooking function repeatedly doesn't change the chosen target", async () => {
  open(CookingMethod.Bake);
  const changeTarget = async (target_temp: number) => {
    latest.change?.({ updates: { probe: { target_temp, remove_temp: target_temp } } });
    await vi.waitFor(() => expect(read().probe?.target_temp).toBe(target_temp));
  };
  const expectEnds = (transition: number | undefined, target: number) =>
    vi.waitFor(() => {
      expect(read().methods?.[0]).toEqual([CookingMethod.Bake, transition]);
      expect(read().probe).toEqual({ target_temp: target, remove_temp: target });
    });
  const add = async () => {
    await press('Add Function');
    await press('Air Fry');
  };
  const remove = async () => {
    await press('More 1');
    await press('Remove Function');
    await press('Remove Air Fry');
  };

  // The second round is the one that matters: calculated from the lowered target, the transition
  // would be 125 - 20 = 105 instead of 125.
  for (let times = 0; times < 2; times++) {
    await add();
    await expectEnds(125, 145);
    await remove();
    await expectEnds(undefined, 125);
  }

  // A target set by the user replaces the earlier choice, even if it equals the lowered target.
  await changeTarget(160);
  // Going through 160 makes this a real change, as the target is already 125 after the last
  // removal.
  await changeTarget(125);
  await add();
  // 125 - 20 = 105. If the remembered 145 were still used, the result would be 125 and 145.
  await expectEnds(105, 125);
});

// Runs without a probe and compares names only, so temperatures play no part.
test('a double press adds only one cooking function and swaps only once', async () => {
  open(CookingMethod.Bake, false);
  const getNames = () => read().methods?.map(([name]) => name);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await press('Add Function');
  await pressTwice(button('Roast'));
  // Once the dialog has gone, the list is compared as a whole: a second addition would show up as
  // a third name.
  await expect.element(page.getByText('Add Second Function')).not.toBeInTheDocument();
  expect(getNames()).toEqual([CookingMethod.Bake, CookingMethod.Roast]);
  await press('More 1');
  await pressTwice(button('Change Order'));
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Two swaps would cancel each other out and leave Bake first, so the reversed order proves that
  // there was just one.
  expect(getNames()).toEqual([CookingMethod.Roast, CookingMethod.Bake]);
});
