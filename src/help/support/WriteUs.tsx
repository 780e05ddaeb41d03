import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { closeScreen, getCurrentRoute, resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useSlice } from '@/state/access/hooks';
import { CaseReason } from '@/state/help/types';
import { usePromise } from '@/state/hooks/usePromise';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ContactUsLoader } from '@/ui/shared/contact/ContactUsLoader';
import { Fade } from '@/ui/shared/Fade';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { SupportFields } from './SupportFields';
import { getDeviceNames, isFormValid, type SupportForm, toSupportCase } from './supportForm';
import { useSupportCase } from './useSupportCase';

const FETCH_DELAY_MS = 500;
/** Maximum time to wait for the list of appliances. The form then opens without the list. */
const PATIENCE_MS = 5000;
/** Delay between closing the thank-you dialog and leaving the form. */
const LEAVE_DELAY_MS = 500;

interface Props {
  route: {
    key: string;
    params?: {
      /**
       * Only set if the user came here because the email verification didn't work: the parameters of its screen. That
       * screen is closed by then, so this form opens it again when it closes.
       */
      verification?: object;
    };
  };
}

export function WriteUs({ route: { key, params = {} } }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'writeUs' });
  const { t: tThanks } = useTranslation('portal', { keyPrefix: 'writeUsSuccessModal' });
  const { canGoBack, goBack } = useAppNavigation();
  const devices = useSupportDevices();
  const { isSending, isSent, hasFailed, send } = useSupportCase();
  const [form, setForm] = useState<SupportForm>({ reason: CaseReason.OTHER });

  const leave = useStableCallback(() => {
    const verification = { screen: SCREENS.VERIFY_ACCOUNT, params: params.verification };
    if (canGoBack()) goBack();
    else resetRoot({ index: 0, routes: [{ name: SCREENS.ONBOARDING_MODAL, params: verification }] });
  });
  useBackHandler(!canGoBack(), leave);

  const thank = useEffectEvent(() =>
    modalPortal.show('InfoModal', {
      title: tThanks('title'),
      description: tThanks('description'),
      buttons: [{ text: tThanks('button'), closeOnPress: true }],
    }),
  );
  useEffect(() => {
    if (!isSent) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOpen = true;
    thank().promise.then(() => {
      if (!isOpen) return;
      // If another screen covers the form by now, remove only the form and stay on that screen.
      const close = () => (getCurrentRoute()?.key === key ? leave() : closeScreen(SCREENS.WRITE_US, key));
      timer = setTimeout(close, LEAVE_DELAY_MS);
    });
    return () => {
      isOpen = false;
      clearTimeout(timer);
    };
  }, [isSent, key, leave]);

  const navBar = <NavBar title={t('title')} leftComponent="backButton" onBackButtonPress={leave} />;
  if (!devices) {
    return (
      <ViewWrapper navBar={navBar} hasPaddingForChildren={false}>
        <Fade>
          <ContactUsLoader />
        </Fade>
      </ViewWrapper>
    );
  }
  const deviceNames = getDeviceNames(devices);
  const isValid = isFormValid(form, deviceNames.length > 0);
  return (
    <ViewWrapper
      navBar={navBar}
      hasPaddingForChildren={false}
      keyboardVerticalOffset={130}
      error={hasFailed ? t('errorMessage') : undefined}
      errorPosition="bottom"
      footer={[
        <LoadingButton
          key="submit"
          variant="primary"
          isLoading={isSending}
          disabled={!isValid || isSending || isSent}
          onPress={() => send(toSupportCase(form))}
        >
          {t('button')}
        </LoadingButton>,
      ]}
    >
      <Fade>
        <SupportFields
          form={form}
          onChange={(change) => setForm((last) => ({ ...last, ...change }))}
          deviceNames={deviceNames}
          contactName={devices[0]?.Contact__r?.Name}
        />
      </Fade>
    </ViewWrapper>
  );
}

/**
 * Returns the user's appliances from the support system. Undefined while the app waits for the response. Empty if the
 * response fails or takes too long.
 */
function useSupportDevices() {
  const { sliceState, sliceActions } = useSlice('Help');
  const { getSalesforceDevices } = sliceActions;
  const { data, error } = usePromise(sliceState.salesforceDevicesState);
  const [hasTimedOut, setTimedOut] = useState(false);
  useEffect(() => {
    const timers = [
      setTimeout(getSalesforceDevices, FETCH_DELAY_MS),
      setTimeout(setTimedOut, FETCH_DELAY_MS + PATIENCE_MS, true),
    ];
    return () => timers.forEach(clearTimeout);
  }, [getSalesforceDevices]);
  return data ?? (error || hasTimedOut ? [] : undefined);
}
