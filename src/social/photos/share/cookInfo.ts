/** Texts about the cook whose dish is on a photo. */
export interface CookInfo {
  /** Category of the appliance. If missing, the appliance is a thermometer. */
  deviceCategories?: string;
  doneness?: string;
  sessionName?: string;
  targetTemp?: string;
  totalCookTime?: string;
  userName?: string;
}

interface Head {
  /** Shown below the appliance's name. */
  value?: string;
}

type ColumnLabel = 'doneness' | 'targetTemperature' | 'totalTime' | 'appliance';

interface Column {
  label: ColumnLabel;
  value?: string;
}

/** Arranges the texts at the bottom of the photo: a heading in the middle, and columns below it. */
export function arrangeCookInfo(info: CookInfo): { head?: Head; columns: Column[] } {
  const { doneness, sessionName, targetTemp, totalCookTime } = info;
  if (!sessionName && !(targetTemp && totalCookTime)) return { head: { value: targetTemp }, columns: [] };
  const columns: Column[] = [{ label: sessionName ? 'targetTemperature' : 'appliance', value: targetTemp }];
  if (doneness) columns.unshift({ label: 'doneness', value: doneness });
  if (totalCookTime) columns.push({ label: 'totalTime', value: totalCookTime });
  return { head: sessionName ? { value: sessionName } : undefined, columns };
}
