import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { getInputColors } from '@/ui/design/legacy/textInputStyles';

const { colors } = deprecatedTheme.dark;
const field = () => page.getByRole('textbox');
const toRgb = (hex: string) =>
  `rgb(${[1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)).join(', ')})`;
const getBorder = () => getComputedStyle(field().element().parentElement as Element).borderTopColor;

const kinds = { TextInput, DeprecatedTextInput } as const;

function Comment({ kind, ...rest }: TextInputProps & { kind: keyof typeof kinds }) {
  const [text, setText] = useState('');
  const Input = kinds[kind];
  return <Input placeholder="Comment" value={text} onChangeText={setText} {...rest} />;
}

function EmptiedByIcon({ kind }: { kind: keyof typeof kinds }) {
  const [text, setText] = useState('');
  const Input = kinds[kind];
  const clear = { icon: 'close', iconLabel: 'Clear', onPressIcon: () => setText('') } as const;
  return <Input value={text} onChangeText={setText} {...clear} />;
}

test.each(['TextInput', 'DeprecatedTextInput'] as const)(
  '%s counts characters and limits their number',
  async (kind) => {
    renderView(<Comment kind={kind} multiline={true} maxLength={6} />);
    await expect.element(page.getByText('0/6')).toBeVisible();
    await page.getByRole('textbox', { name: 'Comment' }).fill('Too long');
    await expect.element(page.getByText('6/6')).toBeVisible();
  },
);

test.each(['TextInput', 'DeprecatedTextInput'] as const)(
  'after a %s is cleared with its icon, the user can continue typing',
  async (kind) => {
    renderView(<EmptiedByIcon kind={kind} />);
    await field().click();
    await userEvent.keyboard('Rost');
    await page.getByRole('button', { name: 'Clear' }).click();
    await userEvent.keyboard('Roast');
    await expect.element(field()).toHaveValue('Roast');
  },
);

test('the border shows whether the field has the focus', async () => {
  const [onFocus, onBlur] = [vi.fn(), vi.fn()];
  renderView(<Comment kind="TextInput" onFocus={onFocus} onBlur={onBlur} />);
  await expect.element(field()).toBeVisible();
  expect(getBorder()).toBe(toRgb(colors.borderPrimary));
  await field().click();
  await expect.poll(getBorder).toBe(toRgb(colors.borderAccent));
  (field().element() as HTMLElement).blur();
  await expect.poll(getBorder).toBe(toRgb(colors.borderPrimary));
  expect([onFocus.mock.calls.length, onBlur.mock.calls.length]).toEqual([1, 1]);
});

test('an empty error keeps the caption, and a message replaces it', async () => {
  renderView(<TextInput caption="Network" error="" icon="eyeOn" iconLabel="Show" onPressIcon={() => {}} />);
  await expect.element(page.getByText('Network')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Show' })).toBeVisible();
  expect(getBorder()).toBe(toRgb(colors.borderPrimary));

  renderView(<TextInput caption="Password" error="Wrong password" />);
  await expect.element(page.getByText('Wrong password')).toBeVisible();
  await expect.element(page.getByText('Password', { exact: true })).not.toBeInTheDocument();
  expect(document.querySelectorAll('[aria-invalid="true"]')).toHaveLength(1);
});

test('the older text field ignores touches if `touchable` is false', async () => {
  renderView(<Comment kind="DeprecatedTextInput" {...{ touchable: false }} />);
  await field().click({ force: true });
  await expect.element(field()).not.toHaveFocus();
});

const idle = { isEditable: true, isWrong: false, isFocused: false, borderColor: 'text' } as const;
test.each([
  [{}, { border: 'text', text: 'text', hint: 'lowEmphasis' }],
  [{ isFocused: true }, { border: 'primary', text: 'text', hint: 'lowEmphasis' }],
  [
    { isFocused: true, isWrong: true },
    { border: 'error', text: 'error', hint: 'error' },
  ],
  [
    { isEditable: false, isWrong: true },
    { border: 'lowEmphasis', text: 'lowEmphasis', hint: 'error' },
  ],
] as const)('the older text field has the right colours with %o', (state, expected) => {
  expect(getInputColors({ ...idle, ...state })).toEqual(expected);
});
