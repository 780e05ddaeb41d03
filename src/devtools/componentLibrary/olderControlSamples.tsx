/*
 * Shows the legacy controls, from avatars and buttons to drawers and the parts of a calculation
 * card. The elements are created at module load from constant props, and those that take handlers
 * mostly get doNothing. The drawer is the exception: SampleOpener holds its open state, and both
 * the drawer's onClosed and its button call the same close function. A few constants at the top
 * are shared between samples, so a change to one of them can alter several entries.
 */
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { CheckBox } from '@/ui/design/legacy/CheckBox';
import {
  BottomContentWrapper,
  BottomText,
  ContentWrapper,
  IconWrapper,
  LeftBottomWrapper,
  TempIcon,
  TimeIcon,
  Wrapper,
} from '@/ui/design/legacy/calculationCardParts';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { DeprecatedDrawerFooter } from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { DeprecatedDrawerHeader } from '@/ui/design/legacy/drawer/DeprecatedDrawerHeader';
import { ModalButton } from '@/ui/design/legacy/ModalButton';
import { SelectableText } from '@/ui/design/legacy/SelectableText';
import { Switch } from '@/ui/design/legacy/Switch';
import { UnmanagedTooltip } from '@/ui/design/legacy/tooltip/UnmanagedTooltip';
import { Typography } from '@/ui/design/theme/Typography';
import { TemperaturePicker } from '@/ui/shared/pickers/TemperaturePicker';
import type { LibraryEntry } from './componentsArray';
import { doNothing, SampleColumn, SampleOpener, SampleRow, WideSample } from './samples';

/**
 * Used where a control accepts an image asset. Avatar takes it both as image and as icon, while
 * UserAvatar expects a uri string and therefore gets the constant below.
 */
const picture = imageAssets.recipe;
/** URL of a sample picture. In browsers, an imported picture is a URL. */
const address = imageAssets.recipe as unknown as string;

/**
 * The order gives the index its meaning: 0 is off and 1 is on, so pressedIndex 1 in the Switch
 * sample selects on. Two samples share the array, the Switch row and the Wi-Fi mode list item. The
 * const assertion makes it a readonly pair with literal icon and color names, which would
 * otherwise widen to string.
 */
const onOff = [
  { icon: 'off', color: 'bgMain' },
  { icon: 'on', color: 'bgMain' },
] as const;

/**
 * Finished display texts for the saved calculation. No unit conversion is applied to them, so
 * 225°F is shown exactly as written.
 */
const details = { time: '8h', temperature: '225°F' };

/**
 * The DeprecatedButton entry maps three variants to a row of two buttons each, one with an icon
 * and one in the danger color, and adds single buttons for loading, disabled and small: nine in
 * all. The row carries the key because it is the element returned by map. The list items cover
 * long text, a subtitle and an embedded Switch. UnmanagedTooltip is permanently visible, and the
 * padding of 150 keeps free space above its anchor. In the saved calculation the nesting matters:
 * the time icon and text share LeftBottomWrapper, while the temperature pair sits beside it.
 */
const table = {
  Avatar: (
    <SampleRow>
      <Avatar text="ab" />
      <Avatar icon="time" variant="outlined" color="text" hasDot={true} />
      <Avatar image={picture} size="large" rounded={false} />
      <Avatar icon={picture} size="small" backgroundColor="bgContent" />
      <Avatar loading={true} variant="outlined" color="text" />
      <Avatar text="ab" size="compact" color="bgMain" />
    </SampleRow>
  ),
  UserAvatar: (
    <SampleRow>
      <UserAvatar initials="cd" />
      <UserAvatar uri={address} size="xLarge" isEditable={true} onPress={doNothing} />
    </SampleRow>
  ),
  CheckBox: (
    <View style={{ alignItems: 'flex-start', gap: 16 }}>
      <CheckBox isContentClickable={true} value={true}>
        <Typography>Don’t show again</Typography>
      </CheckBox>
      <CheckBox>
        <Typography>Oven</Typography>
      </CheckBox>
    </View>
  ),
  DeprecatedButton: (
    <SampleColumn>
      {(['contained', 'outlined', 'text'] as const).map((variant) => (
        <SampleRow key={variant}>
          <DeprecatedButton size="medium" variant={variant} icon="time" onPress={doNothing}>
            cook
          </DeprecatedButton>
          <DeprecatedButton size="medium" variant={variant} color="danger" onPress={doNothing}>
            remove
          </DeprecatedButton>
        </SampleRow>
      ))}
      <DeprecatedButton loading={true} onPress={doNothing}>
        save changes
      </DeprecatedButton>
      <DeprecatedButton disabled={true} onPress={doNothing}>
        cancel
      </DeprecatedButton>
      <DeprecatedButton size="small" onPress={doNothing}>
        close
      </DeprecatedButton>
    </SampleColumn>
  ),
  DeprecatedIcon: (
    <SampleRow>
      <DeprecatedIcon name="time" color="text" />
      <DeprecatedIcon name="time" color="text" hasDot={true} dotColor="danger" />
      <DeprecatedIcon name="time" color="text" count={3} />
    </SampleRow>
  ),
  DeprecatedIconButton: <DeprecatedIconButton iconName="close" text="Close" color="text" />,
  DeprecatedIllustration: <DeprecatedIllustration name="missing1" size="small" />,
  DeprecatedListItem: (
    <View>
      <DeprecatedListItem
        title="Appliance"
        description="Cottage thermometer"
        hasArrow={true}
        onPress={doNothing}
      />
      <DeprecatedListItem
        hasTopBorder={true}
        description="Version"
        actionTitle="12.04.2"
        actionTitleSelectable={true}
      />
      <DeprecatedListItem
        hasTopBorder={true}
        description="Wi-Fi"
        actionTitle="Connecté au réseau de la cuisine d’été"
        hasArrow={true}
        onPress={doNothing}
      />
      <DeprecatedListItem
        hasTopBorder={true}
        description="Wi-Fi mode"
        subDescription="Your hub is *connected* to your home network"
        numberOfLines={3}
        actionElement={<Switch icons={onOff} />}
      />
      <DeprecatedListItem disabled={true} description="Update" hasArrow={true} onPress={doNothing} />
    </View>
  ),
  DeprecatedTextInput: (
    <SampleColumn>
      <DeprecatedTextInput hasCaption={true} hint="Name" value="Roast" icon="close" />
      <DeprecatedTextInput hasCaption={true} error="This name is taken" value="Roast" aria-label="Name" />
      <DeprecatedTextInput placeholder="Write a comment" isActive={true} showCharacterLimit={true} />
    </SampleColumn>
  ),
  DeprecatedDrawer: (
    <SampleOpener>
      {(isOpen, close) => (
        <DeprecatedDrawer
          isOpen={isOpen}
          onClosed={close}
          title="Older drawer"
          buttons={[{ text: 'close', onPress: close }]}
        >
          <TemperaturePicker selectedTemp={350} tempUnit={TEMP_UNIT.FAHRENHEIT} onChange={doNothing} />
        </DeprecatedDrawer>
      )}
    </SampleOpener>
  ),
  DeprecatedDrawerHeader: (
    <SampleColumn>
      <DeprecatedDrawerHeader title="Header 1" subtitle="Subtitle" />
      <DeprecatedDrawerHeader
        headerVariant="header2"
        title="Header 2"
        subtitle="Subtitle"
        avatarIcon="time"
      />
      <DeprecatedDrawerHeader headerVariant="header3" title="Header 3" />
    </SampleColumn>
  ),
  DeprecatedDrawerFooter: (
    <DeprecatedDrawerFooter
      error="Try again"
      buttons={[
        { text: 'save', onPress: doNothing },
        { text: 'Cancel', variant: 'text', onPress: doNothing },
      ]}
    />
  ),
  ModalButton: (
    <SampleRow>
      <ModalButton variant="text" button={{ text: 'Cancel', onPress: doNothing }} />
      <ModalButton button={{ text: 'Remove', color: 'danger', onPress: doNothing }} />
    </SampleRow>
  ),
  SelectableText: <SelectableText>12.04.2</SelectableText>,
  Switch: (
    <SampleRow>
      <Switch icons={onOff} pressedIndex={1} backgroundColor="primary" />
      <Switch
        variant="wrap-text"
        icons={[
          { text: 'Show', color: 'bgMain' },
          { text: 'Hide', color: 'bgMain' },
        ]}
      />
    </SampleRow>
  ),
  UnmanagedTooltip: (
    <View style={{ paddingTop: 150, alignItems: 'flex-start' }}>
      <UnmanagedTooltip isVisible={true} offset={{ left: 16 }} body="Tap here to add a compatible appliance.">
        <Typography>Add</Typography>
      </UnmanagedTooltip>
    </View>
  ),
  'Saved calculation': (
    <WideSample>
      <Wrapper onPress={doNothing}>
        <IconWrapper>
          <DeprecatedIcon name="time" color="text" />
        </IconWrapper>
        <ContentWrapper>
          <Typography>Pulled pork</Typography>
          <BottomContentWrapper>
            <LeftBottomWrapper>
              <TimeIcon />
              <BottomText>{details.time}</BottomText>
            </LeftBottomWrapper>
            <TempIcon />
            <BottomText>{details.temperature}</BottomText>
          </BottomContentWrapper>
        </ContentWrapper>
      </Wrapper>
    </WideSample>
  ),
};

/**
 * Turns the table into name and element pairs in the order written above. The type is imported
 * from componentsArray as a type only, so this list doesn't load that module's controls at run
 * time.
 */
export const olderControlSamples: readonly LibraryEntry[] = Object.entries(table);
