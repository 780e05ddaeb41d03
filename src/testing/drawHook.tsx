import { Provider } from 'react-redux';
import { drawAtOnce } from './drawAtOnce';
import type { startTestStore } from './testStore';

function Caller({ call }: { call: () => void }) {
  call();
  return null;
}

/** What a hook answers to a view of the app's store, now and after each change. */
export function drawHook<Answer>(
  { store }: Pick<ReturnType<typeof startTestStore>, 'store'>,
  hook: () => Answer,
) {
  const last: { answer?: Answer } = {};
  const view = (call: () => Answer) => (
    <Provider store={store}>
      <Caller
        call={() => {
          last.answer = call();
        }}
      />
    </Provider>
  );
  const { redraw } = drawAtOnce(view(hook));
  return {
    get current() {
      return last.answer as Answer;
    },
    /** Calls the hook with other arguments. */
    redraw: (next: () => Answer) => redraw(view(next)),
  };
}
