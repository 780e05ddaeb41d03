import { useCookerChange } from '@/cooking/cooker/control/useCookerChange';
import { useLiveCook } from '@/cooking/oven/live/useLiveCook';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { openHook } from '../openHook';
import type { Dice } from './dice';
import type { Home } from './home';

/** Changes what ovens and pots cook as their pages do, and leaves these some seconds later. */
export function openPages(home: Home, dice: Dice) {
  const open = new Set<() => void>();

  async function use<Page>(hook: () => Page, act: (page: Page) => void) {
    const staySec = dice.between(0, 20);
    const { current, leave } = await openHook(hook);
    // A sign-out was quicker, and took the page along.
    if (!home.getState().Auth.user.user_id) return leave();
    open.add(leave);
    act(current);
    setTimeout(() => {
      open.delete(leave);
      leave();
    }, staySec * 1000);
  }
  // The pages go with the app.
  home.onStart(() => {
    for (const leave of open) leave();
    open.clear();
  });

  return {
    changeOven({ id }: Oven) {
      const updates = dice.pick([
        { cooking_time: dice.between(5, 60) * 60 },
        { target_cavity_temp: dice.between(60, 80) * 5 },
      ]);
      void use(
        () => useLiveCook(id, {}),
        ({ changeCook }) => changeCook({ updates, actionIndex: 0 }),
      );
    },
    changePot({ id }: Cooker) {
      const cooking_time = dice.between(5, 60) * 60;
      void use(
        () => useCookerChange(id),
        ({ readTime, change }) => change({ cooking_time }, readTime().shown),
      );
    },
  };
}
