import type { Page } from 'playwright';
import { sam } from './logIn.ts';
import { control } from './phone.ts';

interface Hub {
  id: string;
  kind: string;
  whose: string | null;
  probes: { address: string }[];
  sessions: { session_id: string }[];
}

/** A kitchen whose time flies while nobody has anything to do. */
export async function openKitchen(page: Page) {
  async function getHub(): Promise<Hub> {
    const { appliances } = (await (await control('GET', 'kitchen')).json()) as { appliances: Hub[] };
    const hub = appliances.find(({ kind, whose }) => kind === 'hub' && whose === sam.email);
    if (!hub) throw new Error('Sam has no hub');
    return hub;
  }
  const { id, probes } = await getHub();
  const see = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).first().waitFor();
  return {
    getHub,
    see,
    passTime: (seconds: number) => control('POST', 'kitchen', { pass: seconds }),
    changeHub: (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes }),
    /** The first ones; each is in a food of its own. */
    moveProbes: (count: number, changes: object) =>
      Promise.all(
        probes
          .slice(0, count)
          .map(({ address }) => control('POST', 'kitchen/appliance', { id, probe: address, ...changes })),
      ),
    async waitFor(text: string) {
      await control('POST', 'kitchen', { speed: 60 });
      await see(text);
      await control('POST', 'kitchen', { speed: 1 });
    },
  };
}
