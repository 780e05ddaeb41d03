import { hubSettings } from '@/base/catalogue/settings';

const parts = new Map<string, string>(hubSettings.map(({ name, part }) => [name, part]));

type Settings = Readonly<Record<string, unknown>>;

/** Arranges settings as a hub expects them: in groups, or at the top level if they belong to none. */
export function processUpdateSystemData(settings: Settings): Settings {
  const groups: Record<string, Record<string, unknown>> = {};
  const others: Record<string, unknown> = {};
  for (const [name, value] of Object.entries(settings)) {
    const part = parts.get(name);
    if (part) groups[part] = { ...groups[part], [name]: value };
    else others[name] = value;
  }
  return { ...others, ...groups };
}
