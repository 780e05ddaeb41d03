/*
 * Shows a link in a dialog and copies it to the clipboard on a press. The parent opens and closes
 * the dialog through link, while local state remembers the link last shown and the link last
 * copied. Closing takes two steps: onClose tells the parent, and once the modal has hidden, the
 * copied state is reset.
 */
import { setStringAsync } from 'expo-clipboard';
import { useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  /** Web address of a shop that couldn't be opened. The dialog is open while this is set. */
  link?: string;
  platformName: string;
  onClose: () => void;
}

/** Lets the user copy the web address of a shop that the phone couldn't open. */
export function ShopLinkErrorModal({ link, platformName, onClose }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const styles = useStyles();
  const lines = useLineLimit();
  // The last link, so that the dialog still shows it while closing.
  const [shown, setShown] = useState(link);
  // Holds the copied link instead of a flag. After link A was copied, a new link B differs from
  // it, so the button offers copying again.
  const [copied, setCopied] = useState<string>();
  // Sets state during render, which React permits for a component's own state. The comparison with
  // shown ends the re-rendering, and an undefined link leaves shown as it is.
  if (link && link !== shown) setShown(link);

  // Before the first link arrives both values are undefined and would be equal, hence the extra
  // test.
  const isCopied = !!copied && copied === shown;
  useAnnounceMessage(isCopied ? t('linkCopied') : undefined);

  const copy = () => {
    if (!shown) return;
    // The label changes only after the clipboard write has succeeded. A failure is logged and the
    // label stays.
    setStringAsync(shown).then(
      () => setCopied(shown),
      (error) => systemLog.error('Link not copied:', error),
    );
  };
  return (
    <DeprecatedModal
      isOpen={Boolean(link)}
      size="large"
      title={t('errorModalTitle')}
      onBackdropPress={onClose}
      onModalHide={() => setCopied(undefined)}
    >
      <View style={styles.content}>
        <Typography variant="body1" color="text" textAlign="center">
          {t('errorModalDescription', { platformName })}
        </Typography>
        <PressableOpacity onPress={copy} style={styles.button}>
          <View style={styles.link}>
            <Typography variant="body2" color="text" numberOfLines={lines(1)}>
              {shown}
            </Typography>
          </View>
          <Typography aria-live="polite" variant="buttonSecondary" color="primary">
            {t(isCopied ? 'linkCopied' : 'copyLink')}
          </Typography>
        </PressableOpacity>
      </View>
    </DeprecatedModal>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  content: { flex: 1, justifyContent: 'space-evenly' },
  button: { alignItems: 'center', gap: spacing.sm },
  link: { width: '100%', padding: spacing.sm, borderRadius: 8, ...border(1, 'solid', colors.borderPrimary) },
}));
