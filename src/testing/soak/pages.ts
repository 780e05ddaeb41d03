import { useChangeCookSettings } from '@/cooking/cooker/control/useChangeCookSettings';
import { useLiveCookSettings } from '@/cooking/oven/live/useLiveCookSettings';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { runHook } from '../runHook';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';

/** Changes the cooks of ovens and cookers like their pages do. Each page is left some seconds later. */
export function createCookChanger(home: Home, dice: Dice) {
  const open = new Set<() => void>();

  async function visitPage<Page>(hook: () => Page, act: (page: Page) => void) {
    const staySec = dice.between(0, 20);
    const { current, leave } = await runHook(hook);
    // Leave the page at once if the user was logged out meanwhile.
    if (!home.getState().Auth.user.user_id) return leave();
    open.add(leave);
    act(current);
    setTimeout(() => {
      open.delete(leave);
      leave();
    }, staySec * 1000);
  }
  // Leave all pages when the app restarts.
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
      void visitPage(
        () => useLiveCookSettings(id, {}),
        ({ changeCook }) => changeCook({ updates, actionIndex: 0 }),
      );
    },
    changeCooker({ id }: Cooker) {
      const cooking_time = dice.between(5, 60) * 60;
      void visitPage(
        () => useChangeCookSettings(id),
        ({ readTime, change }) => change({ cooking_time }, readTime().shown),
      );
    },
  };
}
