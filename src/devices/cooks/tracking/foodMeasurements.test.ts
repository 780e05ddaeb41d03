import { expect, test } from 'vitest';
import { getNextPeak, hasReachedTemperature } from '@/state/process/foodPeak';
import type { CookProcess } from '@/state/process/types';
import { Probe } from '../../../../simulator/appliances/hub/probe';
import { getMeasuredPeak } from './foodMeasurements';

const hardware = { address: 'p', serial_number: 's', number: 1, size: 'regular', color: 'white' };

/**
 * What happens to a probe:
 * - for how many seconds
 * - where the probe is
 * - the temperature of the air there, in °F
 * - after how many minutes the air reaches that temperature
 */
type Step = [seconds: number, change: Parameters<Probe['move']>[0], air?: number, airMin?: number];

const cooked: Step = [1500, { food: 'steak', place: 'grill' }];
/**
 * The probe stays in a done steak for some seconds after the next cook was started. Then it goes into the next food.
 */
const next = (seconds: number): Step[] => [
  [seconds, { place: 'counter' }],
  [5, { food: '' }],
  [300, { food: 'fish', place: 'grill' }],
];
const smoke = (minutes: number, airMin?: number): Step[] => [
  [30, { food: '', place: 'counter' }],
  [minutes * 60, { place: 'grill' }, 200, airMin],
  [600, { food: 'steak' }, 200],
];

test.each<[string, Step[], boolean, before?: Step[]]>([
  ['done', [cooked], true],
  ['done, with its probe in the next food', [cooked, [300, { food: 'chicken' }]], true],
  [
    'done, although it was warm at the start',
    [[900, { place: 'grill' }]],
    true,
    [[3000, { food: 'steak', place: 'oven' }, 115]],
  ],
  ['half done', [[900, { food: 'steak', place: 'grill' }]], false],
  [
    'raw, although its probe was held over the grill',
    [
      [20, { place: 'grill' }],
      [300, { food: 'steak' }],
    ],
    false,
  ],
  [
    'half done, with a probe that was moved',
    [
      [900, cooked[1]],
      [12, { food: '' }],
      [60, { food: 'same' }],
    ],
    false,
  ],
  ['raw, although its probe lay in a smoker for two minutes', smoke(2), false],
  ['raw, although its probe lay in a smoker for a quarter of an hour', smoke(15), false],
  ['raw, although its probe lay in a smoker that was heating up', smoke(20, 20), false],
  ['raw, although its probe stayed in the last steak for a moment', next(20), false, [[1200, cooked[1]]]],
  ['raw, although its probe stayed in the last steak for minutes', next(240), false, [[1200, cooked[1]]]],
])(
  'a steak is %s, according to both the phone’s readings and the cloud’s measurements',
  (_, steps, expected, before = []) => {
    const probe = new Probe(hardware, 'Probe 1');
    const rules = [{ notification_id: 'off', condition: { internal_temp: { gte: 130 } } }];
    let cook: CookProcess = { cooking_state_notifications: rules, createdAt: 0 };
    const graph = { total_elapsed_time: [0], internal_temp: [0], ambient_temp: [0] };
    const runSteps = (list: Step[], onReport: () => void) => {
      for (const [seconds, change, air, airMin = 0] of list) {
        probe.move(change);
        for (let elapsedSec = 0; elapsedSec < seconds; elapsedSec += 5) {
          if (air)
            probe.surroundings = airMin ? 72 + (air - 72) * Math.min(1, elapsedSec / 60 / airMin) : air;
          probe.pass(5);
          onReport();
        }
      }
    };
    runSteps(before, () => undefined);
    let seconds = 0;
    runSteps(steps, () => {
      const { internal_temp, ambient_temp } = probe.readings();
      const report = {
        internal_temp,
        ambient_temp,
        operating_warning: probe.warning,
        total_elapsed_time: seconds,
        timestamp: seconds * 1000,
      };
      cook = { ...cook, ...report, ...getNextPeak(cook, report) };
      if (seconds % 10 === 0)
        for (const name of ['total_elapsed_time', 'internal_temp', 'ambient_temp'] as const)
          graph[name][seconds / 10] = report[name];
      seconds += 5;
    });
    const peaks = [cook.peak, getMeasuredPeak(graph, { cooking_state_notifications: rules })];
    expect(peaks.map((peak) => hasReachedTemperature(130, peak))).toEqual([expected, expected]);
  },
);
