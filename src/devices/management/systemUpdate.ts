/** Where a hub keeps each setting. */
const SETTING_GROUPS: Readonly<Record<string, string | undefined>> = {
  device_name: 'config',
  dt_update_interval: 'config',
  temp_unit: 'config',
  weight_unit: 'config',
  language: 'config',
  mute: 'audio',
  volume: 'audio',
  ota_server_url: 'ota',
};

type Settings = Readonly<Record<string, unknown>>;

/** Settings as a hub takes them: in groups, and at the top where it has none for them. */
export function processUpdateSystemData(settings: Settings): Settings {
  const groups: Record<string, Record<string, unknown>> = {};
  const others: Record<string, unknown> = {};
  for (const [name, value] of Object.entries(settings)) {
    const group = Object.hasOwn(SETTING_GROUPS, name) ? SETTING_GROUPS[name] : undefined;
    if (group) groups[group] = { ...groups[group], [name]: value };
    else others[name] = value;
  }
  return { ...others, ...groups };
}
