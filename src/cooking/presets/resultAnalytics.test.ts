import { expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { logPresetResultAnalytics } from './resultAnalytics';
import { getNodes, steakNodes } from './testing';

vi.mock('@/platform/analytics', () => ({ logEvent: vi.fn() }));

const cook = (doneness: string) => ({
  donenessNode: steakNodes[`root|beef|steak|${doneness}`],
  resultNode: steakNodes[`root|beef|steak|${doneness}|results`],
});

test('each analytics service gets a preset in its own format, and the donenesses if they differ', () => {
  const logResults = (...donenesses: string[]) => {
    vi.mocked(logEvent).mockClear();
    logPresetResultAnalytics({
      eventName: 'times_temps.result.opened',
      multiPresetResults: donenesses.map(cook),
      selectedNodes: getNodes(['root|beef', 'root|beef|steak']),
      modelNumber: 'TV12',
    });
    return vi.mocked(logEvent).mock.calls;
  };
  const common = { name: 'Steak', model_number: 'TV12', probe_session_count: 2 };
  expect(logResults('Medium', 'Rare')).toEqual([
    [
      'times_temps.result.opened',
      { ...common, category: 'Beef', selections: 'Beef • Steak', multiple_doneness: 'Medium, Rare' },
      'firebase-only',
    ],
    [
      'times_temps.result.opened',
      { ...common, selections: ['Beef', 'Steak'], multiple_doneness: ['Medium', 'Rare'] },
      'aws-pinpoint-only',
    ],
  ]);
  expect(logResults('Medium', 'Medium')[1]?.[1]).toEqual({ ...common, selections: ['Beef', 'Steak'] });
});
