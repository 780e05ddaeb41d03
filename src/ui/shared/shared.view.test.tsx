import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { Counter } from './buttons/Counter';
import { CollapsibleItem, type CollapsibleItemProps } from './collapsible/CollapsibleItem';
import { Card } from './contentCard/Card';
import { MultipleUserAvatar } from './people/MultipleUserAvatar';
import { SpokenChange } from './SpokenChange';

const boxOf = (testID: string) => page.getByTestId(testID).element().getBoundingClientRect();

function Section({ onCollapsedChange }: Pick<CollapsibleItemProps, 'onCollapsedChange'>) {
  const [isOpen, setOpen] = useState(false);
  return (
    <View>
      <CollapsibleItem title="Tips" open={isOpen} onCollapsedChange={onCollapsedChange}>
        <View style={{ height: 90 }}>
          <Typography>Move the hub closer</Typography>
        </View>
      </CollapsibleItem>
      <View testID="below" />
      <Typography onPress={() => setOpen(!isOpen)}>Steer</Typography>
    </View>
  );
}

test('a section can be opened with its header or by its parent, but only presses are reported', async () => {
  const onCollapsedChange = vi.fn();
  renderView(<Section onCollapsedChange={onCollapsedChange} />);
  const header = page.getByRole('button', { name: 'Tips' });
  await expect.element(header).toHaveAttribute('aria-expanded', 'false');
  const closed = boxOf('below').top;
  const opened = () => boxOf('below').top - closed;

  await header.click();
  await expect.poll(opened).toBe(90);
  await header.click();
  await expect.poll(opened).toBe(0);
  await expect.element(page.getByText('Move the hub closer')).not.toBeVisible();
  await page.getByText('Steer').click();
  await expect.poll(opened).toBe(90);
  expect(onCollapsedChange.mock.calls).toEqual([[true], [false]]);
});

test('a header with its own controls opens the section when pressed beside them', async () => {
  const [onRemove, onCollapsedChange] = [vi.fn(), vi.fn()];
  const section = (
    <View style={{ flexDirection: 'row' }}>
      <Typography>Beef stew</Typography>
      <Button variant="primary" onPress={onRemove}>
        Remove
      </Button>
    </View>
  );
  renderView(<CollapsibleItem section={section} onCollapsedChange={onCollapsedChange} />);
  await page.getByRole('button', { name: 'Remove' }).click();
  await page.getByText('Beef stew').click();
  expect(onRemove).toHaveBeenCalledOnce();
  expect(onCollapsedChange.mock.calls).toEqual([[true]]);
});

test('a press on the author of a card doesn’t press the card', async () => {
  const onPress = vi.fn();
  const profile = { user_id: '1', username: 'ada', pictureSource: { uri: 'data:,' } };
  renderView(<Card title="Stew" profile={profile} onPress={onPress} />);
  await page.getByRole('button', { name: 'ada' }).click();
  expect(onPress).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Stew' }).click();
  expect(onPress).toHaveBeenCalledOnce();
});

test.each([
  [1, 1, undefined],
  [2, 1.25, undefined],
  [5, 1.75, '+3'],
])('the avatars of %i people are as wide as %f avatars', async (count, sides, badge) => {
  const people = Array.from({ length: count }, (_, index) => ({ userId: `${index}`, initials: `p${index}` }));
  renderView(
    <View testID="group" style={{ alignSelf: 'flex-start' }}>
      <MultipleUserAvatar userProfiles={people} size="small" />
    </View>,
  );
  await expect.element(page.getByText('p0')).toBeVisible();
  expect(boxOf('group').width).toBe(48 * sides);
  expect(page.getByText(/^\+/).query()?.textContent).toBe(badge);
});

test('a counter stops at its limits', async () => {
  renderView(<Counter value={1} minValue={1} maxValue={2} onIncrement={vi.fn()} onDecrement={vi.fn()} />);
  await expect.element(page.getByRole('button', { name: 'Less' })).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'More' })).toBeEnabled();
});

function Steps() {
  const [text, setText] = useState('Step 2');
  return (
    <View>
      <SpokenChange text={text} />
      <Typography onPress={() => setText('')}>{text || 'Nothing to do'}</Typography>
    </View>
  );
}

test('SpokenChange leaves no bare text in a view when its text is removed: phones don’t allow that', async () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  renderView(<Steps />);
  await page.getByText('Step 2').click();
  await expect.element(page.getByText('Nothing to do')).toBeVisible();
  expect(errors.mock.calls.flat().filter((text) => /text node/.test(String(text)))).toEqual([]);
  errors.mockRestore();
});
