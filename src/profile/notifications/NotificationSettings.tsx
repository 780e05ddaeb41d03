/*
 * Lets the user switch notifications on and off, both the phone's permission and the preferences
 * of the account. The permission comes from the app's state, while the preferences come from
 * `useNotificationPreferences` and may still be loading or have failed. `renderCards` turns a
 * group of keys into cards and merges both sources into one on/off value. A press goes back
 * through `press`, which either changes a preference or deals with the permission. If loading
 * fails, the permission's card stays usable above the offer to retry.
 */
import { memo, useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { openSettings } from '@/platform/permissions';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { notificationEnabledSelector, notificationSettingsSelector } from '@/state/app/selectors';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { OnOffButton } from '@/ui/shared/buttons/OnOffButton';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { useNotificationPreferences } from './useNotificationPreferences';

/** Settings that can always be changed: the phone's permission, and notifications about the appliances' cooks. */
const settingsGroup = { pushNotifications: 'push_notifications', applianceCooks: 'appliance_cook' };
/** Categories of notifications. They only matter while the phone allows notifications. */
const categoriesGroup = { cooking: 'cooking', social: 'social', suggestions: 'suggestions' };

interface Props {
  route?: { params?: { withCategories?: boolean } };
}

export const NotificationSettings = memo(function NotificationSettings({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'notificationSettings' });
  const styles = useStyles();
  // The categories are shown unless the route explicitly asks to leave them out.
  const withCategories = route?.params?.withCategories ?? true;
  const isGranted = useAppSelector(notificationEnabledSelector);
  const hasCriticalAlerts = useAppSelector((state) =>
    Boolean(notificationSettingsSelector(state)?.criticalAlert),
  );
  const { requestNotificationPermission } = useSliceActions('App');
  const { getUserSettings } = useSliceActions('Auth');
  const { preferences, isKnown, isLoading, hasFailed, change } = useNotificationPreferences();
  // Requests the settings when the screen opens. `void` drops the returned value, because an
  // effect may only return a clean-up function.
  useEffect(() => void getUserSettings(), [getUserSettings]);

  // `isOn` is the state that the card shows, so the wanted state is its opposite. The app can't
  // withdraw a permission itself, so an allowed one leads to the phone's settings and a missing
  // one is requested.
  function press(key: string, isOn: boolean) {
    if (key !== settingsGroup.pushNotifications) change(key, !isOn);
    else if (isGranted) openSettings();
    else requestNotificationPermission({ shouldOpenSettings: true });
    // Logs the value that the user asked for. For the permission, the outcome may differ, since
    // the user still decides in the phone's dialog or settings.
    logClick(SCREENS.NOTIFICATION_SETTINGS, {
      component_name: 'settings_switch',
      component_content: key,
      feature_code: 'user_settings',
      extra_attributes: { value: !isOn },
    });
  }

  // In each group the property name selects the translation, and the value is the key of the
  // preference. With `applianceCooks: 'appliance_cook'`, the first finds the texts and the second
  // is stored and logged.
  const renderCards = (group: Record<string, string>, disabled = false) =>
    Object.entries(group).map(([translationKey, key]) => {
      // Hide the account's preferences until they are loaded. The phone's own permission is always known.
      if (!isKnown && key !== settingsGroup.pushNotifications) return null;
      // A preference counts as on unless it is explicitly false. With `{ cooking: false }`,
      // cooking is off, while social and suggestions are on although they are missing.
      const isEnabled = key === settingsGroup.pushNotifications ? isGranted : preferences[key] !== false;
      // A disabled card looks switched off whatever its preference says. The stored value isn't
      // touched, so it shows again once the card is enabled.
      const isOn = isEnabled && !disabled;
      return (
        <NotificationSettingsCard
          key={key}
          translationKey={translationKey}
          isOn={isOn}
          disabled={disabled}
          onPress={() => press(key, isOn)}
        />
      );
    });
  // Critical alerts keep the categories usable even if the regular permission is missing.
  const isSilent = !isGranted && !hasCriticalAlerts;

  return (
    <View style={styles.screen}>
      <NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />
      {!isKnown && !hasFailed ? (
        <NotificationSettingsLoader />
      ) : (
        <ScrollView contentContainerStyle={styles.cards}>
          {withCategories && <SectionHeader titleKey="settingsTitle" />}
          {renderCards(settingsGroup)}
          {withCategories && isKnown && <SectionHeader titleKey="categoriesTitle" disabled={isSilent} />}
          {withCategories && renderCards(categoriesGroup, isSilent)}
          {!isKnown && <LoadFailure isRetrying={isLoading} onRetry={getUserSettings} />}
        </ScrollView>
      )}
    </View>
  );
});

interface CardProps {
  /** Translation key of the card's title and description. */
  translationKey: string;
  /**
   * The state to show, already combined with `disabled` by the caller.
   */
  isOn: boolean;
  disabled: boolean;
  onPress: () => void;
}

function NotificationSettingsCard({ translationKey, isOn, disabled, onPress }: CardProps) {
  // The prefix leads to the texts of one card, so 'cooking' reads
  // `notificationSettings.cooking.title` and its description.
  const { t } = useTranslation('screens', { keyPrefix: `notificationSettings.${translationKey}` });
  const styles = useSettingsCardStyles({ disabled, hasLargeTexts: useHasLargeTexts() });
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <Typography variant="body" mode="medium" color="textPrimary">
          {t('title')}
        </Typography>
        <Typography variant="footnote" color="textSecondary">
          {t('description')}
        </Typography>
      </View>
      <OnOffButton label={t('title')} isOn={isOn} disabled={disabled} onPress={onPress} />
    </View>
  );
}

/**
 * The heading fades together with the cards below it, so that the whole section looks inactive.
 */
function SectionHeader({ titleKey, disabled = false }: { titleKey: string; disabled?: boolean }) {
  const { t } = useTranslation('screens', { keyPrefix: 'notificationSettings' });
  const styles = useStyles();
  return (
    <Typography
      role="heading"
      aria-level={2}
      variant="title3"
      color="textPrimary"
      style={[styles.title, disabled && styles.disabled]}
    >
      {t(titleKey)}
    </Typography>
  );
}

/**
 * Created once, since the placeholders never change. The numbers 0 to 9 serve only as React keys.
 */
const PLACEHOLDERS = Array.from({ length: 10 }, (_, index) => index);

function NotificationSettingsLoader() {
  const styles = useStyles();
  return (
    <SkeletonLoader>
      <View style={styles.cards}>
        {PLACEHOLDERS.map((place) => (
          <Loader key={place} variant="text" numberOfLines={2} />
        ))}
      </View>
    </SkeletonLoader>
  );
}

/**
 * The bottom padding includes the safe area, so the last card can be scrolled clear of the phone's
 * home indicator.
 */
const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  cards: { gap: spacing.s, padding: spacing.sm, paddingBottom: spacing.sm + safeAreaInsets.bottom },
  title: { paddingTop: spacing.s },
  disabled: { opacity: 0.4 },
}));

interface CardStyleProps {
  disabled: boolean;
  hasLargeTexts: boolean;
}

/**
 * With large texts the switch moves below the texts instead of squeezing them into a narrow column
 * beside it. The frame is spread first, so the properties after it win.
 */
const useSettingsCardStyles = makeStyles((theme, { disabled, hasLargeTexts }: CardStyleProps) => ({
  card: {
    ...getCardFrame(theme),
    flexDirection: hasLargeTexts ? 'column' : 'row',
    alignItems: hasLargeTexts ? 'flex-start' : 'center',
    opacity: disabled ? 0.4 : 1,
  },
  texts: { flexShrink: 1, flexGrow: 1, gap: theme.spacing.xs },
}));
