import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import type { PromiseState } from '@/state/access/promiseState';
import { deviceActionCreators } from '@/state/device/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { useErrorToast } from './useErrorToast';
import { useErrorTranslation } from './useErrorTranslation';
import { useNavigateToOverview } from './useNavigateToOverview';
import { usePromise } from './usePromise';

afterEach(() => toasts.hide());

interface HookProps<Input, Result> {
  hook: (input: Input) => Result;
  input: Input;
  onResult: (result: Result) => void;
}

function Hook<Input, Result>({ hook, input, onResult }: HookProps<Input, Result>) {
  onResult(hook(input));
  return null;
}

/** Renders a hook. `run` renders it again with another input. */
function startHook<Input, Result>(hook: (input: Input) => Result, input: NoInfer<Input>) {
  const app = startTestStore();
  let result: Result | undefined;
  const storeResult = (value: Result) => {
    result = value;
  };
  const view = (value: Input) => (
    <Provider store={app.store}>
      <Hook hook={hook} input={value} onResult={storeResult} />
    </Provider>
  );
  const { redraw } = renderSync(view(input));
  const current = () => result as Result;
  return {
    app,
    current,
    run(value: Input) {
      redraw(view(value));
      return current();
    },
  };
}

test.each([
  [{ message: 'Basket is full' }, 'Basket is full'],
  [
    { message: 'wrong-password', translationKey: 'errors:auth.wrongPassword' },
    'Incorrect password. Please try again.',
  ],
  [{ message: 'Basket is full', translationKey: '' }, 'Basket is full'],
  [undefined, undefined],
])('the error %o reads "%s"', (error, text) => {
  expect(startHook(useErrorTranslation, undefined).current()(error)).toBe(text);
});

const [loading, reset] = [
  { loading: true, data: null, error: null },
  { loading: false, data: null, error: null },
];
const success = (data: string) => ({ loading: false, data, error: null });
const failure = (error: string | null) => ({ loading: false, data: null, error });

test('a screen sees only the requests that ran since it opened', () => {
  type State = PromiseState<string, string> | undefined;
  const { current, run } = startHook((state: State) => usePromise(state), success('old'));
  expect(current()).toEqual(reset);
  expect(run({ ...success('old') })).toEqual(reset);
  expect(run(loading)).toEqual(loading);
  expect(run(success('new'))).toEqual(success('new'));
  expect(run(reset)).toEqual(success('new'));
  expect(run(undefined)).toEqual(success('new'));
  expect(run(failure('busy'))).toEqual(failure('busy'));
  // A failure whose error is missing ends the loading state, too.
  run(loading);
  expect(run(failure(null))).toEqual(reset);
});

test('a failed command shows one toast, with the name of the appliance', () => {
  const show = vi.spyOn(toasts, 'show');
  const hub = { deviceId: 'hub', device: { device: { device_name: 'Porch' } }, force: true };
  const { app, run } = startHook(useErrorToast, { error: { code: 1 }, deviceId: 'hub' });
  expect(show).toHaveBeenCalledOnce();
  const error = { code: 2 };
  run({ error: undefined, deviceId: 'hub' });
  act(() => void app.dispatch(deviceActionCreators.updateDevice(hub)));
  run({ error, deviceId: 'hub' });
  run({ error, deviceId: 'hub' });
  expect(show).toHaveBeenCalledTimes(2);
  expect(show).toHaveBeenLastCalledWith({
    type: 'custom',
    text1: 'Command Failed',
    text2: 'There was a problem reaching Porch. Please try again.',
    visibilityTime: 10_000,
    props: { type: 'error', icon: 'caution' },
  });
});

const Stack = createNativeStackNavigator();
const Nothing = () => null;

const useOpeners = () => ({
  open: useNavigateToOverview(),
  replace: useNavigateToOverview({ replace: true, fade: true }),
});

test('a recipe opens in the existing recipe screen, and analytics logs where it was opened', async () => {
  const { logEvent } = recordAnalytics();
  startTestStore({ state: { Screen: { screenLocation: 'RecipesHome' } } });

  let currentOpeners = {} as ReturnType<typeof useOpeners>;
  const storeOpeners = (openers: typeof currentOpeners) => {
    currentOpeners = openers;
  };
  const navigation = createNavigationContainerRef<Record<string, object | undefined>>();
  const routes = () => navigation.getRootState()?.routes.map(({ name }) => name);
  renderSync(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator>
        <Stack.Screen name="RecipesHome">
          {() => <Hook hook={useOpeners} input={undefined} onResult={storeOpeners} />}
        </Stack.Screen>
        <Stack.Screen name="RecipeOverview" component={Nothing} />
        <Stack.Screen name="Comments" component={Nothing} />
      </Stack.Navigator>
    </NavigationContainer>,
  );

  const click = { recipeId: 'r1', recipeName: 'Roast', recipeDeviceUsed: 'TV12-1-HUB' };
  act(() => currentOpeners.open({ ...click, screenName: 'RecipesHome' }));
  act(() => navigation.dispatch({ type: 'NAVIGATE', payload: { name: 'Comments' } }));
  act(() => currentOpeners.open({ ...click, recipeId: 'r2', screenName: 'HomeMain' }));
  expect(routes()).toEqual(['RecipesHome', 'RecipeOverview']);
  expect(navigation.getCurrentRoute()?.params).toMatchObject({
    recipeId: 'r2',
    analytics: { screen_content: 'Roast', screen_content_id: 'r2', model_number: 'TV12-1-HUB' },
  });
  expect(logEvent.mock.calls).toEqual([
    [
      'recipe_click',
      { recipe_id: 'r1', recipe_name: 'Roast', screen_location: 'RecipesHome' },
      'firebase-only',
    ],
    [
      'general.click',
      expect.objectContaining({ screen_name: 'RecipesHome', screen_context: 'smart_thermometer' }),
      'aws-pinpoint-only',
    ],
    ['recipe_click', expect.objectContaining({ recipe_id: 'r2' }), 'firebase-only'],
    [
      'general.click',
      expect.objectContaining({ screen_name: 'HomeMain', screen_context: undefined }),
      'aws-pinpoint-only',
    ],
  ]);

  act(() => navigation.goBack());
  act(() => currentOpeners.replace({ ...click, screenName: 'RecipesHome' }));
  expect(routes()).toEqual(['RecipeOverview']);
});
