/*
 * Renders small views and reads their text to check that they follow changes outside React: a
 * stored key, a slice of the store, and the restoring of the saved state. Each test draws a view,
 * triggers one change inside `act`, and compares the text before and after.
 */
import { act, type ReactElement, useRef } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, test } from 'vitest';
import { PersistGate } from '@/app/store/PersistGate';
import { createPersistor } from '@/app/store/persistence';
import type { FeatureFlag } from '@/state/featureFlags/slice';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { useSlice } from './hooks';
import { removeStorageItem, setStorageItem, useStorageBoolean } from './storage';

const KEY = 'dontShow.test';

function StoredChoice() {
  const [value, setValue] = useStorageBoolean(KEY);
  return <Text onPress={() => setValue(true)}>{String(value)}</Text>;
}

function Flag() {
  const { sliceState, sliceActions } = useSlice('FeatureFlags');
  // The ref keeps the object of the first render, so a later render can tell whether it was given
  // a new one.
  const firstActions = useRef(sliceActions);
  const { name, enabled } = sliceState.entities.lowResVideos as FeatureFlag;
  return (
    <Text onPress={() => sliceActions.toggleFlag({ name, enabled })}>
      {`${enabled}, ${sliceActions === firstActions.current ? 'same' : 'new'} actions`}
    </Text>
  );
}

// The stored value would outlast a test, and the first expectation needs a key without a value.
beforeEach(() => removeStorageItem(KEY));

function draw(view: ReactElement) {
  const { element } = renderSync(view);
  // `act` applies the updates that the click causes before it returns, so the text can be checked
  // right after `press`.
  return { element, press: () => act(() => (element.firstElementChild as HTMLElement).click()) };
}

test('a view updates when a stored key changes, also from outside the view', () => {
  const { element, press } = draw(<StoredChoice />);
  expect(element.textContent).toBe('undefined');
  press();
  expect(element.textContent).toBe('true');
  // Writes without the hook's setter, so the view can only learn of the change through its
  // subscription to the key.
  act(() => setStorageItem(KEY, false));
  expect(element.textContent).toBe('false');
});

test('a view updates with its slice, and its bound actions stay the same', () => {
  const { element, press } = draw(
    <Provider store={startTestStore().store}>
      <Flag />
    </Provider>,
  );
  // The first render always says "same". The comparison only means something after the press, when
  // the changed slice has caused another render.
  expect(element.textContent).toBe('false, same actions');
  press();
  expect(element.textContent).toBe('true, same actions');
});

test('PersistGate renders nothing until the state is restored', () => {
  const persistor = createPersistor(startTestStore().store, {});
  const { element } = draw(
    <PersistGate persistor={persistor}>
      <Text>Dinner</Text>
    </PersistGate>,
  );
  // Nothing has called `persist` yet, so the gate still holds back its children.
  expect(element.textContent).toBe('');
  act(() => persistor.persist());
  expect(element.textContent).toBe('Dinner');
});
