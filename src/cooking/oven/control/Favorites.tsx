/*
 * Lists the first custom presets under a title, with a link to the page that has all of them.
 * Without presets, a message with a link to the cooking history takes the place of the cards. The
 * presets come from an imported list and not from the store, so a change to that list doesn't
 * render this component again.
 */
import { View } from 'react-native';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { customPresets, getCustomPresetDescription } from '@/cooking/presets/custom/customPresets';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';

/**
 * Limits the cards and also decides whether the title offers the full list.
 */
const SHOWN = 8;

/** The presets that the user has made. */
export function Favorites() {
  const { t } = useTranslation('screens', { keyPrefix: 'smartToafLanding' });
  // Passed on to getCustomPresetDescription, so that the subtitle of each card can show
  // temperatures in the display unit.
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  // With exactly 8 presets everything is already visible, so the link is left out. With 9, the
  // list stops at 8 and the link appears.
  const hasMore = customPresets.length > SHOWN;
  // The link inside the empty message is the element in "components", which Trans places into the
  // translated sentence. Its key is needed because it sits in an array.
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
        {customPresets.slice(0, SHOWN).map(({ id, name, icon, is_pined, cooking_data }) => (
          <ListCard
            key={id}
            title={name}
            image={resizeIcon(`${PRESET_ICON_BASE_URL}/${icon}`)}
            subtitle={getCustomPresetDescription(cooking_data, toDisplayValue)}
            rightIcon={ListCardPresets.Arrow}
            rightIconSecondary={is_pined ? { name: 'pin', size: 16 } : undefined}
          />
        ))}
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.s } }));
