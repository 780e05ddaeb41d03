/*
 * Lets the user pick a hub's language from the supported ones and explains where the app's own
 * language is set. The selected code comes from `useDeviceSystem`, and a press on a radio button
 * passes the new code back to it. Without a connection a warning appears and the buttons are
 * disabled. The link in the card at the bottom opens the phone's settings and works without the
 * hub.
 */
import { View } from 'react-native';
import { useDeviceSystem } from '@/devices/settings/useDeviceSystem';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { SUPPORTED_LANGUAGES } from '@/platform/locale';
import { openSettings } from '@/platform/permissions';
import { useDevice } from '@/state/device/useDevice';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { Alert } from '@/ui/design/controls/Alert';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { IconContentCard } from '@/ui/shared/cards/IconContentCard';
import { RadioButton } from '@/ui/shared/RadioButton';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { SettingRow, type SettingsProps } from './SettingsPage';

/** Sets the language of a hub. The app's own language follows the phone. */
export function LanguageSettings({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'languageSettings' });
  // The names of the languages are in the `common` texts, with the language code as the key. A new
  // entry in `SUPPORTED_LANGUAGES` therefore needs a text there too.
  const { t: tLanguage } = useTranslation('common', { keyPrefix: 'language' });
  const { isConnected } = useDevice({ deviceId });
  const { language, languageOnChange } = useDeviceSystem(deviceId);
  const styles = useStyles({ isConnected });
  // `SettingsPage` calls this for the screens that use it. This screen builds its own
  // `ViewWrapper`, so it has to make the call itself.
  useCloseScreenWithAppliance(deviceId);
  return (
    <ViewWrapper navBar={<NavBar title={t('title')} leftComponent="backButton" />}>
      <View style={styles.content}>
        {!isConnected && <Alert variant="warning" title={t('connectionStatus')} />}
        <Typography variant="headline">{t('description')}</Typography>
        <View role="radiogroup" aria-label={t('title')} style={styles.languages}>
          {SUPPORTED_LANGUAGES.map((code) => {
            // Used twice: as the visible title of the row and as the label of the radio button,
            // which has no text of its own.
            const name = tLanguage(code);
            return (
              <SettingRow key={code} title={name}>
                <RadioButton
                  isSelected={code === language}
                  disabled={!isConnected}
                  onPress={() => languageOnChange(code)}
                  aria-label={name}
                />
              </SettingRow>
            );
          })}
        </View>
        <IconContentCard
          icon="infoSquare"
          content={
            <Typography variant="footnote" color="textSecondary">
              <Trans
                t={t}
                i18nKey="footer"
                components={[
                  <Typography
                    key="settings"
                    role="link"
                    variant="footnote"
                    color="textAccent"
                    onPress={() => openSettings()}
                  />,
                ]}
              />
            </Typography>
          }
        />
      </View>
    </ViewWrapper>
  );
}

/**
 * Only the list is dimmed without a connection. The warning, the description and the card with the
 * link are outside it and stay fully visible.
 */
const useStyles = makeStyles(({ spacing }, { isConnected }: { isConnected: boolean }) => ({
  content: { gap: spacing.sm, paddingVertical: spacing.sm },
  languages: { gap: spacing.s, opacity: isConnected ? 1 : 0.6 },
}));
