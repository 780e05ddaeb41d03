import { CookingMethod, FanSpeed, RackAccessory, RackPosition, TempLevel } from '@/base/catalogue/ovenCodes';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { ClientStatus } from '@/state/wifi/types';

const leaf = (name: string, results: NonNullable<CalculatorAppTree['data']>['results']) => ({
  node_id: name,
  path: `root|${name}|results`,
  name,
  version: '3',
  calculator_type: 'ASO' as const,
  data: { results: { name, icon: 'ico_food.png', ...results } },
});

/** A preset that roasts and then broils, by time or with a probe. */
export const salmon: CalculatorAppTree = leaf('Salmon', {
  pre_cook_instructions: [
    { title: '', description: 'Brush the fillets with oil.' },
    { title: '', description: 'Push the probe into the thickest part.', is_thermometer: true },
    { title: '', description: 'Slide the rack in.' },
  ],
  cook_settings: {
    keep_warm: false,
    rest_time: 120,
    temp_based: { target_temp: 145 },
    cooking_methods: [
      {
        cooking_method: CookingMethod.Roast,
        target_cavity_temp: 375,
        fan_speed: FanSpeed.Low,
        rack_position: RackPosition.Middle,
        time_based: {
          cooking_time: 660,
          adaptive_cooking_times: { min: 500 },
          cooking_state_notifications: [{ notification_category: 'flip_food_time', timer: 300 }],
        },
        temp_based: { remove_temp: 130, estimated_cooking_time: 660 },
      },
      {
        cooking_method: CookingMethod.Broil,
        temp_level: TempLevel.High,
        rack_position: RackPosition.Top,
        time_based: { cooking_time: 180 },
        temp_based: { remove_temp: 140, estimated_cooking_time: 180 },
      },
    ],
  },
});

/** A toast preset with three shades. The darkest has no "Frozen" option. */
export const toast: CalculatorAppTree = leaf('Sourdough', {
  cook_settings: {
    cooking_methods: [
      {
        cooking_method: CookingMethod.Toast,
        rack_accessories: [RackAccessory.WireRack],
        rack_position: RackPosition.Middle,
        time_based: {
          shade_level: 1,
          setting: {
            shade_level: {
              enum: [{ image: 'light.png', frozen_offset: 0 }, { image: 'mid.png', frozen_offset: 45 }, {}],
            },
          },
        },
      },
    ],
  },
});

const probe = {
  address: 'p1',
  number: 1,
  name: 'Probe 1',
  model_variant: 'TV12-PRC-01',
  battery_level: 80,
};

/** State with a connected oven that has found a probe. */
export const ovenState = {
  Network: { netInfo: { isInternetReachable: true } as never },
  Wifi: { clientStatus: ClientStatus.CONNECTED },
  Device: {
    uniqueDevices: {
      oven: {
        device_id: 'oven',
        category_id: '4',
        is_wifi_connected: true,
        device: { model_number: 'TV11', device_name: 'Olive' },
        scanned_probes: ['p1'],
      },
    },
    accessories: { probes: { p1: probe } },
    notificationCategories: [],
  },
};
