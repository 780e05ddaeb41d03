/*
 * Builds one table of ready-made React elements, keyed by display name, and turns it into a list
 * of name and element pairs. The elements are created once, when the module loads, but their
 * components run when a page renders them. Most samples get fixed props, and handlers that would
 * change something are set to doNothing. Where a control needs a value that changes, a small
 * wrapper component holds the state, because hooks can't be called in a module-level table. The
 * sibling sample lists use the same pair type, so lists from several modules have one shape.
 */
import { type ReactElement, useState } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { Alert } from '@/ui/design/controls/Alert';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { Illustration } from '@/ui/design/controls/Illustration';
import { ListItem } from '@/ui/design/controls/ListItem';
import { ListItemOverline } from '@/ui/design/controls/ListItemOverline';
import { ListCard } from '@/ui/design/controls/listCard/ListCard';
import { PressableHighlight } from '@/ui/design/controls/PressableHighlight';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Tag } from '@/ui/design/controls/Tag';
import { TextInput } from '@/ui/design/controls/TextInput';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { colors } from '@/ui/design/tokens/colors';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';
import { Counter } from '@/ui/shared/buttons/Counter';
import { IconButton } from '@/ui/shared/buttons/IconButton';
import { CardMedium } from '@/ui/shared/cards/CardMedium';
import { ConnectedCard } from '@/ui/shared/cards/ConnectedCard';
import { DetectedCard } from '@/ui/shared/cards/DetectedCard';
import { IconCard } from '@/ui/shared/cards/IconCard';
import { IconContentCard } from '@/ui/shared/cards/IconContentCard';
import { InstructionsCard } from '@/ui/shared/cards/InstructionsCard';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { SettingCard } from '@/ui/shared/cards/SettingCard';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { Picker } from '@/ui/shared/pickers/Picker';
import { TemperaturePicker } from '@/ui/shared/pickers/TemperaturePicker';
import { TimePicker } from '@/ui/shared/pickers/TimePicker';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import { ListItemResults } from '@/ui/shared/results/ListItemResults';
import { PresetListItem } from '@/ui/shared/results/PresetListItem';
import { ProbeThicknessCard } from '@/ui/shared/results/ProbeThicknessCard';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import Slider from '@/ui/shared/slider/Slider';
import { CookingOverviewSteps } from '@/ui/shared/steps/CookingOverviewSteps';
import { Stepper } from '@/ui/shared/steps/Stepper';
import CollapsibleViewExample from './CollapsibleViewExample';
import ModalExample from './ModalExample';
import { doNothing } from './samples';

/**
 * Keeps the count that Counter displays. Counter gets the value and two callbacks, so a press
 * reaches the state here and comes back as a new value prop on the next render.
 */
function CounterExample() {
  // The start value has to lie within the limits passed below. Here it equals minValue, so the
  // sample opens at its lower end.
  const [value, setValue] = useState(0);
  // Neither callback clamps, so keeping the count between 0 and 10 is left to Counter and the two
  // limits. Both callbacks compute from the value of the current render: with 4 on screen, an
  // increment stores 5, and a second increment before the next render would store 5 again.
  return (
    <Counter
      value={value}
      minValue={0}
      maxValue={10}
      onIncrement={() => setValue(value + 1)}
      onDecrement={() => setValue(value - 1)}
    />
  );
}

/**
 * The order matters, because the selection is stored as an index into this array. The two texts
 * are written by hand and not derived from thickness, so a changed entry needs all three fields
 * adjusted: 1.5 inches are 3.81 cm, shown as 3.8. Being outside the component, the array stays the
 * same object across renders.
 */
const thicknessOptions = [
  { thickness: 1, text: '1 inch', subText: '2.5 cm' },
  { thickness: 1.5, text: '1 1/2 inch', subText: '3.8 cm' },
  { thickness: 2, text: '2 inch', subText: '5 cm' },
];

/**
 * Holds the selected index for the card. The state setter itself is passed as onSelect, so the
 * index the card reports becomes the selectedIndex of the next render.
 */
function ProbeThicknessCardExample() {
  // Index 1 preselects the middle option, 1 1/2 inch. With three options, valid indexes run from 0
  // to 2.
  const [selectedIndex, setSelectedIndex] = useState(1);
  return (
    <ProbeThicknessCard
      thicknessOptions={thicknessOptions}
      selectedIndex={selectedIndex}
      onSelect={setSelectedIndex}
    />
  );
}

/**
 * Icon props shared by several samples. The const assertion keeps the name as a literal type;
 * without it the type would widen to string and no longer fit a prop that accepts a fixed set of
 * icon names. Samples whose prop takes a bare name pass the string instead.
 */
const placeholder = { name: 'placeholder' } as const;
/**
 * Gives the two pressable samples a visible area, since they have no children that would give them
 * a size. The const assertion keeps '100%' a literal, which React Native's style types need for a
 * percentage. The color comes straight from the dark set, so it doesn't follow a change of theme.
 */
const pressableBox = {
  width: '100%',
  height: 50,
  borderRadius: 10,
  backgroundColor: colors.dark.textAccent,
} as const;

/**
 * The keys become the displayed names, and their order becomes the order of the list. Some props
 * must agree with each other: Slider has 4 snap points and therefore four texts, and selectedIndex
 * 1 in SegmentedControls means Bagel. The Picker items are the strings '0' to '9', so index 5
 * selects '5'. Views with a fixed width keep samples such as CardMedium and Tag narrow. The
 * Picker, TemperaturePicker and TimePicker samples pass a constant selection and doNothing, so a
 * choice made in them isn't stored here.
 */
const table = {
  Alert: <Alert variant="error" title="Title" body="Body" rightIcon={{ name: 'closeX', size: 16 }} />,
  Animation: <Animation name="checkFwFail" style={{ width: 200, height: 200 }} />,
  Button: <Button variant="primary">Button</Button>,
  ButtonRectangular: (
    <View style={{ width: 200 }}>
      <ButtonRectangular title="Text" rightText="Text" rightIcon={placeholder} variant="primary" />
    </View>
  ),
  CardMedium: (
    <View style={{ width: 150 }}>
      <CardMedium text="Text" iconName="placeholder" />
    </View>
  ),
  ConnectedCard: <ConnectedCard title="Title" subtitle="Subline" animation="successCheck" />,
  CollapsibleView: <CollapsibleViewExample />,
  CookingOverviewSteps: (
    <CookingOverviewSteps
      steps={[
        { title: 'Place Food on Grill' },
        {
          title: 'Flip Your Food',
          subItems: [
            { title: 'Steak #1', value: '1:00' },
            { title: 'Steak #2', value: '2:00' },
            { title: 'Steak #3', value: '3:50' },
          ],
        },
        { title: 'Move to Indirect Heat', value: '45%' },
        { title: 'Remove From Heat', value: '135°' },
        { title: 'Rest Food', value: 'for 5 mins' },
        { title: 'Cook Complete', value: '' },
      ]}
    />
  ),
  Counter: <CounterExample />,
  DetectedCard: (
    <DetectedCard
      title="Title"
      subtitle="Subline"
      overline="Overline"
      image={imageAssets.placeholder}
      highlightTitle={true}
      buttonText="Button"
      onCloseIconPress={doNothing}
      onButtonPress={doNothing}
    />
  ),
  Icon: <Icon name="checkMark" color="textAccent" />,
  IconButton: <IconButton icon={{ name: 'checkMark', color: 'textAccent' }} />,
  Illustration: <Illustration name="sentSuccess" />,
  InstructionsCard: <InstructionsCard title="Header" description="Subline copy" rightIcon={placeholder} />,
  ListCard: (
    <ListCard
      icon={{ name: 'thermometer' }}
      title="Manual setup"
      subtitle="This is a description to test this feature"
    />
  ),
  ListItem: <ListItem title="title" />,
  IconCard: <IconCard icon={placeholder} isFavorite={true} />,
  IconContentCard: <IconContentCard icon="placeholder" content="Content" />,
  ListItemResults: (
    <ListItemResults
      title="Title"
      subtitle="Subtitle"
      icon={placeholder}
      titleIcon={placeholder}
      rightIcon={placeholder}
      isFavorite={true}
    />
  ),
  ListItemOverline: <ListItemOverline title="Title" overline="Overline" icon="placeholder" />,
  Modal: <ModalExample />,
  NavBar: <NavBar leftComponent="backButton" title="title" rightComponent={<Icon name="forward" />} />,
  Picker: (
    <Picker
      items={Array.from({ length: 10 }, (_, digit) => String(digit))}
      selectedIndex={5}
      onValueChange={doNothing}
      accessibilityLabel="Picker"
    />
  ),
  PresetListItem: (
    <PresetListItem
      title="Air Broil"
      description="Perfectly cooked chicken breast locked in moisture."
      iconName="airBroil"
      tag={{
        leftIcon: { name: 'chef' },
        title: "Chef's Pick",
        color: 'surfaceAccentSecondary',
        contentColor: 'primary',
      }}
      topRightIconName="time"
      topRightText="15-20 mins"
      rightIconName="thermometer"
      isHighlighted={true}
    />
  ),
  PressableHighlight: <PressableHighlight style={pressableBox} />,
  PressableOpacity: <PressableOpacity style={pressableBox} />,
  ProbeThicknessCard: <ProbeThicknessCardExample />,
  ProgressBar: <ProgressBar segments={[10, 20, 30]} currentIndex={1} currentProgress={15} text="00h 00m" />,
  SelectionCard: (
    <SelectionCard
      image={imageAssets.placeholder}
      title="Title"
      overline="Overline"
      subtitle="Subtitle"
      subtitleColor="textSecondary"
      titleIcon={placeholder}
      rightIcon={placeholder}
      rightText="Text"
      variant="highlighted"
    />
  ),
  SettingCard: (
    <SettingCard
      title="Text"
      backgroundColor="surfaceTertiaryCard"
      settings={[
        { title: 'Text', icon: placeholder },
        { title: 'Text', icon: placeholder },
        { icon: placeholder },
      ]}
    />
  ),
  SegmentedControls: (
    <SegmentedControls
      options={['Bread', 'Bagel']}
      selectedIndex={1}
      selectedColor="textPrimary"
      selectedTextColor="textTertiary"
    />
  ),
  Slider: (
    <Slider
      snapPoints={4}
      snapPointsText={['0', '1', '2', '3'].map((text) => ({ text }))}
      accessibilityLabel="Slider"
    />
  ),
  StatusCard: (
    <StatusCard
      title="Copy Message"
      titleColor="primary"
      leftIcon={placeholder}
      titleIcon={placeholder}
      rightIcon={placeholder}
      rightText="Text"
      backgroundColor="surfaceSecondaryCard"
      onPress={doNothing}
    />
  ),
  Stepper: <Stepper currentStep={2} totalSteps={3} currentStepState="error" />,
  Tag: (
    <View style={{ width: 50 }}>
      <Tag title="title" color="surfacePrimaryBackground" />
    </View>
  ),
  TemperaturePicker: (
    <TemperaturePicker selectedTemp={1} tempUnit={TEMP_UNIT.FAHRENHEIT} onChange={doNothing} />
  ),
  TextInput: <TextInput />,
  TimePicker: <TimePicker selectedTime={1} onChange={doNothing} />,
  TitleHeader: <TitleHeader title="Title" description="This is a description for the title" />,
};

/**
 * A pair read by position: index 0 is the name, index 1 the element. This is the shape
 * Object.entries yields for a table of elements, so the tables need no conversion. Readonly keeps
 * users of the lists from changing a shared entry.
 */
export type LibraryEntry = readonly [name: string, sample: ReactElement];

/** One sample for each control and shared component. */
export const componentsArray: readonly LibraryEntry[] = Object.entries(table);
