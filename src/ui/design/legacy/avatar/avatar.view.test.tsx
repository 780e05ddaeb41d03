import { useState } from 'react';
import { View } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { imageAssets } from '@/assets/imageAssets';
import { renderView } from '@/testing/renderView';
import { CheckBox } from '@/ui/design/legacy/CheckBox';
import { Typography } from '@/ui/design/theme/Typography';
import { type DefaultPicture, provideProfilePictureSource } from './profilePictureSource';
import { UserAvatar, type UserAvatarProps } from './UserAvatar';

const own = imageAssets.recipe as unknown as string;
const random = imageAssets.light as unknown as string;

const getRandom = vi.fn<() => Promise<DefaultPicture | undefined>>();
beforeEach(() => {
  getRandom.mockReset().mockResolvedValue({ id: '7', path: random });
  provideProfilePictureSource({ getRandom, resize: (address) => address });
});

/** Pressing "Switch" removes the picture or restores it. */
function Profile({ uri: first, ...rest }: UserAvatarProps) {
  const [uri, setUri] = useState(first);
  return (
    <View>
      <UserAvatar uri={uri} {...rest} />
      <Typography onPress={() => setUri(uri ? undefined : own)}>Switch</Typography>
    </View>
  );
}

const shownPicture = () => document.querySelector('img')?.getAttribute('src');

test('each time a user has no picture, a random one is requested', async () => {
  const onReceive = vi.fn();
  renderView(
    <Profile uri={own} shouldGetRandomIfNotDefined={true} onReceiveRandomProfilePicture={onReceive} />,
  );
  const press = () => page.getByText('Switch').click();
  await expect.poll(shownPicture).toBe(own);
  expect(getRandom).not.toHaveBeenCalled();

  await press();
  await expect.poll(shownPicture).toBe(random);
  await press();
  await press();
  await expect.poll(() => onReceive.mock.calls.length).toBe(2);
  expect(onReceive).toHaveBeenLastCalledWith({ type: 'default', id: '7', uri: random });
});

test('a random picture that arrives late changes nothing', async () => {
  const onReceive = vi.fn();
  const { promise, resolve } = Promise.withResolvers<DefaultPicture>();
  getRandom.mockReturnValue(promise);
  renderView(<Profile shouldGetRandomIfNotDefined={true} onReceiveRandomProfilePicture={onReceive} />);
  await page.getByText('Switch').click();
  await expect.poll(shownPicture).toBe(own);
  resolve({ id: '7', path: random });
  await promise;
  expect(onReceive).not.toHaveBeenCalled();
  expect(shownPicture()).toBe(own);
});

test('an avatar with a picture can be changed, but not one with initials', async () => {
  const onPress = vi.fn();
  renderView(
    <View>
      <UserAvatar initials="ab" isEditable={true} onPress={onPress} />
      <UserAvatar initials="cd" uri={own} isEditable={true} onPress={onPress} />
    </View>,
  );
  await expect.element(page.getByText('ab')).toBeVisible();
  await page.getByRole('button').click();
  expect(onPress).toHaveBeenCalledOnce();
  expect(page.getByTestId('avatarEditIconWrapper').elements()).toHaveLength(1);
});

test('a check box keeps its own state and reports each change', async () => {
  const onChange = vi.fn();
  renderView(
    <CheckBox onChange={onChange}>
      <Typography>Don’t show again</Typography>
    </CheckBox>,
  );
  const box = page.getByRole('checkbox', { name: 'Don’t show again' });
  await page.getByText('Don’t show again').click();
  await expect.element(box).not.toBeChecked();
  await box.click();
  await expect.element(box).toBeChecked();
  await userEvent.keyboard(' ');
  await expect.element(box).not.toBeChecked();
  expect(onChange.mock.calls).toEqual([[true], [false]]);
});
