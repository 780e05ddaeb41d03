import { useScrollToTop } from '@react-navigation/native';
import { memo, useEffect, useRef } from 'react';
import { ScrollView, type ScrollViewInstance, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { openSettings } from '@/platform/permissions';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { useCountryCodeSetting, useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { ListItem } from '@/ui/design/controls/ListItem';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LabelCardRow } from '@/ui/shared/cards/LabelCard';
import { MenuCard } from './cards';
import { buildNavInfo, type MenuKey, type MoreMenuEntries, type NavInfo, navInfoMap } from './menu';
import { UserInfo } from './UserInfo';

const SEPARATOR = '  •  ';

/** The More tab, with links to the account, the settings and everything else besides cooking. */
export const Preference = memo(function Preference({ route }: { route: { params: MoreMenuEntries } }) {
  const { labelCardData, navSelection, bottomNavSelections } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'preferences' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const list = useRef<ScrollViewInstance>(null);
  useScrollToTop(list);

  const { getUserSettings } = useSliceActions('Auth');
  useEffect(() => {
    if (!userShoppingPreferredPlatformIdSelector(getStore().getState())) getUserSettings();
  }, [getUserSettings]);

  const hasRegisteredProbe = useAppSelector((state) =>
    Object.values(uniqueDevicesSelector(state)).some(({ registered_list }) => registered_list?.length),
  );
  const values: Partial<Record<MenuKey, string>> = {
    temperatureUnits: useTemperatureUnitSetting().data?.symbol,
    region: t('regionAction', { context: useCountryCodeSetting().settingValue }),
  };

  function open({ key, screen, webUrl, customAction }: NavInfo) {
    if (customAction) return customAction();
    if (!screen) return;
    if (!webUrl) return navigation.navigate(screen);
    const title = t(key);
    const analytics = { screen_context: webUrl, screen_content: title };
    navigation.navigate(screen, { title, url: webUrl, analytics });
  }

  return (
    <View style={styles.screen}>
      <NavBar title={t('title')} hasBorderBottom={false} />
      <ScrollView ref={list} contentContainerStyle={styles.content}>
        <UserInfo />
        <LabelCardRow>
          {labelCardData.map((key) => (
            <MenuCard key={key} name={key} />
          ))}
        </LabelCardRow>
        <View style={styles.rows}>
          {buildNavInfo({ hasRegisteredProbe, navSelection }).map((entry, index) => (
            <ListItem
              key={entry.key}
              title={t(entry.key)}
              rightText={values[entry.key]}
              hasArrow={true}
              hasBorder={index > 0}
              onPress={() => open(entry)}
            />
          ))}
        </View>
        <View style={styles.links}>
          {bottomNavSelections.map((key, index) => (
            <FooterLink
              key={key}
              title={t(key)}
              separator={index < bottomNavSelections.length - 1 ? SEPARATOR : ''}
              onPress={() => open(navInfoMap[key])}
            />
          ))}
        </View>
        <FooterLink title={t('languageSettings')} onPress={openSettings} />
      </ScrollView>
    </View>
  );
});

interface FooterLinkProps {
  title: string;
  separator?: string;
  onPress: () => void;
}

function FooterLink({ title, separator = '', onPress }: FooterLinkProps) {
  return (
    <PressableOpacity role="link" aria-label={title} onPress={onPress} style={useStyles().link}>
      <Typography variant="footnote" color="textSecondary" textAlign="center">
        {title + separator}
      </Typography>
    </PressableOpacity>
  );
}

/** Space below the last links, so that the tab bar doesn't cover them. */
const END_SPACE = 120;

const useStyles = makeStyles(({ colors, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  content: { paddingBottom: END_SPACE },
  rows: { marginVertical: spacing.sm },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  link: { minHeight: 44, justifyContent: 'center', alignSelf: 'center' },
}));
