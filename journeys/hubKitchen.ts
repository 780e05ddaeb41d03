import type { Page } from 'playwright';
import { sam } from './logIn.ts';
import { control } from './phone.ts';

export interface Appliance {
  id: string;
  kind: string;
  whose: string | null;
}

interface Hub extends Appliance {
  probes: { address: string }[];
  sessions: { session_id: string }[];
}

/** Sam's one of that kind, as it stands in the kitchen now. */
export async function findAppliance<Kind extends Appliance>(kind: string): Promise<Kind> {
  const { appliances } = (await (await control('GET', 'kitchen')).json()) as { appliances: Kind[] };
  const found = appliances.find((appliance) => appliance.kind === kind && appliance.whose === sam.email);
  if (!found) throw new Error(`Sam has no ${kind}`);
  return found;
}

/** A kitchen whose time flies while nobody has anything to do. */
export async function openKitchen(page: Page) {
  const getHub = () => findAppliance<Hub>('hub');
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
