/*
 * Lays out the home screen: a bar with logo, status and notifications above the feed. The feed
 * sits inside OnlineArea, and the exported component is the screen wrapped by useNetworkAware,
 * which belongs to the same module. The bar lies outside that area.
 */
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { TimeDriftNotice } from '@/cooking/guided/shared/TimeDriftNotice';
import { useTranslation } from '@/i18n/useTranslation';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { OnlineArea, useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CloudStatus } from './CloudStatus';
import { HomeFeed } from './feed/HomeFeed';
import { NotificationButton } from './NotificationButton';

/**
 * The wrapper doesn't scroll and adds no padding, because HomeFeed brings its own scrolling list,
 * whose rows can reach the screen's edges.
 */
function HomeScreen() {
  return (
    <ViewWrapper navBar={<HomeBar />} hasPaddingForChildren={false} isScrollable={false}>
      <OnlineArea>
        <HomeFeed />
      </OnlineArea>
    </ViewWrapper>
  );
}

// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
export const Home = useNetworkAware(HomeScreen);

/**
 * The logo is a picture, so the surrounding view carries the heading role and a translated label
 * for screen readers. CloudStatus is passed as the fallback of TimeDriftNotice, so the two share
 * the centre of the bar.
 */
function HomeBar() {
  const { t } = useTranslation('components', { keyPrefix: 'tabBar' });
  return (
    <NavBar
      height={64}
      hasBorderBottom={false}
      leftComponent={
        <View role="heading" aria-level={1} aria-label={t('home')}>
          <StyledImage source={imageAssets.logoFull} width={67} height={16.2} resizeMode="contain" />
        </View>
      }
      centerComponent={<TimeDriftNotice fallback={<CloudStatus />} />}
      rightComponent={<NotificationButton />}
    />
  );
}
