import type { Page } from 'playwright';
import { sam } from './logIn.ts';
import { control } from './phone.ts';

export interface Appliance {
  id: string;
  kind: string;
  owner: string | null;
}

interface Hub extends Appliance {
  probes: { address: string }[];
  sessions: { session_id: string }[];
}

/** Returns the current state of Sam's appliance of this kind, from the simulator. */
export async function findAppliance<Kind extends Appliance>(kind: string): Promise<Kind> {
  const { appliances } = (await (await control('GET', 'kitchen')).json()) as { appliances: Kind[] };
  const found = appliances.find((appliance) => appliance.kind === kind && appliance.owner === sam.email);
  if (!found) throw new Error(`Sam has no ${kind}`);
  return found;
}

/**
 * Returns functions that read and control the simulated kitchen with its hub. `waitFor` speeds up the kitchen's time
 * until a text is shown.
 */
export async function createKitchenControls(page: Page) {
  const getHub = () => findAppliance<Hub>('hub');
  const { id, probes } = await getHub();
  const see = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).first().waitFor();
  return {
    getHub,
    see,
    passTime: (seconds: number) => control('POST', 'kitchen', { pass: seconds }),
    changeHub: (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes }),
    /** Applies the changes to the first `count` probes. If the changes contain food, each probe gets its own piece. */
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
