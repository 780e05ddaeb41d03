import type { BrowserContext, Page } from 'playwright';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { Hub } from '../../simulator/appliances/hub/hub';
import { findByEmail } from '../../simulator/identity/accounts';
import { email, openBuiltApp, signIn } from './builtApp';
import { startRoast } from './startAllCooks';

const PAST_COOKS = 1000;
/** Time after a start that isn't measured, because the app requests everything again. */
const UNMEASURED_MS = 20_000;
const MINUTES = 1;

interface Upkeep {
  /** Timers that have fired. */
  wakes: number;
  /** Characters written to storage. */
  written: number;
}

/** Makes each page count its timers and writes from the start. */
async function countUpkeep(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    const upkeep: Upkeep = { wakes: 0, written: 0 };
    const { setTimeout: wait, setInterval: repeat } = window;
    const counted =
      (task: TimerHandler) =>
      (...values: unknown[]) => {
        upkeep.wakes += 1;
        if (typeof task === 'function') task(...values);
      };
    const { setItem } = Storage.prototype;
    Object.assign(window, {
      upkeep,
      setTimeout: (task: TimerHandler, ...rest: []) => wait(counted(task), ...rest),
      setInterval: (task: TimerHandler, ...rest: []) => repeat(counted(task), ...rest),
    });
    Storage.prototype.setItem = function (key, text) {
      upkeep.written += text.length;
      setItem.call(this, key, text);
    };
  });
}

/** Returns how many timers fire and how many characters are stored per minute. */
async function measure(page: Page): Promise<Upkeep> {
  const read = () => page.evaluate(() => ({ ...(window as unknown as { upkeep: Upkeep }).upkeep }));
  await page.waitForTimeout(UNMEASURED_MS);
  const before = await read();
  await page.waitForTimeout(MINUTES * 60_000);
  const after = await read();
  return {
    wakes: (after.wakes - before.wakes) / MINUTES,
    written: (after.written - before.written) / MINUTES,
  };
}

/** Stores the data of a user who has cooked with the app for years and has read all its hints. */
function addPastCooks(page: Page): Promise<void> {
  const hintIds = Object.values(TooltipIdEnum);
  return page.evaluate(
    ([count, ids]) => {
      localStorage.setItem(
        'torvel/persist:Tooltip',
        JSON.stringify({ shownTooltipIds: JSON.stringify(ids) }),
      );
      const key = 'torvel/persist:Device';
      const record = JSON.parse(localStorage.getItem(key) ?? '{}');
      const historyData = { title: 'Sunday roast', notes: 'As always. '.repeat(45) };
      const cooks = Array.from({ length: count }, (_, cook) => [`past-${cook}`, { historyData }]);
      record.recordedData = JSON.stringify(Object.fromEntries(cooks));
      localStorage.setItem(key, JSON.stringify(record));
    },
    [PAST_COOKS, hintIds] as const,
  );
}

/**
 * Measures what the built app does while nobody uses it, on a phone with years of stored cooks: once while nothing
 * cooks, and once during a roast.
 */
export async function measureUpkeep() {
  const { simulator, url, context, stop } = await openBuiltApp();
  await countUpkeep(context);
  const first = await signIn(context, url);
  await first.waitForTimeout(UNMEASURED_MS);
  await addPastCooks(first);
  await first.close();

  const page = await context.newPage();
  await page.goto(url);
  const idle = await measure(page);
  const { kitchen } = simulator.control;
  const sam = findByEmail(simulator.control, email)?.id;
  const hub = kitchen.all().find((one) => one instanceof Hub && one.owner.user_id === sam) as Hub;
  startRoast(hub, (hub.probes[0] as Hub['probes'][number]).hardware.address);
  const cooking = await measure(page);
  await stop();
  return { pastCooks: PAST_COOKS, idle, cooking };
}
