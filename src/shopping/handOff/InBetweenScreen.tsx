/*
 * Shows a full-screen notice inside an Overlay while isShow is true, and leaves that Overlay empty
 * otherwise. It keeps no state of its own: a back request is only forwarded through onBack, and
 * the notice stays until the parent passes isShow as false.
 */
import { ScrollView } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { getShopPictures } from '@/shopping/shops';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { DialogRoot } from '@/ui/design/controls/drawer/DialogRoot';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';

interface Props {
  isShow: boolean;
  /**
   * Used twice: as text in the subtitle and as the key for getShopPictures. If that lookup finds
   * nothing, the texts still appear and Animation gets an undefined name.
   */
  platformName: string;
  /** Called when the user decides to stay in the app. */
  onBack: () => void;
}

/** Covers the screen for a moment to announce that the shop will open outside of the app. */
export function InBetweenScreen({ isShow, platformName, onBack }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'inBetweenScreen' });
  const styles = useStyles();
  return (
    <Overlay>
      {isShow ? (
        <Fade style={styles.cover}>
          <DialogRoot isOnTop={true} onBack={onBack} style={styles.dialog}>
            <ScrollView contentContainerStyle={styles.content}>
              <Typography role="heading" variant="h1" color="neutral" textAlign="center">
                {t('title')}
              </Typography>
              <Typography variant="subhead1" color="neutral" textAlign="center">
                {t('subTitle', { platformName })}
              </Typography>
              <Animation name={getShopPictures(platformName)?.animation} style={styles.animation} />
              <Typography variant="caption" color="lowEmphasis" textAlign="center">
                {t('footNote')}
              </Typography>
            </ScrollView>
          </DialogRoot>
        </Fade>
      ) : null}
    </Overlay>
  );
}

/**
 * The insets are padding inside the absolutely positioned cover, so the background reaches the
 * screen edges while the content stays clear of the system bars. With flexGrow, short content
 * fills the height and spreads evenly, and taller content scrolls.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  cover: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    paddingTop: safeAreaInsets.top,
    paddingBottom: safeAreaInsets.bottom,
    backgroundColor: colors.bgMain,
  },
  dialog: { flex: 1 },
  content: {
    flexGrow: 1,
    justifyContent: 'space-evenly',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
  },
  animation: { width: 240, height: 240 },
}));
