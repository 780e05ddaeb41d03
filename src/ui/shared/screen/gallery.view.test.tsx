/*
 * Builds four views with French sample texts from the shared controls and passes them to
 * testGallery in one call. The views are plain elements that are created once, when the module
 * loads. They hold no state of their own: fixed props put the controls into their loading,
 * disabled, error or locked state, and the handlers that are passed do nothing. To show another
 * state, add an element with other props to one of the views.
 */
import { View } from 'react-native';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { PageError } from '@/ui/design/controls/PageError';
import { TextInput } from '@/ui/design/controls/TextInput';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { TopTabBar } from '@/ui/shared/lists/TopTabBar';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import { Header } from './Header';
import { TitleHeader } from './TitleHeader';
import { ViewWrapper } from './ViewWrapper';

/**
 * Changes nothing, so a press on a sample button leaves its view as it was.
 */
const press = () => undefined;

/**
 * The only child of the LoadingButton, which is in its loading state here.
 */
const saving = 'enregistrement';
/**
 * Shared by the body of the ViewWrapper and the tabs of the TopTabBar, so a change affects two
 * views.
 */
const text = 'Rapprochez votre téléphone de la base, puis appuyez sur son bouton pendant trois secondes.';
/**
 * TopTabBar takes a component for each tab, not an element. Being declared at module level, it
 * stays the same component type between renders. A new function for each render would make React
 * mount the content again.
 */
const Ingredients = () => <Typography>{text}</Typography>;

/**
 * The first view is a whole ViewWrapper, while the other three stack their controls in a
 * GalleryPage. TopTabBar and NoNetwork stand in boxes 200 and 450 high, so the space they get does
 * not depend on their neighbours.
 */
const views = {
  screen: (
    <ViewWrapper
      navBar={<NavBar title="Configuration de la sonde" leftComponent="backButton" />}
      title={{ label: 'Connectez votre thermomètre', icon: 'infoSquare', onInfo: press }}
      error="Connexion impossible. Veuillez réessayer."
      footer={[
        { children: 'Réessayer', onPress: press },
        { children: 'Plus tard', variant: 'text', onPress: press },
      ]}
    >
      <Typography>{text}</Typography>
    </ViewWrapper>
  ),
  bars: (
    <GalleryPage>
      <NavBar
        title="Thermomètre"
        leftComponent="closeButtonAlt"
        rightComponent={{ icon: 'share', accessibilityLabel: 'Partager', hasBadge: true, onPress: press }}
      />
      <NavBar
        title="Renommer l’appareil"
        leftComponent="closeButton"
        rightComponent={{ text: 'Enregistrer', color: 'primary', onPress: press }}
      />
      <Header title="Vos appareils" hasInfo={true} actionText="Tout afficher" icon="addCircle" />
      <Header type="secondary" title="Favoris" actionText="Modifier" disabled={true} />
      <Header type="tertiary" title="Historique des cuissons" actionText="Tout afficher" />
      <TitleHeader
        title="Réglages du four"
        description="Ils s’appliquent à la prochaine cuisson."
        actionText="Modifier"
        actionIcon={{ name: 'forward', size: 16, color: 'primary' }}
      />
      <LoadingButton variant="primary" size="large" isLoading={true}>
        {saving}
      </LoadingButton>
      <ProgressBar segments={[3, 6, 1]} currentIndex={1} currentProgress={40} text="18:45" />
      <ProgressBar segments={[1]} currentIndex={0} currentProgress={70} isProbeActive={true} text="52 °C" />
      <View style={{ height: 200 }}>
        <TopTabBar
          tabs={[
            { key: 'ingredients', title: 'Ingrédients', component: Ingredients },
            { key: 'steps', title: 'Préparation', component: Ingredients },
          ]}
        />
      </View>
    </GalleryPage>
  ),
  fields: (
    <GalleryPage>
      <TextInput caption="Nom du réseau" value="Chalet" icon="search" iconLabel="Rechercher" />
      <TextInput error="Mot de passe incorrect" value="secret" secureTextEntry={true} icon="eyeOff" />
      <TextInput placeholder="Vos commentaires" multiline={true} />
      <TextInput value="Cuiseur" editable={false} icon="lock" />
      <DeprecatedTextInput hasCaption={true} hint="Nom de la sonde" value="Rôti" icon="close" />
      <DeprecatedTextInput hasCaption={true} error="Ce nom est déjà pris" value="Rôti" />
      <DeprecatedTextInput placeholder="Écrire un commentaire" isActive={true} showCharacterLimit={true} />
      <DeprecatedTextInput value="Base" editable={false} />
      <DeprecatedIconButton iconName="favoriteOff" text="J’aime" color="text" iconCount={3} />
    </GalleryPage>
  ),
  errors: (
    <GalleryPage>
      <PageError text="Un problème est survenu. Fermez l’application ou vérifiez votre connexion Internet." />
      <View style={{ height: 450 }}>
        <NoNetwork />
      </View>
    </GalleryPage>
  ),
};

// The minimum of 2 is given once for the whole call, not for each view.
testGallery({ name: 'screen', views, minTexts: 2 });
