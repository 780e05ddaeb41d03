/*
 * Collects what the detail page shows of one cook: its texts, rows, avatar and cover picture. The
 * hook reads the temperature unit and the graph's results, then hands them with the record to
 * plain functions that build the texts. It requests no measurements itself; useCookGraph does that
 * for the same session id.
 */
import { smartToafTypes } from '@/base/catalogue/appliances';
import { createAndResizeImageUrl, resizedImageUrl } from '@/cloud/graphql/media/images';
import { useGraphDetail } from '@/cooking/thermometer/graphs/data/useGraphDetail';
import { getModelNumber, getToafHistoryIconName } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import type { AvatarProps } from '@/ui/design/legacy/avatar/Avatar';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getDetailRows } from './detailRows';
import { getRecordSubtitle, getRecordTitle } from './summary';

/**
 * A record without a session gets a falsy id, for which useCookGraph sends no request.
 */
export const getRecordSessionId = ({ data }: CookRecord): string => String(data.session_id ?? '');

function getAvatarIcon(record: CookRecord): AvatarProps['icon'] {
  const { icon } = record.data;
  if (icon) return { uri: createAndResizeImageUrl({ fileName: icon, size: '128' }) };
  const isOven = smartToafTypes.includes(getModelNumber(record));
  // An oven without a matching icon falls through to the general one, like any other model.
  return (isOven && getToafHistoryIconName(record.data)) || 'manual';
}

export function useCookingHistoryDetails({ history }: { history: CookRecord }) {
  // Undefined while the setting has no data, so the functions below must accept a missing unit.
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { isTablet } = useTheme().deviceInfo;
  const { showGraph, peakTemperature, totalCookTime } = useGraphDetail(getRecordSessionId(history));
  const cover = history.data.cover_photo;
  return {
    title: getRecordTitle(history, tempUnit),
    subtitle: getRecordSubtitle(history),
    listItems: getDetailRows({
      record: history,
      measured: { showGraph, peakTemperature, totalCookTime },
      tempUnit,
    }),
    avatarIcon: getAvatarIcon(history),
    avatarImage: cover
      ? { uri: resizedImageUrl({ imageUrl: cover, size: isTablet ? '512' : '256' }) }
      : undefined,
  };
}
