/*
 * Builds sample pages of the shared components and a few design controls, and hands them to
 * `testGallery` as one group called `shared`. The constants at the top supply the handler,
 * picture, tags and profiles that the samples reuse, and `Line` sets small samples side by side.
 * Nothing here asserts anything directly: the samples are plain elements with fixed props. The
 * viewport is set before each test, because its width decides where texts and rows wrap.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { imageAssets } from '@/assets/imageAssets';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { AnimatedAccordionIcon } from '@/ui/design/controls/AnimatedAccordionIcon';
import { ListItem } from '@/ui/design/controls/ListItem';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { Tag } from '@/ui/design/controls/Tag';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { CheckBox } from '@/ui/design/legacy/CheckBox';
import { Typography } from '@/ui/design/theme/Typography';
import { ButtonRectangular } from './buttons/ButtonRectangular';
import { Counter } from './buttons/Counter';
import { IconButton } from './buttons/IconButton';
import { CardMedium } from './cards/CardMedium';
import { IconCard } from './cards/IconCard';
import { IconContentCard } from './cards/IconContentCard';
import { InstructionsCard } from './cards/InstructionsCard';
import { SettingCard } from './cards/SettingCard';
import { StatusCard } from './cards/StatusCard';
import { CollapsibleItem } from './collapsible/CollapsibleItem';
import { Card } from './contentCard/Card';
import { DeprecatedListCard } from './listCard/DeprecatedListCard';
import { IconWithText } from './listCard/IconWithText';
import { MultipleUserAvatar } from './people/MultipleUserAvatar';
import { RadioButton } from './RadioButton';
import { DeprecatedTag, type DeprecatedTagProps } from './tag/DeprecatedTag';

/**
 * Stands in wherever a sample needs a handler. It changes no state, so the props of a sample stay
 * as written after a press: the `Counter`, for example, still receives `value={0}`. Samples
 * without it leave the handler out on purpose of their props, such as the second `IconCard`.
 */
const press = () => undefined;
/**
 * One picture serves all samples with an image, so differences in crop, corners or size between
 * them come from the components and their props.
 */
const picture = imageAssets.recipe;
/**
 * The same value as `picture`, typed as a string for props that want an address: `uri` of
 * `UserAvatar` and `pictureSource.uri` in the profile of a `Card`. The cast goes through `unknown`
 * because TypeScript refuses a direct one between types that don't overlap enough. It converts
 * nothing at run time, so the asset itself must already be usable as an address.
 */
const address = imageAssets.recipe as unknown as string;

/**
 * A row for samples that are narrower than the page. `flexWrap` moves a sample that no longer fits
 * to the next line instead of squeezing or cutting it, and `alignItems` centres samples of
 * different heights on each other.
 */
const Line = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8, alignItems: 'center' }}>{children}</View>
);

/**
 * Pairs of a label and the props that go with it, drawn in the `olderLists` view. The label is
 * also the React key there, so two entries must not share one. The empty object in the first entry
 * shows the tag with its defaults alone, while the last entry combines `disabled` with a handler
 * to show a tag that could otherwise be pressed.
 */
const tags: [string, DeprecatedTagProps][] = [
  ['sans gluten', {}],
  ['étape 2', { color: 'surfaceSecondary', pointer: true }],
  ['en retard', { variant: 'outlined', color: 'textDestructionPrimary', icon: 'time' }],
  ['filtre', { color: 'danger', icon: 'close', disabled: true, onPress: press }],
];

/**
 * Profiles for the avatar groups. The name doubles as `userId`, so names must differ. Initials are
 * the first two letters: 'Ada' gives 'Ad', and 'Bo' stays 'Bo'. One group gets all four people and
 * the other `people.slice(0, 2)`, so that a longer and a shorter group appear together.
 */
const people = ['Ada', 'Bo', 'Cy', 'Di'].map((name) => ({ userId: name, initials: name.slice(0, 2) }));

/**
 * Keyed by view, with each page wrapped in `GalleryPage`. The elements are created once, when the
 * module loads, but the components inside them run only when a page is rendered. Samples of one
 * component differ in the props they combine: `CheckBox` appears with `value={true}` and without a
 * value, `CollapsibleItem` with `open` and without it, and the last entry in `settings` has an
 * icon but no title. To cover a new prop, add it to a sample or add a sample; a new key adds a
 * whole page.
 */
const views = {
  listItems: (
    <GalleryPage>
      <ListItem title="Langue" rightText="Français (Canada)" hasArrow={true} onPress={press} />
      <ListItem
        icon={{ name: 'time' }}
        title="Notifications de fin de cuisson"
        description="Recevez une alerte quand vos aliments sont prêts"
        rightComponent={<RadioButton isSelected={true} onPress={press} aria-label="Alertes" />}
      />
      <ListItem
        image={picture}
        size="large"
        title="Sonde du chalet"
        description="Au-dessus"
        descriptionPosition="top"
      />
      <ListItem
        title="Réseau de la maison"
        titleSize="small"
        rightIcon={{ name: 'closeX' }}
        onRightIconPress={press}
      />
    </GalleryPage>
  ),
  listCards: (
    <GalleryPage>
      <ListCard title="Rôtissage" icon={{ name: 'time' }} rightIcon={ListCardPresets.Arrow} onPress={press} />
      <ListCard
        mode="primary"
        title="Poulet entier"
        subtitle="Cuit à 74 °C dans la partie la plus épaisse"
        image={picture}
        titleTag={{ title: 'Nouveau', color: 'primary', contentColor: 'textTertiary' }}
        bodyTag={{ title: 'Partagé', hasBorder: true }}
        rightIcon={{ name: 'closeX' }}
        onRightIconPress={press}
      />
      <ListCard mode="error" title="Sonde déconnectée" rightComponent={<Typography>2 min</Typography>} />
      <Line>
        <Tag title="Bientôt offert" size="small" color="surfaceSecondaryCard" leftIcon={{ name: 'time' }} />
        <Tag title="Saignant" hasBorder={true} onPress={press} leftImage={picture} />
        <Tag
          title="À point"
          size="large"
          color="surfaceAccentSecondary"
          contentColor="surfaceAccent"
          hasBorder={true}
          borderColor="borderAccent"
          rightIcon={{ name: 'closeX' }}
          onRightIconPress={press}
        />
      </Line>
    </GalleryPage>
  ),
  people: (
    <GalleryPage>
      <Line>
        <Avatar text="ab" />
        <Avatar icon="time" variant="outlined" color="text" hasDot={true} />
        <Avatar image={picture} size="large" rounded={false} />
        <Avatar icon={picture} size="small" backgroundColor="bgContent" />
        <Avatar
          loading={true}
          subText="12 min"
          variant="outlined"
          color="text"
          size="xLarge"
          subTextColor="text"
        />
        <Avatar text="ab" size="compact" color="bgMain" />
      </Line>
      <Line>
        <UserAvatar initials="cd" />
        <UserAvatar uri={address} size="xLarge" isEditable={true} onPress={press} />
        <MultipleUserAvatar userProfiles={people} size="small" />
        <MultipleUserAvatar userProfiles={people.slice(0, 2)} size="xSmall" />
      </Line>
      <CheckBox isContentClickable={true} value={true}>
        <Typography>Ne plus afficher ce message</Typography>
      </CheckBox>
      <CheckBox>
        <Typography>Four</Typography>
      </CheckBox>
    </GalleryPage>
  ),
  buttonsAndCards: (
    <GalleryPage>
      <ButtonRectangular title="Démarrer la cuisson" variant="primary" onPress={press} />
      <ButtonRectangular
        title="Sonde 1"
        titleIcon={{ name: 'time' }}
        subtitle="À insérer dans la viande"
        rightText="Changer"
        rightIcon={{ name: 'forward' }}
        variant="primaryHighlighted"
        onPress={press}
      />
      <ButtonRectangular title="Chargement" isLoading={true} disabled={true} leftIcon={{ name: 'time' }} />
      <Line>
        <Counter value={0} onIncrement={press} onDecrement={press} />
        <IconButton title="Cuisson au four" icon={{ name: 'time' }} onPress={press} />
        <IconButton title="Déshydrater" loading={true} onPress={press} />
      </Line>
      <Line>
        <CardMedium iconName="time" text="Bifteck de côte" onPress={press} />
        <IconCard icon={{ name: 'time' }} isFavorite={true} />
        <IconCard image={picture} />
      </Line>
      <IconContentCard icon="time" content="Votre compte sera supprimé après trente jours sans connexion." />
      <InstructionsCard
        title="Préchauffer"
        image={picture}
        description="Attendez le signal du four."
        rightIcon={{ name: 'radioOff' }}
        onPress={press}
      />
      <SettingCard
        title="Rôtir"
        settings={[
          { icon: { name: 'time' }, title: '220°F' },
          { icon: { name: 'time' }, title: '1 h 20', isWideText: true },
          { icon: { name: 'time' } },
        ]}
        onPress={press}
      />
      <StatusCard
        title="Sonde 2"
        titleIcon={{ name: 'time' }}
        rightText="Connectée"
        rightIcon={{ name: 'forward' }}
      />
    </GalleryPage>
  ),
  contentCards: (
    <GalleryPage>
      <Line>
        <Card
          size="small"
          image={picture}
          title="bœuf braisé aux carottes"
          subtitle="Autocuiseur"
          footer={<Typography variant="caption">30 min</Typography>}
          onPress={press}
        />
        <Card
          size="small"
          image={picture}
          themeOverride="light"
          title="Clair"
          subtitle="Thème"
          header={<Typography variant="caption">Nouveau</Typography>}
          profile={{ user_id: '1', username: 'ada', pictureSource: { uri: address } }}
        />
      </Line>
      <Card
        variant="cover"
        size="large"
        image={picture}
        title="poitrine de dinde farcie aux pommes"
        subtitle="Mini-four"
        footer={<Typography variant="caption">2 h</Typography>}
        onPress={press}
      />
      <Card variant="cover" image={picture} title="Saumon" subtitle="Thermomètre">
        <Typography>Étape 2 de 5</Typography>
      </Card>
      <Card
        variant="blog"
        image={picture}
        title="Cinq conseils"
        subtitle="Blogue"
        body="Laissez reposer la viande avant de la trancher, et gardez le jus."
        onPress={press}
      />
    </GalleryPage>
  ),
  olderLists: (
    <GalleryPage>
      <DeprecatedListCard
        title="Cuisson terminée"
        description="Votre *rôti* est prêt."
        caption="Il y a deux heures"
        meta={<Avatar icon="time" />}
        hasArrow={true}
        isCenter={true}
        rounded={true}
        onPress={press}
      >
        <Line>
          <IconWithText iconName="time" text="1 h 20" />
          <IconWithText loading={true} text="Ajout au panier" onPress={press} />
        </Line>
      </DeprecatedListCard>
      <Line>
        {tags.map(([text, look]) => (
          <DeprecatedTag key={text} {...look}>
            {text}
          </DeprecatedTag>
        ))}
      </Line>
      <CollapsibleItem title="Dépannage" open={true}>
        <Typography style={{ paddingHorizontal: 16 }}>Rapprochez la base de la sonde.</Typography>
      </CollapsibleItem>
      <CollapsibleItem title="Ingrédients" meta={<IconCard icon={{ name: 'time' }} />} />
      <AnimatedAccordionIcon isExpanded={true} />
    </GalleryPage>
  ),
};

// The arrow function returns the promise of `page.viewport`, so Vitest waits for the new size
// before a test starts. With braces and no `return`, a page could be laid out at the old size. The
// hook stands at the top level and therefore also covers the tests that `testGallery` registers.
beforeEach(() => page.viewport(390, 1600));

// The tests of this file come from this call, as there is no `test` here. It has to run while the
// module loads, because Vitest collects tests then.
testGallery({ name: 'shared', views });
