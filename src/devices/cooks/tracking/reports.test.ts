import { expect, test, vi } from 'vitest';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

// Appliances may report the same in several ways, and people see no difference.

test.each(['sent', 'all', 'withoutZeros'])(
  'a recipe that sears comes to its end with a pot that reports %s',
  async (reports) => {
    const home = await openHome(() => 0.5, { only: 'TP21-6-WIFI' });
    const [pot] = home.cookers;
    if (!pot) throw new Error('There is no pot');
    pot.handle({ reports });
    await home.pass(10);
    const reader = inviteReader(home, 'mushroom-risotto', pot);
    await reader.open();
    for (let turn = 0; turn < 200 && reader.progress()?.includes('.'); turn += 1) await reader.act();
    expect(reader.progress()).toBe('xxxxx');
  },
);
