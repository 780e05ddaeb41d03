import { View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Dropdown } from '@/ui/shared/pickers/Dropdown';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { OnboardingStepProps } from '../params';
import { useOtherNetwork } from './useOtherNetwork';
import { useSkipWifi } from './useSkipWifi';
import { WifiNavBar } from './WifiNavBar';

export function CookerOrHubOtherNetwork({ route: { params = {} } }: OnboardingStepProps) {
  const form = useOtherNetwork(params);
  const { t, nameField, securityChoice, passwordField } = form;
  const skip = useSkipWifi(params);
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<WifiNavBar screen={SCREENS.OTHER_NETWORK} params={params} leftComponent="backButton" />}
      title={{ label: t('title') }}
      error={form.error}
      errorPosition="bottom"
      footer={[
        { children: t('button1'), loading: form.isLoading, disabled: !form.canJoin, onPress: form.join },
        { children: t('notNow'), variant: 'text', color: 'neutral', onPress: skip },
      ]}
    >
      <View style={styles.fields}>
        <DeprecatedTextInput {...nameField} />
        {passwordField && <DeprecatedTextInput {...passwordField} />}
        <Dropdown {...securityChoice}>
          {(field, isOpen) => (
            <DeprecatedTextInput {...field} isActive={isOpen} icon={isOpen ? 'up' : 'down'} />
          )}
        </Dropdown>
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ fields: { gap: spacing.m } }));
