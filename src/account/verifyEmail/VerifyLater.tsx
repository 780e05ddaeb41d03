/*
 * Renders a screen with a title, a short text and one footer button for users who put off the
 * verification of their address. The `origin` in the route parameters decides what the button
 * does: it either continues as after a sign-in or reports to the Bluetooth slice that the
 * onboarding failed. The rest is text and layout.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/account/routing/useAuth';
import { getUpperCaseName, removeGreetingComma } from '@/base/names';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  /** "auth" after a sign-in or sign-up. Otherwise the user was adding an appliance. */
  route: { params?: { origin?: string } };
}

export function VerifyLater({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'verifyLater' });
  const navigation = useAppNavigation();
  const { handlePostAuth } = useAuth({ screen: SCREENS.VERIFY_LATER });
  const { onboardingFailed } = useSliceActions('Bluetooth');
  const { first_name } = useAppSelector(userSelector);

  function openNextScreen() {
    // A missing `params` or `origin` counts as the appliance case, since just the exact value
    // "auth" reaches `handlePostAuth`.
    if (route.params?.origin === 'auth') handlePostAuth();
    else onboardingFailed({ navigation });
    // Both branches lead here, so the click is logged whichever way the user continues.
    logClick(SCREENS.VERIFY_LATER, {
      component_name: ComponentNames.verify_later_button,
      feature_code: 'onboarding',
    });
  }

  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      title={{
        label: removeGreetingComma(t('title', { firstName: getUpperCaseName(first_name) })),
        color: 'warning',
      }}
      footer={[{ children: t('button'), onPress: openNextScreen }]}
    >
      <Wrapper>
        <Typography variant="subhead1" color="neutral">
          {t('subTitle')}
        </Typography>
      </Wrapper>
    </ViewWrapper>
  );
}

/**
 * Calls a hook for its styles, so render it as a component and don't call it as a plain function.
 */
export const Wrapper = ({ children }: { children: ReactNode }) => (
  <View style={useStyles().wrapper}>{children}</View>
);

/**
 * `Wrapper` may refer to this constant above its definition because it runs at rendering, after
 * the module has been evaluated.
 */
const useStyles = makeStyles(({ spacing }) => ({ wrapper: { marginBottom: spacing.m } }));
