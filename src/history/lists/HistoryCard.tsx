/*
 * Draws one past cook as a card with its date, description, picture, setting, appliance and
 * participants. The category, data and model number are taken from the record once and handed to
 * the helpers that make the texts and icons. A press opens the detail page with the same record
 * and people, so that page gets them from the card.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceIcon } from '@/base/catalogue/appliances';
import {
  getCookingSettingIconAndText,
  getHistoryCardDescription,
  getHistoryDeviceName,
  getModelNumber,
} from '@/history/records/cardTexts';
import type { CookParticipant } from '@/history/records/cookParticipants';
import type { CookRecord } from '@/history/records/historyData';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DeprecatedListCard } from '@/ui/shared/listCard/DeprecatedListCard';
import { IconWithText } from '@/ui/shared/listCard/IconWithText';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';
import { ListIconCard } from './ListIconCard';

interface Props {
  /**
   * Also passed on unchanged to the detail page.
   */
  record: CookRecord;
  /** When the user started the cook or joined it. */
  date: string | undefined;
  /**
   * May be empty, in which case the card has no row of avatars.
   */
  people: CookParticipant[];
}

/** Category for records that have none. */
const NO_CATEGORY = -1 as never;

/**
 * Renders again only if a prop is a new object or value, so lists should keep records and people
 * stable between renders.
 */
export const HistoryCard = memo(function HistoryCard({ record, date, people }: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'calendar' });
  const styles = useStyles();
  const { navigate } = useAppNavigation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Without a category, `ListIconCard` would take the data for a notification. The substitute -1
  // keeps it a cook.
  const { data, type: cookingCategory = NO_CATEGORY } = record;
  const modelNumber = getModelNumber(record);
  const cook = { cookingCategory, data, modelNumber };
  // The text can be empty, and then the chip for the setting is left out. The appliance chip
  // stays.
  const { iconName, iconText } = getCookingSettingIconAndText({ ...cook, tempUnit });
  return (
    <DeprecatedListCard
      isCenter={true}
      title={t('shortMonthDay', { date })}
      description={getHistoryCardDescription(cook)}
      meta={<ListIconCard cookingCategory={cookingCategory} data={data} />}
      onPress={() => navigate(SCREENS.COOKING_HISTORY_DETAIL, { history: record, userProfiles: people })}
    >
      <View style={styles.chips}>
        {iconText ? <IconWithText iconName={iconName} text={iconText} /> : null}
        <IconWithText iconName={getDeviceIcon(modelNumber)} text={getHistoryDeviceName(cook)} />
      </View>
      {people.length > 0 && <MultipleUserAvatar userProfiles={people} size="compact" />}
    </DeprecatedListCard>
  );
});

const useStyles = makeStyles(() => ({ chips: { flexDirection: 'row', flexWrap: 'wrap' } }));
