import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { MainButton } from '@/account/MainButton';
import { joinNames } from '@/base/names';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSlice } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { usePromise } from '@/state/hooks/usePromise';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { pickRecipeCooks } from '@/state/waiting/picks';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { AccountInformationItem } from './AccountInformationItem';

const followsRecipe = () =>
  Object.keys(pickRecipeCooks(uniqueProcessesSelector(getStore().getState()))).length > 0;

export function AccountInformation() {
  const { t } = useTranslation('screens', { keyPrefix: 'accountInformation' });
  const { t: tWarning } = useTranslation('portal', { keyPrefix: 'signOutGuidedCookingDrawer' });
  const translateError = useErrorTranslation();
  const navigation = useAppNavigation();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { signOutUser, checkIfEmailVerified } = sliceActions;
  const { user } = sliceState;
  const { hasPassword, isLoggedInWithSocialAuth } = getAuthProviderInfo(user);

  const signOut = usePromise(sliceState.signOutState);
  const deletion = usePromise(sliceState.deleteUserState);
  const reauthentication = usePromise(sliceState.reauthenticateState);
  const isBusy = signOut.loading || deletion.loading;
  // The error to show on this screen. It includes failures in the dialogs of Google and Apple, but not a wrong
  // password, which the "Verification" screen reports.
  const error =
    signOut.error || deletion.error || (isLoggedInWithSocialAuth && reauthentication.error) || null;

  const isUnverified = user.email_verified === false;
  useFocusEffect(
    useCallback(() => {
      if (isUnverified) checkIfEmailVerified();
    }, [isUnverified, checkIfEmailVerified]),
  );
  const verifyEmail = () =>
    navigation.navigate(SCREENS.ONBOARDING_MODAL, {
      screen: SCREENS.VERIFY_ACCOUNT,
      params: { origin: 'account' },
    });

  const verify = (origin: 'email' | 'password') => () =>
    navigation.navigate(SCREENS.VERIFICATION, { origin, analytics: { screen_context: origin } });

  function confirmSignOut() {
    if (!followsRecipe()) {
      signOutUser(false);
      return;
    }
    modalPortal.show('InfoDrawer', {
      title: tWarning('title'),
      bodyText: tWarning('body'),
      buttons: [
        {
          children: tWarning('signOut'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: () => signOutUser(true),
        },
        { children: tWarning('cancel'), variant: 'transparent', closeOnPress: true },
      ],
    });
  }

  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" />}
      hasPaddingForChildren={false}
      error={translateError(error)}
      errorPosition="bottom"
      errorColor="textDestructionPrimary"
      footer={[
        <MainButton
          key="signOut"
          variant="secondary"
          isLoading={signOut.loading}
          disabled={isBusy}
          onPress={confirmSignOut}
        >
          {t('signOut')}
        </MainButton>,
        <MainButton
          key="delete"
          variant="transparentDestructive"
          isLoading={deletion.loading}
          disabled={isBusy}
          onPress={() => modalPortal.show('DeleteAccountDrawer')}
        >
          {t('deleteAccount')}
        </MainButton>,
      ]}
    >
      <AccountInformationItem
        description={t('name')}
        title={joinNames(user.first_name, user.last_name)}
        rightText={t('edit')}
        onPress={() => navigation.navigate(SCREENS.UPDATE_NAME)}
      />
      <AccountInformationItem
        description={t(isUnverified ? 'emailNotVerified' : 'email')}
        title={user.email ?? ''}
        rightText={t(isUnverified ? 'verify' : 'edit')}
        onPress={isUnverified ? verifyEmail : verify('email')}
      />
      <AccountInformationItem
        description={t('password')}
        title={hasPassword ? '********' : t('noPasswordSet')}
        titleColor={hasPassword ? 'textPrimary' : 'textSecondary'}
        rightText={hasPassword ? t('edit') : t('set')}
        onPress={verify('password')}
      />
    </ViewWrapper>
  );
}
