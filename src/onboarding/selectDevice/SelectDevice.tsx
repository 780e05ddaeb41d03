import { ScrollView } from 'react-native';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useAppSelector } from '@/state/access/hooks';
import { lastLocationSelector } from '@/state/screen/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import type { DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CategoryTiles } from './CategoryTiles';

interface Props {
  /** ID of the only category to offer. Set by some links. */
  route: { params?: { singleDevice?: string } };
}

/** Steps of signing in or up. From here, the user can't go back to them. */
const firstSteps: readonly string[] = [
  SCREENS.SIGN_IN,
  SCREENS.SIGN_UP,
  SCREENS.VERIFY_ACCOUNT,
  SCREENS.SETUP_PROFILE,
];

/** Returns the text in capitals, except for the brand name. */
const toTitle = (text: string) => text.toUpperCase().replace('TORVEL', 'Torvel');

/** First step of adding an appliance, in which the user chooses its category. */
export function SelectDevice({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'selectDevice' });
  const navigation = useAppNavigation();
  const isTextLarge = useHasLargeTexts();
  const styles = useStyles();
  useBackHandler(firstSteps.includes(useAppSelector(lastLocationSelector)));

  const setUp = (deviceCategory: string) =>
    navigation.replace(SCREENS.SETUP_DEVICE, { deviceCategory, isReconnect: false });

  const skipButton: DeprecatedButtonProps = {
    children: t('skipButton'),
    variant: 'text',
    color: 'text',
    onPress: () => navigation.navigate(SCREENS.SKIP_DEVICE),
  };

  const single = route.params?.singleDevice ?? '';
  const singleInfo = DeviceCategoryInfo[single];
  if (singleInfo) {
    const shortCode = DeviceCategoryShortCodeMap[single];
    return (
      <ViewWrapper
        title={{ label: toTitle(t('title_single', { shortCode })) }}
        footer={[{ children: t('continueButton'), onPress: () => setUp(single) }, skipButton]}
      >
        <StyledImage source={singleInfo.largePicture} resizeMode="contain" style={styles.largePicture} />
      </ViewWrapper>
    );
  }

  return (
    <ViewWrapper
      title={{ label: toTitle(t('title')) }}
      footer={[skipButton]}
      // With large texts the whole screen scrolls. The title would leave no room for tiles that scroll below it.
      isScrollable={isTextLarge}
    >
      {isTextLarge ? (
        <CategoryTiles onChoose={setUp} />
      ) : (
        <ScrollView contentContainerStyle={styles.scrolled}>
          <CategoryTiles onChoose={setUp} />
        </ScrollView>
      )}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(() => ({
  scrolled: { flexGrow: 1 },
  largePicture: { width: 280, height: 280, alignSelf: 'center' },
}));
