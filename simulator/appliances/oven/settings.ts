/**
 * Describes which settings each group of the oven accepts, and supplies the values with which an
 * oven starts.
 */
export const settingShapes = {
  system: {
    temp_unit: 'number?',
    cavity_light_mode: 'number?',
    use_24hour_notation: 'flag?',
    auto_dst: 'flag?',
    timezone: 'number?',
    sleep_timeout: 'number?',
  },
  audio: { mute: 'flag?', volume: 'number?', voice_notification: 'flag?' },
  display: { brightness: 'number?' },
  developer: { dt_update_interval: 'number?' },
  haptic: { sound: 'flag?', vibration: 'flag?' },
} as const;

/**
 * Every oven spreads this object shallowly into its `groups`, so ovens share the inner objects.
 * Replace a group to change it, don't write into it.
 */
export const initialSettings = {
  system: {
    temp_unit: 0,
    cavity_light_mode: 0,
    use_24hour_notation: 0,
    auto_dst: 1,
    timezone: -5,
    language: 'en',
  },
  audio: { mute: 0, volume: 60, voice_notification: 1 },
  display: { brightness: 80 },
  developer: { dt_update_interval: 5 },
  haptic: { sound: 1, vibration: 1 },
};
