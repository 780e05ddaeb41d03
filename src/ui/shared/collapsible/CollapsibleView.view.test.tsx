/*
 * Checks CollapsibleView from the outside, through the position of an empty view right below it:
 * the distance this view has moved from its closed position is the height of the collapsible one.
 * The steps build on each other, from opening at 50 px and growing to 80 px to a quick close and
 * reopen and a final close.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { CollapsibleView } from './CollapsibleView';

function Screen() {
  const [isOpen, setOpen] = useState(false);
  const [height, setHeight] = useState(50);
  return (
    <View>
      <Pressable role="button" onPress={() => setOpen(!isOpen)}>
        <Text>toggle</Text>
      </Pressable>
      <Pressable role="button" onPress={() => setHeight(height + 30)}>
        <Text>grow</Text>
      </Pressable>
      <CollapsibleView isOpen={isOpen} duration={100}>
        <View style={{ height }}>
          <Text>content</Text>
        </View>
      </CollapsibleView>
      <View testID="below" />
    </View>
  );
}

test('an open view is as high as its content, and a closed one renders no content', async () => {
  renderView(<Screen />);
  const content = page.getByText('content');
  const topOfRest = () => page.getByTestId('below').element().getBoundingClientRect().top;
  await expect.element(page.getByTestId('below')).toBeInTheDocument();
  // Closed content is still rendered once to be measured. Its absence shows that this is over, so
  // the position read next is the closed one.
  await expect.element(content).not.toBeInTheDocument();
  const closed = topOfRest();
  const press = (name: string) => page.getByRole('button', { name }).click();

  await press('toggle');
  await expect.poll(() => topOfRest() - closed).toBe(50);
  await press('grow');
  await expect.poll(() => topOfRest() - closed).toBe(80);
  // The second press may come before the closing animation of 100 ms ends. The content must then
  // stay, although a close had begun.
  await press('toggle');
  await press('toggle');
  await expect.poll(() => topOfRest() - closed).toBe(80);
  await expect.element(content).toBeVisible();
  await press('toggle');
  await expect.element(content).not.toBeInTheDocument();
  // Needs no polling, because the content is removed only after the closing animation has
  // finished.
  expect(topOfRest()).toBe(closed);
});
