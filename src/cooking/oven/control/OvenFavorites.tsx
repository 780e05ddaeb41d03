/*
 * Shows up to eight custom presets as cards on the oven's start page, and leads to the page with
 * all of them when there are more. If there are none, a sentence with a link to the cooking
 * history appears instead. Each CustomPresetCard gets the whole preset and draws it by itself.
 */
import { View } from 'react-native';
import { CustomPresetCard } from '@/cooking/presets/custom/CustomPresetCard';
import { customPresets } from '@/cooking/presets/custom/customPresetData';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';

/**
 * Used for the slice and for the link, so that the two can't disagree.
 */
const SHOWN = 8;

/** List of the presets that the user has made. */
export function OvenFavorites() {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  const styles = useStyles();
  // The comparison is strict: 8 presets fit completely and need no link, 9 do.
  const hasMore = customPresets.length > SHOWN;
  // An empty list needs no special case in the map below, which then renders nothing under the
  // message.
  return (
    <View>
      <TitleHeader
        title={t('favoritesSectionTitle')}
        actionText={hasMore ? t('seeAll') : undefined}
        actionOnPress={() => navigate(SCREENS.CUSTOM_PRESETS)}
      />
      {customPresets.length === 0 && (
        <Typography variant="body" color="textSecondary">
          <Trans
            t={t}
            i18nKey="emptyFavoritesMessage"
            components={[
              <Typography
                key="history"
                role="link"
                variant="body"
                color="textAccent"
                onPress={() => navigate(SCREENS.COOKING_HISTORY)}
              />,
            ]}
          />
        </Typography>
      )}
      <View style={styles.list}>
        {customPresets.slice(0, SHOWN).map((preset) => (
          <CustomPresetCard key={preset.id} preset={preset} pin={{ name: 'pin', size: 16 }} />
        ))}
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.s } }));
