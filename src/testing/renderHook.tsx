import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { renderSync } from './renderSync';
import type { startTestStore } from './testStore';

function Caller({ call }: { call: () => void }) {
  call();
  return null;
}

/** A screen that is always focused. */
const screen = { isFocused: () => true, addListener: () => () => undefined };

/**
 * Runs a hook in a view with the app's store. Its latest result is updated after each change. Pass `navigation` if the
 * hook needs a screen.
 */
export function renderHook<Answer>(
  { store }: Pick<ReturnType<typeof startTestStore>, 'store'>,
  hook: () => Answer,
  navigation?: Partial<NavigationProp<ParamListBase>>,
) {
  const last: { answer?: Answer } = {};
  const view = (call: () => Answer) => (
    <Provider store={store}>
      <NavigationContext
        value={navigation && ({ ...screen, ...navigation } as unknown as NavigationProp<ParamListBase>)}
      >
        <Caller
          call={() => {
            last.answer = call();
          }}
        />
      </NavigationContext>
    </Provider>
  );
  const { redraw } = renderSync(view(hook));
  return {
    get current() {
      return last.answer as Answer;
    },
    /** Renders again with another call of the hook, for example with other arguments. */
    redraw: (next: () => Answer) => redraw(view(next)),
    /** Removes the view. */
    leave: () => redraw(null),
  };
}
