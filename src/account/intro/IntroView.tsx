import type { ComponentType, ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { LinkLine } from '@/account/LinkLine';
import { SocialButtonView, useTranslucentStyles } from '@/account/signIn/SocialButtonView';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import type { SocialMethod } from '@/platform/identity/types';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface IntroViewProps {
  /** Video behind the content. */
  background?: ReactNode;
  SocialButton?: ComponentType<{ method: SocialMethod }>;
  hasSocialAuth?: boolean;
  onSignUp?: () => void;
  onLogIn?: () => void;
  onOpenTerms?: () => void;
  onOpenPrivacy?: () => void;
}

/**
 * The intro, with its buttons to sign up and in. This is the first screen in a browser and is rendered before the rest
 * of the app has loaded, so it must not import large libraries.
 */
export function IntroView({
  background,
  SocialButton = SocialButtonView,
  hasSocialAuth = true,
  onSignUp,
  onLogIn,
  onOpenTerms,
  onOpenPrivacy,
}: IntroViewProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'onboarding' });
  const styles = useStyles();
  const { button } = useTranslucentStyles();
  return (
    <View style={styles.screen}>
      {background}
      <View style={[StyleSheet.absoluteFill, styles.veil]} />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <View style={styles.welcome}>
          <Typography variant="title3" textAlign="center">
            {t('welcomeMessage')}
          </Typography>
          {/* The name in the app's own font, because there is no font that contains the logotype. */}
          <Typography role="heading" aria-label="Torvel" style={styles.logotype}>
            <Typography variant="largeNumber" mode="bold" color="textAccent">
              torvel
            </Typography>
            <Typography variant="title3" color="textAccent" style={styles.registered}>
              ®
            </Typography>
          </Typography>
        </View>
        <View style={styles.foot}>
          <View style={styles.buttons}>
            <Button
              variant="transparent"
              textTransform="none"
              leftComponent={<Icon name="email" />}
              onPress={onSignUp}
              style={button}
            >
              {t('signUpEmail')}
            </Button>
            {hasSocialAuth && (
              <>
                <SocialButton method="google" />
                <SocialButton method="apple" />
              </>
            )}
          </View>
          <Typography variant="footnote" textAlign="center">
            <Trans
              t={t}
              i18nKey="termsAndPrivacy"
              components={[
                <Typography key="terms" onPress={onOpenTerms} style={styles.link} />,
                <Typography key="privacy" onPress={onOpenPrivacy} style={styles.link} />,
              ]}
            />
          </Typography>
          <LinkLine t={t} i18nKey="haveAccount" onPress={onLogIn} />
        </View>
      </ScrollView>
    </View>
  );
}

/** Distance in px from the top of the screen to the welcome text. */
const TOP = 194;

const useStyles = makeStyles(({ colors, spacing, dimensions, safeAreaInsets }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  veil: { backgroundColor: 'black', opacity: 0.6 },
  scroll: { flex: 1 },
  content: {
    flexGrow: 1,
    justifyContent: 'space-between',
    gap: spacing.ml,
    paddingTop: dimensions.scaledHeight(TOP),
    paddingBottom: safeAreaInsets.bottom + spacing.m,
    paddingHorizontal: spacing.sm,
  },
  welcome: { alignItems: 'center' },
  logotype: { flexDirection: 'row' },
  registered: { verticalAlign: 'top' },
  foot: { gap: spacing.m, width: '100%', maxWidth: 448, alignSelf: 'center' },
  buttons: { gap: spacing.sm },
  link: { textDecorationLine: 'underline' },
}));
