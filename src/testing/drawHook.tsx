import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { drawAtOnce } from './drawAtOnce';
import type { startTestStore } from './testStore';

function Caller({ call }: { call: () => void }) {
  call();
  return null;
}

/** A screen that people see, and that never changes. */
const screen = { isFocused: () => true, addListener: () => () => undefined };

/** What a hook answers to a view of the app's store, now and after each change. One that needs a screen gets its `navigation`. */
export function drawHook<Answer>(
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
  const { redraw } = drawAtOnce(view(hook));
  return {
    get current() {
      return last.answer as Answer;
    },
    /** Calls the hook with other arguments. */
    redraw: (next: () => Answer) => redraw(view(next)),
    /** The view goes. */
    leave: () => redraw(null),
  };
}
