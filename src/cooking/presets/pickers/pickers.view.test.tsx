import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { localeService } from '@/platform/locale';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import type { MultiPresetResult } from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { hubState, steakDonenesses, steakNodes } from '../testing';
import { DonenessSelection } from './DonenessSelection';
import { PresetsSlider } from './PresetsSlider';
import { ThermometerDonenessSelection } from './ThermometerDonenessSelection';

const press = (name: string | RegExp) => page.getByRole('button', { name }).click();
const getLevel = () => page.getByRole('slider').element().getAttribute('aria-valuetext');

function renderInApp(view: React.ReactNode) {
  const app = startTestStore({ state: hubState });
  onTestFinished(closeDialogs);
  renderView(<DialogStage store={app.store}>{view}</DialogStage>);
  return app;
}

const createPicked = () => ({ foods: [] as readonly MultiPresetResult[], assignAll: vi.fn() });
type Picked = ReturnType<typeof createPicked>;
const ignore = () => undefined;

/** Renders the choice of doneness, and keeps the state that the presets screen would keep. */
function Screen({
  picked,
  probeAddress,
  ...start
}: {
  picked: Picked;
  howMany: number;
  probeAddress?: string;
}) {
  const [howMany, setHowMany] = useState(start.howMany);
  const [multiPresetResults, setFoods] = useState(picked.foods);
  const show = (foods: readonly MultiPresetResult[]) => {
    picked.foods = foods;
    setFoods(foods);
  };
  return (
    <ThermometerDonenessSelection
      deviceId="hub"
      probeAddress={probeAddress}
      presetOptions={steakDonenesses}
      nodes={steakNodes}
      presetsSelectionState={{ howMany, multiPresetResults }}
      presetsSelectionActions={{
        setHowMany,
        addMultiPresetResult: (food) => show([...picked.foods, food]),
        updateMultiPresetResult: (index, changes) =>
          show(picked.foods.map((food, at) => (at === index ? { ...food, ...changes } : food))),
        assignAllPresetResults: picked.assignAll,
        setMultiPresetResults: ignore,
        handleSelectSearchResults: ignore,
        handleSelectPreset: ignore,
        handleSelectNode: ignore,
        handleUnselectNode: ignore,
      }}
    />
  );
}

/** Opens the choice of doneness for a number of foods. Returns a record that collects what the user chooses. */
function chooseFor(howMany: number, probeAddress?: string) {
  const picked = createPicked();
  renderInApp(<Screen picked={picked} howMany={howMany} probeAddress={probeAddress} />);
  return picked;
}

const describe = ({ foods }: { foods: readonly MultiPresetResult[] }) =>
  foods.map(({ probe, probeNickname, donenessNode, resultNode }) => [
    probe?.address,
    probeNickname,
    donenessNode?.name,
    getThermometerResults(resultNode).cook_settings.target_temp,
  ]);

test('each food gets a doneness and a probe of its own', async () => {
  const picked = chooseFor(3);
  await expect.element(page.getByText('Steak 1 of 3')).toBeVisible();
  await press('Next');
  await expect.element(page.getByText('Steak 2 of 3')).toBeVisible();
  await page.getByText('Rare').click();
  await expect.poll(getLevel).toBe('Rare');
  await press('Next');
  await press('Next');
  await expect
    .poll(() => describe(picked))
    .toEqual([
      ['p1', undefined, 'Medium', 145],
      ['p2', undefined, 'Rare', 125],
      ['p3', undefined, 'Rare', 125],
    ]);
  // Another press while the results are opening must not add a fourth food.
  await press('Next');
  expect(picked.foods).toHaveLength(3);
});

test('a probe that is assigned to another food is removed from its earlier one', async () => {
  const picked = chooseFor(2);
  await press('Next');
  await press(/Probe 2/);
  await press(/Steak #1/);
  await press('Remove Probe Assignment');
  await press('Select Probe');
  await expect.element(page.getByRole('button', { name: /Probe 1/ })).toBeVisible();
  await press('Next');
  await expect.poll(() => describe(picked).map(([address]) => address)).toEqual([undefined, 'p1']);
});

test('if all foods get the same doneness, the probe that the user has chosen is kept', async () => {
  const picked = chooseFor(2, 'p4');
  await expect.element(page.getByRole('button', { name: /Probe 4|Disconnected/ })).toBeVisible();
  await press('Assign Doneness To All');
  expect(picked.assignAll.mock.lastCall?.[2]).toBeUndefined();
  await press(/Disconnected/);
  await press(/Probe 3/);
  await press('Select Probe');
  await expect.element(page.getByRole('button', { name: /Probe 3/ })).toBeVisible();
  await press('Assign Doneness To All');
  const [resultNode, donenessNode, chosen] = picked.assignAll.mock.lastCall ?? [];
  expect([resultNode.path, donenessNode.name, chosen.probe.address]).toEqual([
    'root|beef|steak|Medium|results',
    'Medium',
    'p3',
  ]);
});

test('the user can reduce the number of foods while choosing', async () => {
  chooseFor(3);
  await press('Next');
  await press('Remove');
  await expect.element(page.getByText('Steak 2 of 2')).toBeVisible();
});

const weights = [2, 3, 4, 5].map((value) => ({
  node_id: `${value}`,
  path: `root|${value}`,
  name: `${value} lb`,
  section_key: 'weight',
  data: { measurement: { unit: 'lb', value: [value] }, temp_based_only: value === 3 },
}));

test('a weight can be shown in pounds or kilograms, and the choice is stored', async () => {
  vi.spyOn(localeService, 'getMeasurementSystem').mockReturnValue('metric');
  const onSelectPreset = vi.fn();
  const app = renderInApp(
    <PresetsSlider presetOptions={weights} presetsDeviceType="toaf" onSelectPreset={onSelectPreset} />,
  );
  await expect.element(page.getByRole('heading', { name: 'Weight' })).toBeVisible();
  expect(getLevel()).toBe('1.4 kg, 3 lb');
  await expect.element(page.getByText(/requires an Torvel Quill/)).toBeVisible();
  await press('3 lb');
  await expect.poll(getLevel).toBe('3 lb, 1.4 kg');
  expect(app.getState().App.measurementPreference).toEqual({ weight: 'lb' });
  await press('1.4 kg');
  await expect.poll(getLevel).toBe('1.4 kg, 3 lb');
  await press('Next');
  expect(onSelectPreset).toHaveBeenCalledExactlyOnceWith('root|3');
});

test.each(['toaf', 'thermometer'] as const)(
  'the need for a probe is only mentioned for ovens: %s',
  async (presetsDeviceType) => {
    const options = steakDonenesses.map((node) => ({
      ...node,
      data: { ...node.data, temp_based_only: true },
    }));
    renderInApp(
      <DonenessSelection
        presetOptions={options}
        presetsDeviceType={presetsDeviceType}
        onSelectPreset={ignore}
      />,
    );
    await expect.element(page.getByText('145°')).toBeVisible();
    expect(page.getByText(/requires an Torvel Quill/).elements()).toHaveLength(
      presetsDeviceType === 'toaf' ? 1 : 0,
    );
  },
);
