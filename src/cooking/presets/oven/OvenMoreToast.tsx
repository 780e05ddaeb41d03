/*
 * Renders one list row for each entry of `toastOptions`, which arrives complete through the
 * route's params, so the options aren't loaded here. A press opens the manual toast screen inside
 * the cook setup modal, and hands on the oven's id together with the path of the option's first
 * child.
 */
import { View } from 'react-native';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { PresetListItem } from '@/ui/shared/results/PresetListItem';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  route: { params: { deviceId: string; toastOptions: readonly CalculatorAppTree[] } };
}

/** Lists what an oven can toast besides bread and bagels. */
export function OvenMoreToast({ route: { params } }: Props) {
  // Each option is a tree node whose `children` begins with the path to open. For a node without
  // children, an empty string is passed on and the press still navigates. `node_id` is the row's
  // key if a node has no path.
  const { deviceId, toastOptions } = params;
  useCloseScreenWithAppliance(deviceId);
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const { navigate } = useAppNavigation();
  const styles = useStyles();
  return (
    <ViewWrapper navBar={<NavBar title={t('more')} leftComponent="backButton" />}>
      <View style={styles.list}>
        {toastOptions.map(({ path, node_id, name, icon, children }) => (
          <PresetListItem
            key={path ?? node_id}
            title={name}
            iconUrl={icon && resizeIcon(icon)}
            onPress={() =>
              navigate(SCREENS.SETUP_COOK_MODAL, {
                screen: SCREENS.OVEN_MANUAL_TOAST,
                params: { deviceId, selectedPresetPath: children?.[0] ?? '' },
              })
            }
          />
        ))}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.s, paddingVertical: spacing.sm } }));
