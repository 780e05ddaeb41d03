/*
 * Renders sample configurations of selection, result and announcement components and hands them to
 * testGallery as one gallery. Five of the entries in `views` place their components on a
 * GalleryPage, while the announcement modal stands on its own. The elements are created once, when
 * the module loads, with fixed selections and handlers that do nothing, so what they show follows
 * from the literals here. The French labels also bring accents, ligatures, fractions and degree
 * signs into the rendered text.
 */
import { GalleryPage, testGallery } from '@/testing/gallery';
import { AnnouncementModal } from './announcement/AnnouncementModal';
import { TemperaturePicker } from './pickers/TemperaturePicker';
import { TimePicker } from './pickers/TimePicker';
import { ListItemResults } from './results/ListItemResults';
import { PresetListItem } from './results/PresetListItem';
import { ProbeThicknessCard } from './results/ProbeThicknessCard';
import SegmentedControls from './segments/SegmentedControls';
import Slider from './slider/Slider';
import { CookingOverviewSteps } from './steps/CookingOverviewSteps';
import { Stepper } from './steps/Stepper';

/**
 * Shared by the components that are given an onPress, onSelect or onChange. The selected values
 * are literals, so a press or a change has no effect on the props.
 */
const press = () => undefined;
/**
 * An inline image, so that the views don't depend on a network request. The SVG has to be
 * percent-encoded, because a raw # in the fill colour would start the URL's fragment and cut off
 * the rest of the picture.
 */
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><circle cx="150" cy="150" r="140" fill="#c63"/></svg>',
)}`;

/**
 * One entry for each of the four snap points of the first slider. Change the two counts together.
 */
const doneness = [
  { text: 'Bleu', subText: '120°F' },
  { text: 'Saignant', subText: '130°F' },
  { text: 'À point', subText: '140°F' },
  { text: 'Bien cuit', subText: '160°F' },
];

/**
 * The entries put contrasting cases side by side: sliders with and without a selectedIndex or
 * texts, segments that are disabled or collapsible, one stepper at step 2 of 3 in three states,
 * and a cooking step with sub-items next to one with only a title. The second TimePicker selects
 * 15, a multiple of its increment of 5 and below its max of 45. The last two announcement slides
 * are empty objects, so the modal also has to render slides without any field.
 */
const views = {
  sliders: (
    <GalleryPage>
      <Slider snapPoints={4} snapPointsText={doneness} selectedIndex={1} accessibilityLabel="Cuisson" />
      <Slider
        snapPoints={7}
        selectedIndex={6}
        backgroundGradient={['#f3d9a4', '#5b3414']}
        accessibilityLabel="Brunissage"
      />
      <Slider
        snapPoints={2}
        snapPointsText={[{ text: 'Moins' }, { text: 'Plus' }]}
        accessibilityLabel="Force"
      />
      <SegmentedControls options={['Mes appareils', 'Partagés']} />
      <SegmentedControls
        options={['°F', '°C']}
        selectedIndex={1}
        selectedColor="textPrimary"
        selectedTextColor="textTertiary"
      />
      <SegmentedControls options={['Lent', 'Moyen', 'Rapide']} size="small" disabled={true} />
      <SegmentedControls options={['Lent', 'Moyen', 'Rapide']} size="small" collapsible={true} />
    </GalleryPage>
  ),
  results: (
    <GalleryPage>
      <ListItemResults
        title="Filet de porc entier"
        subtitle="Porc, Filet"
        icon={{ name: 'thermometer' }}
        titleIcon={{ name: 'thermometer' }}
        rightIcon={{ name: 'forward' }}
        isFavorite={true}
        onPress={press}
      />
      <ListItemResults title="Saumon" image={picture} rightIcon={{ name: 'closeX' }} />
      <PresetListItem
        title="Rôti de bœuf"
        iconUrl={picture}
        tag={{ title: 'Nouveau', color: 'primary', contentColor: 'textTertiary' }}
        description="Cuisson lente, puis saisie"
        topRightIconName="thermometer"
        topRightText="2 h 30"
        rightIconName="forward"
        onPress={press}
      />
      <PresetListItem title="Bagel" iconName="thermometer" isHighlighted={true} onPress={press} />
      <Stepper totalSteps={3} currentStep={2} currentStepState="current" />
      <Stepper totalSteps={3} currentStep={2} currentStepState="error" />
      <Stepper totalSteps={3} currentStep={2} currentStepState="completed" />
    </GalleryPage>
  ),
  thickness: (
    <GalleryPage>
      <ProbeThicknessCard
        thicknessOptions={[
          { thickness: 1, text: '1 pouce', subText: '2,5 cm' },
          { thickness: 1.5, text: '1½ pouce', subText: '4 cm' },
          { thickness: 2, text: '2 pouces', subText: '5 cm' },
        ]}
        selectedIndex={1}
        onSelect={press}
      />
    </GalleryPage>
  ),
  steps: (
    <GalleryPage>
      <CookingOverviewSteps
        steps={[
          { title: 'Préchauffer', value: '10 min' },
          {
            title: 'Cuire',
            subItems: [
              { title: 'Température', value: '180 °C' },
              { title: 'Durée', value: '45 min' },
            ],
          },
          { title: 'Laisser reposer' },
        ]}
      />
    </GalleryPage>
  ),
  pickers: (
    <GalleryPage>
      <TemperaturePicker selectedTemp={350} tempUnit={0} onChange={press} />
      <TimePicker selectedTime={125} />
      <TimePicker max={45} increment={5} selectedTime={15} />
    </GalleryPage>
  ),
  announcement: (
    <AnnouncementModal
      title="Quoi de neuf"
      slides={[
        {
          header1: 'Nouveau four',
          header2: 'Pains <text bold color="textPrimary">dorés</text>',
          image: picture,
          body: 'Votre four <text bold>règle maintenant</text> lui-même la chaleur de la sole et la vapeur.',
          action: { text: 'En savoir plus', link: 'https://example.com' },
        },
        {},
        {},
      ]}
    />
  ),
};

// Takes the whole record, so a new case needs only another key in `views`.
testGallery({ name: 'choices', views });
