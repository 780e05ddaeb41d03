/*
 * Renders the oven's form for entering a network by hand: its name, its security and, where
 * needed, its password. `useOtherNetwork` holds the values and supplies ready-made props, so the
 * screen only spreads them onto the inputs. The button starts the join, and the hook itself opens
 * the cloud step once the oven has joined.
 */
import { Button } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { Spinner } from '@/ui/design/controls/Spinner';
import { TextInput } from '@/ui/design/controls/TextInput';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Dropdown } from '@/ui/shared/pickers/Dropdown';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingStepProps } from '../params';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { ErrorLine } from './ErrorLine';
import { useOtherNetwork } from './useOtherNetwork';

/** No padding at the top, because the navigation bar above already keeps its distance from the screen's edge. */
const underBar = { paddingTop: 0 };

/**
 * `passwordField` is undefined until a security with a non-zero `auth` is selected, so the input
 * is missing at first and for open networks. With a name and an open network, the button is
 * enabled without a password.
 */
export function OvenOtherNetwork({ route: { params = {} } }: OnboardingStepProps) {
  // `form` keeps `error`, `canJoin`, `isLoading` and `join`. Its error may be a length limit or a
  // failed join, so one line in the footer serves both.
  const { t, nameField, securityChoice, passwordField, ...form } = useOtherNetwork(params);
  const { colors } = useTheme();
  return (
    <>
      <NavBar leftComponent="backButton" hasBorderBottom={false} />
      <OnboardingLayout.Root style={underBar}>
        <OnboardingLayout.Main>
          <OnboardingLayout.Header header={t('title', { context: 'SO' })} />
          <OnboardingLayout.InputGroup>
            <TextInput {...nameField} />
            <Dropdown {...securityChoice}>{(field) => <TextInput {...field} />}</Dropdown>
            {passwordField && <TextInput {...passwordField} />}
          </OnboardingLayout.InputGroup>
        </OnboardingLayout.Main>
        <OnboardingLayout.Footer>
          <ErrorLine text={form.error} />
          <Button
            variant="primary"
            leftComponent={form.isLoading && <Spinner color={colors[variantColorMap.primary.textColor]} />}
            disabled={!form.canJoin || form.isLoading}
            aria-busy={form.isLoading}
            onPress={form.join}
          >
            {t('button1')}
          </Button>
          <SetupLaterButton deviceId={params.deviceId}>{t('button2')}</SetupLaterButton>
        </OnboardingLayout.Footer>
      </OnboardingLayout.Root>
    </>
  );
}
