/*
 * Shows further variants, sizes and states of the design controls, grouped so that one entry often
 * holds several related elements. The elements are built at module load and laid out by the shared
 * row, column and wide wrappers. Most take constant props and doNothing as handler, so they can be
 * pressed without an effect outside the control. The exceptions are the accordion, which keeps its
 * own state, and the toast button, which calls the app's toast service. Two samples are loaded on
 * demand and therefore sit inside Suspense in the table.
 */
import { Suspense } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { Alert } from '@/ui/design/controls/Alert';
import { AnimatedAccordionIcon } from '@/ui/design/controls/AnimatedAccordionIcon';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { Button } from '@/ui/design/controls/Button';
import { type ButtonVariant, variantColorMap } from '@/ui/design/controls/buttonStyles';
import { DrawerFooter } from '@/ui/design/controls/drawer/DrawerFooter';
import { DrawerHeader } from '@/ui/design/controls/drawer/DrawerHeader';
import { FallbackIcon } from '@/ui/design/controls/FallbackIcon';
import { Icon } from '@/ui/design/controls/Icon';
import { ListItem } from '@/ui/design/controls/ListItem';
import { lazyView } from '@/ui/design/controls/lazyView';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { PageError } from '@/ui/design/controls/PageError';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { TextInput } from '@/ui/design/controls/TextInput';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { CustomToast } from '@/ui/design/toast/CustomToast';
import { toasts } from '@/ui/design/toast/toasts';
import { RadioButton } from '@/ui/shared/RadioButton';
import type { LibraryEntry } from './componentsArray';
import { doNothing, SampleColumn, SampleRow, WideSample } from './samples';

/** Load these samples when they are first shown, because they need the animation library and the video library. */
const FillingButton = lazyView(() => import('./FillingButton'));
/**
 * The import has to stay inside the function. A static import at the top would pull the video code
 * in as soon as this module loads. In the table, a Suspense without a fallback surrounds each lazy
 * sample: while the sample suspends, that spot stays empty and the samples around it remain
 * visible.
 */
const VideoExample = lazyView(() => import('./VideoExample'));

/**
 * Taken from the keys of the color map, so a variant added there gets its own button in the table
 * without a change here. The cast is needed because Object.keys is typed as string[]; it is not
 * checked at run time, so it relies on the map having variant names as its only keys.
 */
const buttonVariants = Object.keys(variantColorMap) as ButtonVariant[];
/**
 * One picture for all samples here that need an image, so replacing it changes them together.
 */
const picture = imageAssets.recipe;

/**
 * Connects a list row to its accordion icon. A press on the row calls toggle, the flag from
 * useBoolean changes, and the new value reaches the icon as isExpanded. It is a component of its
 * own because the table can't call hooks.
 */
function AccordionExample() {
  const { value, toggle } = useBoolean();
  // The handler is on the whole row and not on the icon, so the row is the press target. No
  // content unfolds below it; the icon is what shows the state.
  return (
    <ListItem
      title="Details"
      hasBorder={false}
      rightComponent={<AnimatedAccordionIcon isExpanded={value} />}
      onPress={toggle}
    />
  );
}

/**
 * Keys with several names or a word such as "variants" mark entries that group elements. Button
 * variants are mapped from buttonVariants and use the variant as both key and label, with
 * textTransform none so that the label shows the exact name. AnimatedImage appears with an asset,
 * with loading set, and with a localhost address. Icons with their own press handler also get a
 * label, such as "Remove Probe 2", because an icon has no text to read out. The Toast entry
 * renders two toasts in place through CustomToast, while its button sends one through toasts.show.
 */
const table = {
  'Alert variants': (
    <SampleColumn>
      <Alert variant="warning" title="Probe disconnected" body="Move the hub closer to your appliance." />
      <Alert variant="success" title="Connected" />
      <Alert variant="info" body="Preheating takes about ten minutes." image={picture} onPress={doNothing} />
    </SampleColumn>
  ),
  AnimatedAccordionIcon: <AccordionExample />,
  AnimatedImage: (
    <SampleRow>
      <AnimatedImage source={picture} style={{ width: 100, height: 100 }} />
      <AnimatedImage source={picture} loading={true} style={{ width: 100, height: 100 }} />
      <AnimatedImage source="https://localhost/missing.png" style={{ width: 100, height: 100 }} />
    </SampleRow>
  ),
  'Button variants': (
    <SampleColumn>
      {buttonVariants.map((variant) => (
        <Button key={variant} variant={variant} textTransform="none" onPress={doNothing}>
          {variant}
        </Button>
      ))}
    </SampleColumn>
  ),
  'Button sizes and states': (
    <SampleColumn>
      <Button variant="primary" size="large" onPress={doNothing}>
        Large
      </Button>
      <Button variant="primary" size="mini" onPress={doNothing}>
        Mini
      </Button>
      <Button variant="primary" disabled={true} onPress={doNothing}>
        Disabled
      </Button>
      <Button
        variant="secondary"
        isHighlight={true}
        leftComponent={<Icon name="time" color="textTertiary" />}
        onPress={doNothing}
      >
        With an icon
      </Button>
      <Suspense>
        <FillingButton />
      </Suspense>
    </SampleColumn>
  ),
  DrawerHeader: (
    <DrawerHeader
      title="End this cook?"
      subtitle="The probe stays in the food."
      heroIcon="caution"
      iconSize="large"
      heroIconColor="textDestructiveSecondary"
    />
  ),
  DrawerFooter: (
    <DrawerFooter
      error="The oven did not answer."
      buttons={[
        { children: 'End cook', variant: 'destructivePrimary', onPress: doNothing },
        { children: 'Cancel', variant: 'transparent', onPress: doNothing },
      ]}
    />
  ),
  'FallbackIcon, BadgedIcon': (
    <SampleRow>
      <FallbackIcon name="notifications" />
      <FallbackIcon name="notifications" hasBadge={true} />
    </SampleRow>
  ),
  'ListCard modes': (
    <SampleColumn>
      <ListCard
        mode="primary"
        title="Whole chicken"
        subtitle="Breast and thighs"
        image={picture}
        titleTag={{ title: 'New', color: 'primary', contentColor: 'textTertiary' }}
        rightIcon={ListCardPresets.Arrow}
        onPress={doNothing}
      />
      <ListCard
        mode="error"
        title="Probe 2"
        bodyTag={{ title: 'Disconnected', hasBorder: true }}
        rightIcon={{ name: 'closeX' }}
        rightIconLabel="Remove Probe 2"
        onPress={doNothing}
        onRightIconPress={doNothing}
      />
    </SampleColumn>
  ),
  'ListItem parts': (
    <View>
      <ListItem title="Language" rightText="English" hasArrow={true} onPress={doNothing} />
      <ListItem
        icon={{ name: 'time' }}
        title="Cook complete"
        description="Tells you when your food is ready"
        rightComponent={<RadioButton isSelected={true} onPress={doNothing} aria-label="Cook complete" />}
      />
      <ListItem
        image={picture}
        size="large"
        title="Cottage probe"
        description="Above"
        descriptionPosition="top"
        rightIcon={{ name: 'closeX' }}
        rightIconLabel="Remove Cottage probe"
        onRightIconPress={doNothing}
      />
      <ListItem title="Update" disabled={true} onPress={doNothing} />
    </View>
  ),
  'NavBar buttons': (
    <SampleColumn>
      <NavBar
        title="Thermometer"
        leftComponent="closeButtonAlt"
        rightComponent={[
          { icon: 'share', accessibilityLabel: 'Share', onPress: doNothing },
          { icon: 'notifications', accessibilityLabel: 'News', hasBadge: true, onPress: doNothing },
        ]}
      />
      <NavBar
        title="Rename"
        leftComponent="closeButton"
        rightComponent={{ text: 'Save', color: 'primary', onPress: doNothing }}
      />
    </SampleColumn>
  ),
  PageError: <PageError text="Nothing here yet." />,
  'StyledImage, ThemeImage': (
    <SampleRow>
      <StyledImage source={picture} width={100} height={100} />
      <ThemeImage source={picture} width={100} height={100} />
    </SampleRow>
  ),
  'Tag sizes': (
    <SampleRow>
      <Tag title="Small" size="small" color="surfaceSecondaryCard" leftIcon={{ name: 'time' }} />
      <Tag title="Medium" hasBorder={true} leftImage={picture} onPress={doNothing} />
      <Tag
        title="Large"
        size="large"
        color="surfaceAccentSecondary"
        contentColor="textAccent"
        hasBorder={true}
        borderColor="borderAccent"
        rightIcon={{ name: 'closeX' }}
        rightIconLabel="Remove Large"
        onRightIconPress={doNothing}
      />
    </SampleRow>
  ),
  'TextInput states': (
    <SampleColumn>
      <TextInput caption="Network" value="Cottage" icon="search" iconLabel="Search" onPressIcon={doNothing} />
      <TextInput caption="Password" error="Wrong password" value="secret" secureTextEntry={true} />
      <TextInput placeholder="Your comments" multiline={true} />
      <TextInput value="Cooker" editable={false} icon="lock" aria-label="Appliance" />
    </SampleColumn>
  ),
  Toast: (
    <SampleColumn>
      <WideSample>
        <CustomToast toast={{ type: 'custom', text1: 'Recipe added', text2: 'View Basket' }} />
      </WideSample>
      <WideSample>
        <CustomToast
          toast={{
            type: 'custom',
            text1: 'Command Failed',
            text2: 'Try again',
            props: { type: 'error', icon: 'caution' },
          }}
        />
      </WideSample>
      <Button
        variant="tertiaryOnSurface"
        onPress={() => toasts.show({ type: 'custom', text1: 'Toast', props: { icon: 'toast', count: 2 } })}
      >
        Open
      </Button>
    </SampleColumn>
  ),
  Video: (
    <WideSample>
      <Suspense>
        <VideoExample />
      </Suspense>
    </WideSample>
  ),
};

/**
 * Entries come out in the order they are written in the table. That holds for names like these;
 * keys that look like whole numbers would be moved to the front by JavaScript.
 */
export const moreControlSamples: readonly LibraryEntry[] = Object.entries(table);
