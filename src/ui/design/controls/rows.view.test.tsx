import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { imageAssets } from '@/assets/imageAssets';
import { renderView } from '@/testing/renderView';
import { setTextSize } from '@/testing/textSize';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { ListItem } from '@/ui/design/controls/ListItem';
import { ListCard } from '@/ui/design/controls/listCard/ListCard';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { Typography } from '@/ui/design/theme/Typography';

const BROKEN = 'data:image/png;base64,broken';
const { recipe, light, empty } = imageAssets;

/** Shows the next picture on each press. */
function Album({ pictures }: { pictures: PictureSource[] }) {
  const [index, setIndex] = useState(0);
  return (
    <View>
      <AnimatedImage source={pictures[index]} style={{ width: 60, height: 60 }} />
      <Typography onPress={() => setIndex(index + 1)}>Next</Typography>
    </View>
  );
}

const shownPicture = () => document.querySelector('img')?.getAttribute('src');
const isLoading = () => document.querySelector('[role="progressbar"]') !== null;

test('a picture that fails to load is replaced by a built-in one until the source changes', async () => {
  renderView(<Album pictures={[BROKEN, recipe, BROKEN, light]} />);
  const next = page.getByText('Next');
  for (const expected of [recipe, light]) {
    await expect.poll(shownPicture).toBe(empty.thumbnailMissing);
    await expect.poll(isLoading).toBe(false);
    await next.click();
    await expect.poll(shownPicture).toBe(expected);
    await next.click();
  }
});

test('a picture that failed to load is requested again when the browser is online', async () => {
  const onError = vi.fn();
  renderView(<StyledImage source={BROKEN} onError={onError} style={{ width: 60, height: 60 }} />);
  await expect.poll(() => onError.mock.calls.length).toBe(1);
  const picture = document.querySelector('img');
  expect(picture).not.toBeVisible();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => onError.mock.calls.length).toBe(2);
  picture?.setAttribute('src', String(recipe));
  await expect.poll(() => picture?.checkVisibility({ visibilityProperty: true })).toBe(true);
});

test('a row can be pressed everywhere except on its own controls', async () => {
  const [onPress, onRightIconPress] = [vi.fn(), vi.fn()];
  const icon = { name: 'closeX' } as const;
  renderView(
    <View>
      <ListItem title="Hub" rightIcon={icon} rightIconLabel="Remove" {...{ onPress, onRightIconPress }} />
      <ListItem title="Probe" rightIcon={icon} onPress={onPress} />
      <ListItem
        title="Oven"
        disabled={true}
        rightIcon={icon}
        rightIconLabel="Stop"
        {...{ onPress, onRightIconPress }}
      />
    </View>,
  );
  const press = async (name: string) => {
    await page.getByRole('button', { name, exact: true }).click({ force: name === 'Oven' });
    return [onPress.mock.calls.length, onRightIconPress.mock.calls.length];
  };
  expect(await press('Remove')).toEqual([0, 1]);
  expect(await press('Hub')).toEqual([1, 1]);
  // Press the icon. As it has no action of its own, it belongs to the row's button.
  const probe = page.getByRole('button', { name: 'Probe', exact: true });
  await userEvent.click(probe.element().querySelector('svg') as Element);
  expect(onPress).toHaveBeenCalledTimes(2);
  expect(await press('Oven')).toEqual([2, 1]);
  expect(await press('Stop')).toEqual([2, 2]);
});

test('beside a large title, a value moves to the next line, but a control stays', async () => {
  setTextSize(2);
  const isBelow = (text: string, title: string) => {
    const [value, above] = [text, title].map((name) =>
      page.getByText(name, { exact: true }).element().getBoundingClientRect(),
    );
    return value && above && value.top >= above.bottom;
  };
  const [set, cold] = ['Set', 'Cold'].map((text) => <Typography key={text}>{text}</Typography>);
  renderView(
    <View>
      <ListItem title="Resting timer" rightText="5 min" />
      <ListItem title="Ambient alerts" rightComponent={set} hasControls={false} />
      <ListItem title="Warm" rightComponent={cold} />
    </View>,
  );
  await expect.element(page.getByText('Cold')).toBeVisible();
  expect(isBelow('5 min', 'Resting timer')).toBe(true);
  expect(isBelow('Set', 'Ambient alerts')).toBe(true);
  expect(isBelow('Cold', 'Warm')).toBe(false);
});

test('only elements with an action are buttons', async () => {
  renderView(
    <View>
      <ListCard title="Card" titleTag={{ title: 'New' }} onPress={vi.fn()} />
      <ListItem title="Version" rightText="12.04" />
      <Tag title="Shared" />
    </View>,
  );
  await expect.element(page.getByText('Shared')).toBeVisible();
  expect(document.querySelectorAll('button, [tabindex="0"]')).toHaveLength(1);
});
