/** What is known of the cook whose dish a photo shows, as texts for people. */
export interface CookInfo {
  /** The appliance's category; a thermometer's without one. */
  deviceCategories?: string;
  doneness?: string;
  sessionName?: string;
  targetTemp?: string;
  totalCookTime?: string;
  userName?: string;
}

interface Head {
  /** Stands under the appliance's name. */
  value?: string;
}

type ColumnLabel = 'doneness' | 'targetTemperature' | 'totalTime' | 'appliance';

interface Column {
  label: ColumnLabel;
  value?: string;
}

/** How the foot of the photo tells of the cook: a name in the middle, and columns below it. */
export function arrangeCookInfo(info: CookInfo): { head?: Head; columns: Column[] } {
  const { doneness, sessionName, targetTemp, totalCookTime } = info;
  if (!sessionName && !(targetTemp && totalCookTime)) return { head: { value: targetTemp }, columns: [] };
  const columns: Column[] = [{ label: sessionName ? 'targetTemperature' : 'appliance', value: targetTemp }];
  if (doneness) columns.unshift({ label: 'doneness', value: doneness });
  if (totalCookTime) columns.push({ label: 'totalTime', value: totalCookTime });
  return { head: sessionName ? { value: sessionName } : undefined, columns };
}
