import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import type { ProbeRecord } from '@/state/device/types';

const STEAK = 'root|beef|steak';

const doneness = (name: string, target_temp: number, marks = {}): CalculatorAppTree[] => {
  const path = `${STEAK}|${name}`;
  const cook_settings = {
    target_temp,
    estimated_cooking_time: 1200,
    rest_time: 300,
    cooking_state_notifications: [
      {
        notification_category: Category.REMOVE_FROM_HEAT,
        condition: { internal_temp: { gte: target_temp } },
      },
      { notification_category: Category.REST_TIME_COMPLETE, timer: 300 },
    ],
  };
  return [
    {
      node_id: path,
      path,
      name,
      section_key: 'doneness',
      children: [`${path}|results`],
      data: { target_temp, ...marks },
    },
    {
      node_id: `${path}|results`,
      path: `${path}|results`,
      name,
      node_type: 'external',
      data: { results: { name: 'Steak', icon: 'ico_me_be_05.png', cook_settings } },
    },
  ];
};

export const donenessNodes = [
  ...doneness('Rare', 125),
  ...doneness('Medium', 145, { is_usda_approved: true, is_chef_pick: true }),
  ...doneness('Well Done', 165, { is_usda_approved: true }),
];

/** A steak in three donenesses, by path. */
export const steakNodes: CalculatorNodes = Object.fromEntries(
  [
    { node_id: 'beef', path: 'root|beef', name: 'Beef', section_key: 'category', children: [STEAK] },
    {
      node_id: 'steak',
      path: STEAK,
      name: 'Steak',
      section_key: 'cut',
      children: donenessNodes.flatMap(({ path = '', data }) => (data?.results ? [] : path)),
    },
    ...donenessNodes,
  ].map((node) => [node.path, node]),
);

export const getNodes = (paths: readonly string[] = []): CalculatorAppTree[] =>
  paths.flatMap((path) => steakNodes[path] ?? []);

/** The levels of doneness that a steak has. */
export const steakDonenesses = getNodes(steakNodes[STEAK]?.children);

const probe = (number: number, changes: ProbeRecord = {}): ProbeRecord => ({
  address: `p${number}`,
  number,
  name: `Probe ${number}`,
  model_variant: `TV12-PRC-0${number}`,
  is_active: 1,
  battery_level: 80,
  ...changes,
});

/** A connected hub with three probes that are free and one that is lost. */
export const hubState = {
  Device: {
    uniqueDevices: {
      hub: {
        device_id: 'hub',
        category_id: '3',
        is_bt_connected: 1 as const,
        device: { model_number: 'TV12-1-HUB' },
        registered_list: ['p1', 'p2', 'p3', 'p4'],
      },
    },
    accessories: { probes: { p1: probe(1), p2: probe(2), p3: probe(3), p4: probe(4, { is_active: 0 }) } },
  },
};
