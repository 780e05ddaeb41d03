import type { ImageSource } from 'expo-image';
import { ScrollView, View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';
import { IconButton } from '@/ui/shared/buttons/IconButton';
import { IconCard } from '@/ui/shared/cards/IconCard';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { CollapsibleItem } from '@/ui/shared/collapsible/CollapsibleItem';
import { Card } from '@/ui/shared/contentCard/Card';
import { DefaultError } from '@/ui/shared/fetch/DefaultError';
import { DefaultLoader } from '@/ui/shared/fetch/DefaultLoader';
import { Gif } from '@/ui/shared/gif/Gif';
import { ImageWithBrightness } from '@/ui/shared/ImageWithBrightness';
import { DeprecatedListCard } from '@/ui/shared/listCard/DeprecatedListCard';
import { IconWithText } from '@/ui/shared/listCard/IconWithText';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { TopTabBar } from '@/ui/shared/lists/TopTabBar';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';
import { ProfileAvatar } from '@/ui/shared/people/ProfileAvatar';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import { ProgressButton } from '@/ui/shared/progress/ProgressButton';
import { RadioButton } from '@/ui/shared/RadioButton';
import { RichText } from '@/ui/shared/richText/RichText';
import { Header } from '@/ui/shared/screen/Header';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import Slider from '@/ui/shared/slider/Slider';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import type { LibraryEntry } from './componentsArray';
import { doNothing, SampleColumn, SampleRow, WideSample } from './samples';

const picture = imageAssets.recipe;
const people = ['Ada', 'Bo', 'Cy', 'Di'].map((name) => ({ userId: name, initials: name.slice(0, 2) }));
const Page = () => <Typography>Content</Typography>;

const updating = 'Updating';

const table = {
  'ButtonRectangular variants': (
    <SampleColumn>
      <ButtonRectangular title="Start cooking" variant="primary" onPress={doNothing} />
      <ButtonRectangular
        title="Probe 1"
        titleIcon={{ name: 'time' }}
        subtitle="Insert it into the meat"
        rightText="Change"
        rightIcon={{ name: 'forward' }}
        variant="primaryHighlighted"
        onPress={doNothing}
      />
      <ButtonRectangular title="On a surface" variant="onSurface" layout="leftAligned" onPress={doNothing} />
      <ButtonRectangular title="Loading" isLoading={true} disabled={true} />
    </SampleColumn>
  ),
  'IconButton with a caption': (
    <View style={{ flexDirection: 'row', gap: 24 }}>
      <IconButton title="Air fry" icon={{ name: 'time' }} onPress={doNothing} />
      <IconButton title="Dehydrate" image={picture} onPress={doNothing} />
      <IconButton title="Loading" loading={true} onPress={doNothing} />
    </View>
  ),
  RadioButton: (
    <SampleRow>
      <RadioButton isSelected={true} onPress={doNothing} aria-label="First" />
      <RadioButton onPress={doNothing} aria-label="Second" />
    </SampleRow>
  ),
  'SelectionCard variants': (
    <SampleColumn>
      <SelectionCard image={picture} title="Oven" subtitle="Available" onPress={doNothing} />
      <SelectionCard
        variant="error"
        image={picture}
        title="Probe 1"
        titleIcon={{ name: 'time' }}
        subtitle="Low Battery"
        rightText="12%"
        onPress={doNothing}
      />
      <SelectionCard
        variant="warning"
        isFullHeight={true}
        isImageLowOpacity={true}
        image={picture}
        overline="Disconnected"
        overlineColor="textDestructiveSecondary"
        title="Probe 2"
        rightIcon={{ name: 'forward' }}
        onPress={doNothing}
      />
      <SelectionCard disabled={true} image={picture} title="Cooker" subtitle="In use" onPress={doNothing} />
    </SampleColumn>
  ),
  CollapsibleItem: (
    <View>
      <CollapsibleItem title="Troubleshooting" open={true}>
        <Typography style={{ paddingHorizontal: 16 }}>Move the hub closer to the probe.</Typography>
      </CollapsibleItem>
      <CollapsibleItem title="Ingredients" meta={<IconCard icon={{ name: 'time' }} />}>
        <Typography style={{ paddingHorizontal: 16 }}>Salt</Typography>
      </CollapsibleItem>
    </View>
  ),
  'Card, regular': (
    <SampleRow>
      <Card
        size="small"
        image={picture}
        title="braised beef"
        subtitle="Cooker"
        footer={<Typography variant="caption">30 min</Typography>}
        onPress={doNothing}
      />
    </SampleRow>
  ),
  'Card, cover': (
    <WideSample>
      <Card
        variant="cover"
        size="medium"
        image={picture}
        title="stuffed turkey"
        subtitle="Oven"
        onPress={doNothing}
      />
    </WideSample>
  ),
  'Card, blog': (
    <Card
      variant="blog"
      image={picture}
      title="Five tips"
      subtitle="Blog"
      body="Let the meat rest before you slice it, and keep the juice."
      onPress={doNothing}
    />
  ),
  DeprecatedListCard: (
    <DeprecatedListCard
      title="Cook complete"
      description="Your *roast* is ready."
      caption="Two hours ago"
      meta={<Avatar icon="time" />}
      hasArrow={true}
      isCenter={true}
      rounded={true}
      onPress={doNothing}
    />
  ),
  IconWithText: (
    <SampleRow>
      <IconWithText iconName="time" text="1h 20m" />
      <IconWithText loading={true} text="Adding" onPress={doNothing} />
    </SampleRow>
  ),
  'MultipleUserAvatar, ProfileAvatar': (
    <SampleRow>
      <MultipleUserAvatar userProfiles={people} size="small" />
      <ProfileAvatar
        profile={{ username: 'ada', pictureSource: picture as ImageSource }}
        onPress={doNothing}
      />
    </SampleRow>
  ),
  TopTabBar: (
    <View style={{ height: 120 }}>
      <TopTabBar
        tabs={[
          { key: 'ingredients', title: 'Ingredients', component: Page },
          { key: 'steps', title: 'Steps', component: Page },
        ]}
      />
    </View>
  ),
  RefreshControlLoader: (
    <ScrollView
      style={{ height: 120 }}
      refreshControl={<RefreshControlLoader refreshing={true} onRefresh={doNothing} />}
    >
      <Page />
    </ScrollView>
  ),
  ViewWrapper: (
    <View style={{ height: 560 }}>
      <ViewWrapper
        navBar={<NavBar title="Set Up" leftComponent="backButton" onBackButtonPress={doNothing} />}
        title={{ label: 'Connect your probe', icon: 'infoSquare', onInfo: doNothing }}
        error="Not connected."
        footer={[
          { children: 'Try again', onPress: doNothing },
          { children: 'Later', variant: 'text', onPress: doNothing },
        ]}
      >
        <Page />
      </ViewWrapper>
    </View>
  ),
  Header: (
    <SampleColumn>
      <Header title="Primary" hasInfo={true} actionText="See all" icon="addCircle" />
      <Header type="secondary" title="Secondary" actionText="Edit" />
      <Header type="tertiary" title="Tertiary" actionText="See all" />
    </SampleColumn>
  ),
  'TitleHeader with an action': (
    <TitleHeader
      title="Settings"
      actionText="Edit"
      actionIcon={{ name: 'forward', size: 16, color: 'primary' }}
      actionOnPress={doNothing}
    />
  ),
  'SegmentedControls sizes': (
    <SampleColumn>
      <SegmentedControls options={['My appliances', 'Shared']} />
      <SegmentedControls options={['Low', 'Medium', 'High']} size="small" disabled={true} />
      <SegmentedControls options={['Low', 'Medium', 'High']} size="small" collapsible={true} />
    </SampleColumn>
  ),
  'Slider with a gradient': (
    <Slider
      snapPoints={7}
      selectedIndex={3}
      backgroundGradient={['#f3d9a4', '#5b3414']}
      accessibilityLabel="Shade"
    />
  ),
  'ProgressBar of a probe': (
    <ProgressBar segments={[1]} currentIndex={0} currentProgress={70} isProbeActive={true} text="125°F" />
  ),
  'LoadingButton, ProgressButton': (
    <SampleColumn>
      <LoadingButton variant="primary" isLoading={true}>
        Saving
      </LoadingButton>
      <ProgressButton progress={0.4} color="primary" onPress={doNothing}>
        {updating}
      </ProgressButton>
    </SampleColumn>
  ),
  'Stepper states': (
    <SampleColumn>
      <Stepper totalSteps={3} currentStep={2} currentStepState="current" />
      <Stepper totalSteps={3} currentStep={2} currentStepState="completed" />
    </SampleColumn>
  ),
  DeprecatedTag: (
    <SampleRow>
      <DeprecatedTag>gluten free</DeprecatedTag>
      <DeprecatedTag color="surfaceSecondary" pointer={true}>
        step 2
      </DeprecatedTag>
      <DeprecatedTag variant="outlined" color="textDestructionPrimary" icon="time">
        late
      </DeprecatedTag>
      <DeprecatedTag color="danger" icon="close" disabled={true} onPress={doNothing}>
        filter
      </DeprecatedTag>
    </SampleRow>
  ),
  RichText: <RichText text='Save <text color="textAccent" bold="true">20 %</text> today' variant="title3" />,
  ImageWithBrightness: <ImageWithBrightness source={picture} width={100} height={100} />,
  Gif: <Gif name="insertProbe" size="small" isStaticSize={true} />,
  DefaultLoader: (
    <View style={{ height: 80 }}>
      <DefaultLoader />
    </View>
  ),
  DefaultError: <DefaultError />,
  NoNetwork: (
    <View style={{ height: 420, overflow: 'hidden' }}>
      <NoNetwork />
    </View>
  ),
};

export const sharedViewSamples: readonly LibraryEntry[] = Object.entries(table);
