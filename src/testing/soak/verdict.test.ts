import { expect, test, vi } from 'vitest';
import { openHome } from './home';
import { keepReminders } from './reminders';
import { createVerdict } from './verdict';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([1, 2])(
  'the soak lets a cooker hear late of its recipe, but only once (told %i times)',
  async (times) => {
    const home = await openHome(() => 0.5);
    const verdict = createVerdict(home, keepReminders());
    for (let time = 0; time < times; time += 1) home.asked.push('cooker/cmd/set_setting/phone');
    const idle = verdict.judgeRound([]).filter((complaint) => complaint.includes('set_setting'));
    expect(idle).toHaveLength(times - 1);
  },
);
