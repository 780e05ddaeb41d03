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
import { useStable } from '@/ui/shared/useStable';
import { SupportFields } from './SupportFields';
import { getDeviceNames, isFormValid, type SupportForm, toSupportCase } from './supportForm';
import { useSupportCase } from './useSupportCase';

const FETCH_DELAY_MS = 500;
/** Nobody who has something to say waits longer for their appliances. */
const PATIENCE_MS = 5000;
/** The dialog has gone by then. */
const LEAVE_DELAY_MS = 500;

interface Props {
  route: {
    key: string;
    params?: {
      /**
       * What the verification's screen was opened with, when a person came from there who can't verify an address. Then this
       * one stands alone.
       */
      verification?: object;
    };
  };
}

/** Writes to the support. */
export function WriteUs({ route: { key, params = {} } }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'writeUs' });
  const { t: tThanks } = useTranslation('portal', { keyPrefix: 'writeUsSuccessModal' });
  const { canGoBack, goBack } = useAppNavigation();
  const devices = useSupportDevices();
  const { isSending, isSent, hasFailed, send } = useSupportCase();
  const [form, setForm] = useState<SupportForm>({ reason: CaseReason.OTHER });

  const leave = useStable(() => {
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
      // Something else may lie over the form by now.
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

/** The person's appliances as the support knows them; nothing while it may still answer soon. Without an answer there are none. */
function useSupportDevices() {
  const { sliceState, sliceActions } = useSlice('Help');
  const { getSalesforceDevices } = sliceActions;
  const { data, error } = usePromise(sliceState.salesforceDevicesState);
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timers = [
      setTimeout(getSalesforceDevices, FETCH_DELAY_MS),
      setTimeout(setLate, FETCH_DELAY_MS + PATIENCE_MS, true),
    ];
    return () => timers.forEach(clearTimeout);
  }, [getSalesforceDevices]);
  return data ?? (error || isLate ? [] : undefined);
}
